import { Directive, inject, input, TemplateRef } from '@angular/core';
import type { PagedList, WithText } from './paged-list';

interface RowContext<Row> {
  $implicit: Row;
  index: number;
}

/** Template for the rows of an `app-list-page`: `*listRow="let request of list"`. */
@Directive({ selector: '[listRow]' })
export class ListRowDirective<Row> {
  readonly template = inject<TemplateRef<RowContext<Row>>>(TemplateRef);
  /** Used only by the compiler, to infer the type of a row. */
  readonly listRowOf = input.required<WithText<PagedList<Row>>>();

  static ngTemplateContextGuard<Row>(
    _: ListRowDirective<Row>,
    context: unknown,
  ): context is RowContext<Row> {
    return !!context;
  }
}

/** Template for the rows of an `app-list-page` that are still loading: `*listPlaceholder`. */
@Directive({ selector: '[listPlaceholder]' })
export class ListPlaceholderDirective {
  readonly template = inject<TemplateRef<unknown>>(TemplateRef);
}
