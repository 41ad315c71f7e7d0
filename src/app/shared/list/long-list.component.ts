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

/** So many pixels of rows are built in one frame. A whole screen at once would hold up the page. */
const STEP = 300;

const isSame = (one: number[], other: number[]) => String(one) === String(other);

/** The row at the screen's top edge, and how much of it is above that edge. Without an id, the list's top. */
interface Anchor {
  id?: unknown;
  index: number;
  above: number;
  /** All rows as they were then: when this one is removed, the next one that is still there takes its place. */
  ids: readonly unknown[];
}

/**
 * Draws rows by the template inside, which gets each row and its `index`. Only those near the screen and around
 * the focus exist, so that thousands cost no more than twenty. They may differ in height; what is on screen stays
 * in its place when others come, go or grow. Stands in an `ion-list` in an `ion-content`, or in a
 * `.list-area` that scrolls by itself.
 */
@Component({
  selector: 'app-long-list',
  imports: [NgTemplateOutlet],
  template: `
    @for (place of places(); track place.id) {
      <div
        #place
        [class.further]="place.index"
        [style.margin-top.px]="place.gap"
        [style.--expected.px]="place.height"
        (focusin)="focused.set(place.id)"
      >
        <ng-container
          [ngTemplateOutlet]="template()"
          [ngTemplateOutletContext]="{ $implicit: place.row, index: place.index }"
        />
        @if (place.index < rows().length - 1) {
          <!-- So that only the very last row is drawn without a line below it. -->
          <span hidden></span>
        }
      </div>
    }
    <div [style.height.px]="rest()"></div>
  `,
  styles: `
    :host {
      display: flow-root;
    }
    /* With less motion, everything has a transition of 1 ms. Gaps that change so late would make the rows jump. */
    div {
      transition-property: none;
    }
  `,
  // Rows go a moment before the gap in their place comes. On iPhones, a page that gets shorter is thrown back.
  host: { '[style.min-height.px]': 'height()' },
})
export class LongListComponent<Row> {
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly destroyRef = inject(DestroyRef);

  readonly rows = input.required<readonly Row[]>();
  /** For lists that rows join or leave. Without it, a row is known by its place. */
  readonly rowId = input<(row: Row, index: number) => unknown>((_, index) => index);
  /** About how high a row is, for those that weren't seen yet. Another figure forgets what was measured. */
  readonly rowHeight = input(66);
  /** How many rows there are, with those that aren't loaded yet. */
  readonly total = input(0);

  protected readonly template = contentChild.required<TemplateRef<unknown>>(TemplateRef);
  private readonly elements = viewChildren<ElementRef<HTMLElement>>('place');
  /** The row with the focus, or the last that had it: a dialog gives the focus back to the row that opened it. */
  protected readonly focused = signal<unknown>(undefined);
  private readonly anchor = signal<Anchor>({ index: 0, above: 0, ids: [] });
  private readonly measured = linkedSignal<number, ReadonlyMap<unknown, number>>({
    source: this.rowHeight,
    computation: () => new Map(),
  });

  private readonly ids = computed(() => this.rows().map(this.rowId()));
  private readonly tops = computed(() => {
    const [measured, guess] = [this.measured(), this.rowHeight()];
    return topsOf(this.ids().map((id) => measured.get(id) ?? guess));
  });
  private readonly anchorTop = computed(() => {
    const { id, index, above, ids } = this.anchor();
    const present = this.ids();
    const place = present.indexOf(id);
    if (place >= 0) return this.tops()[place];
    // The row was removed. The next one that is still there takes its place at the edge.
    const left = new Set(id === undefined ? [] : present);
    const next = present.indexOf(ids.slice(index).find((each) => left.has(each)));
    return next < 0 ? this.tops()[Math.min(index, present.length)] : this.tops()[next] - above;
  });
  /** The rows that should exist, the most urgent first. */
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
  private readonly indexes = linkedSignal<ReturnType<typeof this.plan>, number[]>({
    source: this.plan,
    computation: ({ wanted, ids, height }, before) => {
      // Rows of another height have another layout, which is as much work as new ones.
      const kept = before?.source.height === height ? before.value : [];
      const present = new Set(kept.map((index) => before?.source.ids[index]));
      const missing = wanted.filter((index) => !present.has(ids[index]));
      const later = missing.slice(Math.max(1, Math.round(STEP / height)));
      return wanted.filter((index) => !later.includes(index)).sort((one, other) => one - other);
    },
    equal: isSame,
  });

