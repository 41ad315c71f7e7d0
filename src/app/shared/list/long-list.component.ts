import { NgTemplateOutlet } from '@angular/common';
import {
  afterNextRender,
  afterRenderEffect,
  Component,
  computed,
  contentChild,
  DestroyRef,
  ElementRef,
  inject,
  input,
  linkedSignal,
  signal,
  TemplateRef,
  untracked,
  viewChildren,
} from '@angular/core';
import { indexAt, indexesNear, topsOf } from './row-places';
import { ScrollbarService } from './scrollbar.service';

/**
 * Height in pixels of the rows that are rendered in one frame. Rendering the rows of a whole screen
 * at once would block the page.
 */
const FRAME_HEIGHT = 300;

/**
 * Approximate maximum number of elements for the texts of rows that aren't rendered. In longer
 * lists, several rows share an element, because thousands of elements would be slow.
 */
const MAX_TEXTS = 300;

const isSame = (one: number[], other: number[]) => String(one) === String(other);

/**
 * The first visible row. It keeps its position on screen when other rows change. `above` is the
 * number of its pixels that are scrolled out of view. While the top of the list is visible, `id` is
 * undefined. If the user has scrolled to the end, the anchor is the end of the last row until that
 * row is measured. `id` is then undefined, and `index` is the number of rows.
 */
interface Anchor {
  id?: unknown;
  index: number;
  above: number;
  /** Distance from the top of the component to the anchor, when the anchor was set. */
  top: number;
  /**
   * IDs of all rows when the anchor was set. If the anchor row is removed, they determine which row
   * follows it and becomes the new anchor.
   */
  ids: readonly unknown[];
}

/**
 * Renders rows with the template inside, which receives each row and its `index`. Only the rows
 * near the screen and around the focused row are rendered. This way, a list of thousands of rows is
 * as fast as a short one. All other rows are represented by their transparent text, so that users
 * can search and copy the whole list with the browser. When the search scrolls to such a text, its
 * row is rendered.
 *
 * Rows can have different heights. When rows are added, removed or resized, the visible rows keep
 * their position.
 *
 * Place the component in an `ion-list` within an `ion-content`, or in a `.list-area` with its own
 * scrollbar.
 */
@Component({
  selector: 'app-long-list',
  imports: [NgTemplateOutlet],
  template: `
    <!-- Moves all rows. -->
    <pre [style.margin-top.px]="offset()"></pre>
    @for (part of parts(); track part.id) {
      @if (part.isRendered) {
        <div
          #element
          [class.further]="part.index"
          [style.--expected.px]="part.height"
          (focusin)="focused.set(part.id)"
        >
          <ng-container
            [ngTemplateOutlet]="template()"
            [ngTemplateOutletContext]="{ $implicit: rows()[part.index], index: part.index }"
          />
          @if (part.index < rows().length - 1) {
            <!-- Without this element, the row would be styled like the last row of the list, which
                 has no line below it. -->
            <span hidden></span>
          }
        </div>
      } @else {
        <pre
          aria-hidden="true"
          [style.height.px]="part.height"
          [style.line-height.px]="part.lineHeight"
          >{{ part.text }}</pre>
      }
    }
  `,
  styles: `
    :host {
      display: flow-root;
    }
    :host(.swipeable) {
      user-select: none;
    }
    pre {
      overflow: hidden;
      margin: 0;
      color: transparent;
      font: inherit;
      /* In the high-contrast mode of Windows, the text would otherwise be visible. */
      forced-color-adjust: none;
      /* If the user prefers reduced motion, tokens.scss sets the duration of all transitions to
         1 ms, even for elements that otherwise have none. Without this rule, the height of the texts
         would change with that delay, and the rows would jump. */
      transition-property: none;
    }
  `,
  // Rows that are scrolled out of view are removed from the DOM, and their texts fill the space a
  // moment later. The minimum height prevents the page from becoming shorter in between, because
  // iPhones would then scroll up.
  host: {
    '[style.min-height.px]': 'height()',
    // With this value, the rows don't affect the height of the component.
    '[style.contain]': 'isScrollbarHeld() ? "strict" : null',
  },
})
export class LongListComponent<Row> {
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly destroyRef = inject(DestroyRef);
  private readonly scrollbar = inject(ScrollbarService);

  readonly rows = input.required<readonly Row[]>();
  /**
   * Returns the ID of a row. Required if rows are added or removed. By default, rows are identified
   * by their index.
   */
  readonly rowId = input<(row: Row, index: number) => unknown>((_, index) => index);
  /**
   * Approximate height of a row in pixels, used until the row is measured. If this value changes,
   * all rows are measured again.
   */
  readonly rowHeight = input(66);
  /** Total number of rows, including those that aren't loaded yet. */
  readonly totalRowCount = input(0);

  /** Returns the text of a row: what users see in the row, and search for. */
  readonly rowText = input.required<((row: Row) => string) | undefined>();

