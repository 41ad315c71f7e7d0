import { NgTemplateOutlet } from '@angular/common';
import {
  afterRenderEffect,
  Component,
  computed,
  contentChild,
  type ElementRef,
  input,
  signal,
  TemplateRef,
  viewChildren,
} from '@angular/core';

const BLOCK = 20;

/**
 * Draws rows by the template inside, which gets each row and its `index`. They are made when they come near the
 * screen, so that thousands open as quickly as ten. Stands in an `ion-list`.
 */
@Component({
  selector: 'app-long-list',
  imports: [NgTemplateOutlet],
  template: `
    @for (block of blocks(); track block.start; let isLast = $last) {
      <div #block [style.height.px]="block.isNear ? null : block.rows.length * rowHeight()">
        @if (block.isNear) {
          @for (row of block.rows; track $index) {
            <ng-container
              [ngTemplateOutlet]="template()"
              [ngTemplateOutletContext]="{ $implicit: row, index: block.start + $index }"
            />
          }
        }
        @if (!isLast) {
          <!-- So that only the very last row is drawn without a line below it. -->
          <span hidden></span>
        }
      </div>
    }
  `,
})
export class LongListComponent<Row> {
  readonly rows = input.required<readonly Row[]>();
  /** About how high a row is, for those that aren't made yet. */
  readonly rowHeight = input(66);

  protected readonly template = contentChild.required<TemplateRef<unknown>>(TemplateRef);
  private readonly elements = viewChildren<ElementRef<HTMLElement>>('block');
  private readonly near = signal<ReadonlySet<number>>(new Set([0]));

  protected readonly blocks = computed(() => {
    const rows = this.rows();
    return Array.from({ length: Math.ceil(rows.length / BLOCK) }, (_, index) => ({
      start: index * BLOCK,
      rows: rows.slice(index * BLOCK, (index + 1) * BLOCK),
      isNear: this.near().has(index),
    }));
  });

  constructor() {
    afterRenderEffect((onCleanup) => {
      const blocks = this.elements().map(({ nativeElement }) => nativeElement);
      if (blocks.length < 2) return;
      const observer = new IntersectionObserver(
        (entries) => {
          const seen = entries.filter(({ isIntersecting }) => isIntersecting);
          const indexes = seen.map(({ target }) => blocks.indexOf(target as HTMLElement));
          if (indexes.some((index) => !this.near().has(index)))
            this.near.update((near) => new Set([...near, ...indexes]));
        },
        { scrollMargin: '800px' },
      );
      for (const block of blocks) observer.observe(block);
      onCleanup(() => observer.disconnect());
    });
  }
}