  protected readonly places = computed(() =>
    this.indexes().map((index, at, all) => ({
      index,
      id: this.ids()[index],
      row: this.rows()[index],
      height: this.tops()[index + 1] - this.tops()[index],
      gap: this.tops()[index] - this.tops()[at ? all[at - 1] + 1 : 0],
    })),
  );
  protected readonly height = computed(() => this.tops()[this.ids().length]);
  protected readonly rest = computed(
    () => this.height() - this.tops()[(this.indexes().at(-1) ?? -1) + 1],
  );

  private isFrameAsked = false;
  private scroller: HTMLElement | undefined;
  /** As they were when the anchor was taken. */
  private known = { anchorTop: 0, scrollTop: 0 };

  constructor() {
    afterNextRender(() => void this.followScrolling());
    afterRenderEffect(() => {
      if (this.indexes().length === this.wanted().length || this.isFrameAsked) return;
      this.isFrameAsked = true;
      requestAnimationFrame(() => {
        this.isFrameAsked = false;
        this.frame.update((count) => count + 1);
      });
    });
    afterRenderEffect((onCleanup) => {
      const places = this.places();
      const elements = this.elements().map(({ nativeElement }) => nativeElement);
      // Rows that have just left are still drawn. This runs again once they are not.
      if (elements.length !== places.length) return;
      const observer = new ResizeObserver((entries) => {
        const idOf = (element: Element) => places[elements.indexOf(element as HTMLElement)].id;
        this.measure(entries.map(({ target, contentRect }) => [idOf(target), contentRect.height]));
      });
      elements.forEach((element, at) => {
        observer.observe(element);
        // Screen readers would count only the rows that exist.
        const item = element.querySelector('ion-item');
        item?.setAttribute('aria-posinset', String(places[at].index + 1));
        item?.setAttribute('aria-setsize', String(Math.max(this.total(), this.ids().length)));
      });
      untracked(() => this.keepPlace());
      onCleanup(() => observer.disconnect());
    });
  }

  private async followScrolling() {
    const page = await this.element.closest('ion-content')?.getScrollElement();
    const scroller = this.element.closest<HTMLElement>('.list-area') ?? page;
    if (!scroller || this.destroyRef.destroyed) return;
    this.scroller = scroller;
    // `keepPlace` holds the rows where they are. The browser's own way would hold on to what stands below them.
    scroller.style.overflowAnchor = 'none';
    const follow = () => this.takeAnchor();
    const observer = new ResizeObserver(follow);
    observer.observe(scroller);
    scroller.addEventListener('scroll', follow, { passive: true });
    this.destroyRef.onDestroy(() => {
      observer.disconnect();
      scroller.removeEventListener('scroll', follow);
    });
  }

  private takeAnchor() {
    // A page below another one has no size, and stays as it is for the way back.
    if (!this.scroller?.clientHeight) return;
    const edge =
      this.scroller.getBoundingClientRect().top - this.element.getBoundingClientRect().top;
    const index = indexAt(this.tops(), edge);
    const anchorTop = this.tops()[index];
    const id = edge > 0 ? this.ids()[index] : undefined;
    this.anchor.set({ id, index, above: edge - anchorTop, ids: this.ids() });
    this.known = { anchorTop, scrollTop: this.scroller.scrollTop };
  }

  private measure(heights: [id: unknown, height: number][]) {
    const news = heights.filter(([id, height]) => height > 0 && height !== this.measured().get(id));
    if (!news.length) return;
    this.measured.update((measured) => new Map([...measured, ...news]));
    this.keepPlace();
  }

  /** Scrolls by as much as the rows above the screen have grown or shrunk. */
  private keepPlace() {
    const shift = this.anchorTop() - this.known.anchorTop;
    if (Math.abs(shift) < 0.5 || !this.scroller?.clientHeight) return;
    const { scrollTop, scrollHeight, clientHeight } = this.scroller;
    // At the end of a list that has shrunk, the browser has scrolled back already.
    const isAtEnd = scrollTop + clientHeight >= scrollHeight - 1;
    const before = isAtEnd ? Math.max(scrollTop, this.known.scrollTop) : scrollTop;
    this.scroller.scrollTop = before + shift;
    this.known = { anchorTop: this.anchorTop(), scrollTop: this.scroller.scrollTop };
  }
}