  protected readonly template = contentChild.required<TemplateRef<unknown>>(TemplateRef);
  private readonly elements = viewChildren<ElementRef<HTMLElement>>('element');
  /**
   * ID of the row that has the focus, or had it last. This row stays rendered, because a dialog
   * returns the focus to the row that opened it.
   */
  protected readonly focused = signal<unknown>(undefined);
  private readonly anchor = signal<Anchor>({ index: 0, above: 0, top: 0, ids: [] });
  private readonly measured = linkedSignal<number, ReadonlyMap<unknown, number>>({
    source: this.rowHeight,
    computation: () => new Map(),
  });

  private readonly ids = computed(() => this.rows().map(this.rowId()));
  private readonly tops = computed(() => {
    const [measured, guess] = [this.measured(), this.rowHeight()];
    return topsOf(this.ids().map((id) => measured.get(id) ?? guess));
  });
  /** Height of all rows together. */
  private readonly total = computed(() => this.tops()[this.ids().length]);
  private readonly anchorTop = computed(() => {
    const { id, index, above, ids } = this.anchor();
    const present = this.ids();
    const place = present.indexOf(id);
    if (place >= 0) return this.tops()[place];
    const left = new Set(present);
    const isLeft = (each: unknown) => left.has(each);
    // If the anchor row was removed, the next row that still exists replaces it at the top edge.
    const next = id === undefined ? -1 : present.indexOf(ids.slice(index).find(isLeft));
    if (next >= 0) return this.tops()[next] - above;
    return this.tops()[present.indexOf(ids.slice(0, index).findLast(isLeft)) + 1];
  });
  /** Indexes of the rows that should be rendered, in the order in which to render them. */
  private readonly wanted = computed(
    () => {
      const near = indexesNear(this.tops(), this.anchorTop() + this.anchor().above, innerHeight);
      const focus = this.ids().indexOf(this.focused());
      const all = new Set(focus < 0 ? near : [focus, focus + 1, focus - 1, ...near]);
      return [...all].filter((index) => index >= 0 && index < this.ids().length);
    },
    { equal: isSame },
  );
  private readonly frame = signal(0);
  private readonly plan = computed(() => ({
    wanted: this.wanted(),
    ids: this.ids(),
    height: this.rowHeight(),
    frame: this.frame(),
  }));
  /** Indexes of the rows that are rendered. */
  private readonly indexes = linkedSignal<ReturnType<typeof this.plan>, number[]>({
    source: this.plan,
    computation: ({ wanted, ids, height }, before) => {
      // If `rowHeight` has changed, all rows need a new layout, which takes as long as rendering
      // new rows. So render them again in several steps.
      const kept = before?.source.height === height ? before.value : [];
      const present = new Set(kept.map((index) => before?.source.ids[index]));
      const missing = wanted.filter((index) => !present.has(ids[index]));
      const later = missing.slice(Math.max(1, Math.round(FRAME_HEIGHT / height)));
      return wanted.filter((index) => !later.includes(index)).sort((one, other) => one - other);
    },
    equal: isSame,
  });

  private readonly texts = computed(() => {
    const text = this.rowText();
    return this.rows().map((row) => (text?.(row) ?? '').replace(/\s+/g, ' '));
  });
  /** Content of the list in order: rendered rows, and the texts of one or more other rows. */
  protected readonly parts = computed(() => {
    const [ids, tops, texts] = [this.ids(), this.tops(), this.texts()];
    const rendered = new Set(this.indexes());
    const rowsPerText = Math.ceil(ids.length / MAX_TEXTS);
    const starts = [...ids.keys()].filter(
      (index) => rendered.has(index) || rendered.has(index - 1) || index % rowsPerText === 0,
    );
    return starts.map((index, at) => {
      const end = starts[at + 1] ?? ids.length;
      const height = tops[end] - tops[index];
      return {
        index,
        id: ids[index],
        isRendered: rendered.has(index),
        text: texts.slice(index, end).join('\n'),
        height,
        lineHeight: height / (end - index),
      };
    });
  });

  protected readonly isScrollbarHeld = computed(() => this.scrollbar.dragged() === this.scroller);
  /**
   * Height of the component. While the user drags the scrollbar, the height changes only if rows are
   * added or removed. Otherwise, it would change with each row that is measured, and each time
   * Chromium would ignore a part of the drag, so that the user couldn't reach the end.
   */
  protected readonly height = linkedSignal<
    { ids: readonly unknown[]; total: number; isFixed: boolean },
    number
  >({
    source: () => ({ ids: this.ids(), total: this.total(), isFixed: this.isScrollbarHeld() }),
    computation: ({ ids, total, isFixed }, before) =>
      isFixed && before?.source.ids === ids ? before.value : total,
  });
  /**
   * Distance by which the rows are moved while `height` differs from their total height. Without it,
   * the end of the scrollbar wouldn't be the end of the list.
   */
  protected readonly offset = computed(() =>
    this.isScrollbarHeld() ? this.anchor().top - this.anchorTop() : 0,
  );

  private isFrameRequested = false;
  private scroller: HTMLElement | undefined;
  /**
   * Positions at the time when the anchor was set. `keepScrollPosition` compares them with the
   * current ones.
   */
  private anchorPosition = { anchorTop: 0, scrollTop: 0 };

