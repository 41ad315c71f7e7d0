import { Directive, inject, input, TemplateRef } from '@angular/core';
import type { PagedList } from './paged-list';

interface RowContext<Row> {
  $implicit: Row;
  index: number;
}

/** The row of an `app-list-page`: `*listRow="let request of list"`. */
@Directive({ selector: '[listRow]' })
export class ListRowDirective<Row> {
  readonly template = inject<TemplateRef<RowContext<Row>>>(TemplateRef);
  /** Only tells the compiler what a row is. */
  readonly listRowOf = input.required<PagedList<Row>>();

  static ngTemplateContextGuard<Row>(
    _: ListRowDirective<Row>,
    context: unknown,
  ): context is RowContext<Row> {
    return !!context;
  }
}

/** One row of an `app-list-page` in the shape of those that are on their way: `*listPlaceholder`. */
@Directive({ selector: '[listPlaceholder]' })
export class ListPlaceholderDirective {
  readonly template = inject<TemplateRef<unknown>>(TemplateRef);
}
