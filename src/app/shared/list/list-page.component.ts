import { NgTemplateOutlet } from '@angular/common';
import {
  afterEveryRender,
  Component,
  computed,
  contentChild,
  effect,
  ElementRef,
  inject,
  input,
  output,
  signal,
  viewChild,
} from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonItem } from '@ionic/angular/ion-item';
import { IonList } from '@ionic/angular/ion-list';
import { IonRefresher } from '@ionic/angular/ion-refresher';
import { IonRefresherContent } from '@ionic/angular/ion-refresher-content';
import { IonSkeletonText } from '@ionic/angular/ion-skeleton-text';
import { IonSpinner } from '@ionic/angular/ion-spinner';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { PhoneShell } from '../../core/device/phone-shell';
import { LoadingService } from '../../core/feedback/loading.service';
import { ListEndComponent } from './list-end.component';
import { ListPlaceholderDirective, ListRowDirective } from './list-slots.directive';
import { LongListComponent } from './long-list.component';
import type { PagedList } from './paged-list';
import { ScrollToHideDirective } from './scroll-to-hide.directive';
import { SearchFieldComponent } from './search-field.component';

/**
 * A whole page around a `pagedList` or a `wholeList`. All of it is optional; from top to bottom it takes:
 *
 * - `titleBar`: a `.title-bar`, a wizard's steps
 * - `topTabs`: buttons, which fold away on the way down
 * - `tools`: `app-search-field` and `app-sort-button`
 * - `belowTools`: such as a note that the list is filtered
 * - anything unmarked, which scrolls with the rows; without a `*listRow`, it draws them and their placeholders
 * - `*listRow`: an `app-row-actions` or an `ion-item`; `*listPlaceholder`: what stands inside one on its way
 * - `selection`: the strip of selected people or groups, which covers the end of the list
 * - `bottomTabs`: buttons beside the count, which fold too; or an `ion-footer` of the page's own, which stays
 */
@Component({
  selector: 'app-list-page',
  imports: [
    IonContent,
    IonFooter,
    IonHeader,
    IonIcon,
    IonItem,
    IonList,
    IonRefresher,
    IonRefresherContent,
    IonSkeletonText,
    IonSpinner,
    IonToolbar,
    ListEndComponent,
    LongListComponent,
    NgTemplateOutlet,
    ScrollToHideDirective,
  ],
  templateUrl: './list-page.component.html',
  styleUrl: './list-page.component.scss',
})
export class ListPageComponent<Row> {
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly isPhone = inject(PhoneShell).isPhone;

  readonly list = input.required<PagedList<Row>>();
  /** What the page says when there are no rows. */
  readonly empty = input.required<string>();
  /** The `h1` for screen readers, unless the page shows one of its own. */
  readonly heading = input('');
  /** What the rows are, such as "requests". With it, the footer says how many there are. */
  readonly rowNoun = input('');
  /** That number, where the list shows only a part of them. */
  readonly number = input<number>();
  /** A list that a filter has emptied keeps its tools. */
  readonly isFiltered = input(false);
  /** For a page that draws its rows itself: it shows placeholders though nothing is loading yet. */
  readonly isWaiting = input(false);
  /** About how high a row is. */
  readonly rowHeight = input(66);
  /** How many stand for the first page. */
  readonly placeholders = input(7);
  /** The person has pulled the list down, and it is about to load anew: the moment to empty caches. */
  readonly refreshing = output();

  protected readonly row = contentChild(ListRowDirective);
  protected readonly placeholder = contentChild(ListPlaceholderDirective);
  private readonly search = contentChild(SearchFieldComponent);
  /** For parts of the page's own that fold away too. */
  readonly content = viewChild.required(IonContent);
  private readonly refresher = signal<HTMLIonRefresherElement | undefined>(undefined);

  /** Without a control in its rows, the list takes the focus itself, or no key would scroll it. */
  protected readonly isOnlyRead = signal(false);

  protected readonly isKeyboardUp = signal(false);
  protected readonly isLoading = computed(() => this.list().state() === 'loading');
  private readonly hasRows = computed(() => this.list().rows().length > 0);
  /** Undefined until the server has told it. */
  protected readonly count = computed(() =>
    this.list().pageNumber() || this.list().total()
      ? (this.number() ?? this.list().total())
      : undefined,
  );
  protected readonly comingRows = computed(() => {
    const length = this.hasRows() ? 1 : this.placeholders();
    return this.isLoading() ? Array.from({ length }) : [];
  });
  protected readonly isSearching = computed(
    () =>
      this.search()?.isTyping() || (this.isLoading() && !this.hasRows() && !!this.search()?.text()),
  );
  protected readonly hasEnd = computed(
    () => !!this.row() || !(this.isWaiting() || (this.isLoading() && !this.hasRows())),
  );
  protected readonly hasTools = computed(
    () =>
      this.hasRows() ||
      this.isLoading() ||
      this.isFiltered() ||
      this.isSearching() ||
      !!this.search()?.text(),
  );

  constructor() {
    const { isLoaderShowing } = inject(LoadingService);
    // The loading overlay stops the pointer, but not the keyboard or a screen reader: their clicks end here. While
    // it can't be seen yet, a click counts, except for the second half of a double click.
    const ignore = (tap: MouseEvent) => {
      if (!isLoaderShowing() || (tap.detail < 2 && !isOverlayVisible())) return;
      tap.preventDefault();
      tap.stopPropagation();
    };
    this.element.addEventListener('click', ignore, { capture: true });

    afterEveryRender({
      read: () => {
        const rows = this.element.querySelector('app-long-list');
        // Who has pressed "Try again" is on the list by the time its rows come, and would lose their place.
        const hasFocus = rows?.parentElement === document.activeElement;
        this.isOnlyRead.set(!!rows && (hasFocus || !hasControl(rows)));
      },
    });
    effect(() => {
      if (this.isLoading()) return;
      void this.refresher()?.complete();
      this.refresher.set(undefined);
    });
    effect(() => {
      if (this.list().resetCount() > 1) void this.content().scrollToTop();
    });
  }

  protected refresh(refresher: HTMLIonRefresherElement) {
    this.refreshing.emit();
    this.list().reload();
    this.refresher.set(refresher);
  }

  protected hasScreenKeyboard({ target }: Event) {
    return this.isPhone && target instanceof HTMLInputElement;
  }

  /** Ctrl+End leads from the middle of the rows to the footer, as is usual for endless lists. */
  protected toFooter(key: Event) {
    const button = this.element.querySelector<HTMLElement>(
      'ion-footer:not([hidden]) :is(button, ion-button)',
    );
    if (!button) return;
    key.preventDefault();
    (button.shadowRoot?.querySelector('button') ?? button).focus();
  }
}

function hasControl(rows: Element) {
  const items = [...rows.querySelectorAll('ion-item')];
  return (
    !!rows.querySelector('a, button, input, .ion-focusable:not(ion-item)') ||
    items.some(({ button, href }) => button || href)
  );
}

function isOverlayVisible() {
  const overlay = document.querySelector('app-loading-overlay');
  return !!overlay && getComputedStyle(overlay).visibility === 'visible';
}