  constructor() {
    afterNextRender(() => void this.followScrolling());
    afterRenderEffect(() => {
      if (this.indexes().length === this.wanted().length || this.isFrameRequested) return;
      this.isFrameRequested = true;
      requestAnimationFrame(() => {
        this.isFrameRequested = false;
        this.frame.update((count) => count + 1);
      });
    });
    afterRenderEffect((onCleanup) => {
      const renderedParts = this.parts().filter(({ isRendered }) => isRendered);
      const elements = this.elements().map(({ nativeElement }) => nativeElement);
      // Rows that were just removed are still in the DOM. This effect runs again once they are
      // gone.
      if (elements.length !== renderedParts.length) return;
      const observer = new ResizeObserver((entries) => {
        const idOf = (element: Element) =>
          renderedParts[elements.indexOf(element as HTMLElement)].id;
        this.measure(entries.map(({ target, contentRect }) => [idOf(target), contentRect.height]));
      });
      elements.forEach((element, at) => {
        observer.observe(element);
        // Without these attributes, screen readers would count only the rendered rows.
        const item = element.querySelector('ion-item, div[role="listitem"]');
        item?.setAttribute('aria-posinset', String(renderedParts[at].index + 1));
        item?.setAttribute(
          'aria-setsize',
          String(Math.max(this.totalRowCount(), this.ids().length)),
        );
      });
      // Ionic prevents users from selecting rows that can be swiped. The same applies to their texts.
      // This is a class, because `:has()` would slow down scrolling.
      const isSwipeable = !!this.element.querySelector('ion-item-sliding');
      this.element.classList.toggle('swipeable', isSwipeable);
      if (!this.isScrollbarHeld()) untracked(() => this.keepScrollPosition());
      onCleanup(() => observer.disconnect());
    });
  }

  private async followScrolling() {
    const page = await this.element.closest('ion-content')?.getScrollElement();
    const scroller = this.element.closest<HTMLElement>('.list-area') ?? page;
    if (!scroller || this.destroyRef.destroyed) return;
    this.scroller = scroller;
    // Turn off the browser's scroll anchoring. It might keep an element below the list in position,
    // so that the visible rows move. `keepScrollPosition` keeps the visible rows in position
    // instead.
    scroller.style.overflowAnchor = 'none';
    const follow = () => this.updateAnchor();
    const observer = new ResizeObserver(follow);
    observer.observe(scroller);
    scroller.addEventListener('scroll', follow, { passive: true });
    this.destroyRef.onDestroy(() => {
      observer.disconnect();
      scroller.removeEventListener('scroll', follow);
    });
  }

  private updateAnchor() {
    // If another page covers this one, the scroll container has no height. Keep the anchor, so that
    // the list has the same position when the user returns.
    if (!this.scroller?.clientHeight) return;
    const { scrollTop, scrollHeight, clientHeight } = this.scroller;
    const progress = scrollTop / (scrollHeight - clientHeight) || 0;
    const distance =
      this.scroller.getBoundingClientRect().top - this.element.getBoundingClientRect().top;
    // While the user drags the scrollbar, the scroll position is relative to `height`.
    const edge = distance + progress * (this.total() - this.height());
    const isAtEnd = scrollTop > 0 && scrollTop + clientHeight >= scrollHeight - 1;
    const hasUnknownEnd = isAtEnd && !this.measured().has(this.ids().at(-1));
    const index = hasUnknownEnd ? this.ids().length : indexAt(this.tops(), edge);
    const id = edge > 0 ? this.ids()[index] : undefined;
    const above = edge - this.tops()[index];
    this.anchor.set({ id, index, above, top: distance - above, ids: this.ids() });
    this.anchorPosition = { anchorTop: distance - above, scrollTop };
  }

  private measure(heights: [id: unknown, height: number][]) {
    const changedHeights = heights.filter(
      ([id, height]) => height > 0 && height !== this.measured().get(id),
    );
    if (!changedHeights.length) return;
    this.measured.update((measured) => new Map([...measured, ...changedHeights]));
    if (this.isScrollbarHeld()) return;
    this.keepScrollPosition();
    this.updateAnchor();
  }

  /**
   * Scrolls by the same distance as the rows above the screen have grown or shrunk, so that the
   * visible rows don't move.
   */
  private keepScrollPosition() {
    const shift = this.anchorTop() - this.anchorPosition.anchorTop;
    if (Math.abs(shift) < 0.5 || !this.scroller?.clientHeight) return;
    const { scrollTop, scrollHeight, clientHeight } = this.scroller;
    // If the list was scrolled to its end and has become shorter, the browser has already reduced
    // `scrollTop`. Start from the earlier value, so that the shift isn't applied twice.
    const isAtEnd = scrollTop + clientHeight >= scrollHeight - 1;
    const before = isAtEnd ? Math.max(scrollTop, this.anchorPosition.scrollTop) : scrollTop;
    this.scroller.scrollTop = before + shift;
    this.anchorPosition = { anchorTop: this.anchorTop(), scrollTop: this.scroller.scrollTop };
  }
}
