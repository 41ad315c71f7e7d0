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
 * A page that displays a `pagedList` or an `unpagedList`. All content is optional. From top to
 * bottom, the page can contain:
 *
 * - `titleBar`: a `.title-bar`, or the steps of a wizard
 * - `topTabs`: buttons that are hidden while the user scrolls down
 * - `tools`: `app-search-field` and `app-sort-button`
 * - `belowTools`: information about the list, such as a note that it's filtered
 * - other content, which scrolls with the rows; if there is no `*listRow`, this content must render
 *   the rows and their placeholders
 * - `*listRow`: an `app-row-actions` or an `ion-item`; `*listPlaceholder`: the content of an
 *   `ion-item` while its row is loading
 * - `selection`: the bar with the selected users or groups, which covers the end of the list
 * - `bottomTabs`: buttons next to the row count, which are also hidden while the user scrolls down;
 *   or an `ion-footer`, which is always visible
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
  /** Text to show if the list has no rows. */
  readonly emptyText = input.required<string>();
  /** Text of a hidden `h1` for screen readers. Omit it if the page has a visible `h1`. */
  readonly heading = input('');
  /** Name of the rows, such as "requests". If set, the footer shows the number of rows. */
  readonly rowNoun = input('');
  /** Number of rows to show in the footer, if the page displays only some of the loaded rows. */
  readonly rowCount = input<number>();
  /**
   * Whether the search field and the sort button stay visible if the list is empty. Set this while
   * a filter is active, so that the user can still change the search.
   */
  readonly keepsToolsWhenEmpty = input(false);
  /**
   * For pages that render their rows themselves. True while the page displays placeholders, so that
   * the text for an empty list is hidden.
   */
  readonly isWaiting = input(false);
  /** Approximate height of a row in pixels. */
  readonly rowHeight = input(66);
  /** Number of placeholder rows while the first page loads. */
  readonly placeholderCount = input(7);
  /**
   * Emits when the user pulls the list down to reload it, so that the page can clear its caches
   * first.
   */
  readonly refreshing = output();

  protected readonly row = contentChild(ListRowDirective);
  protected readonly placeholder = contentChild(ListPlaceholderDirective);
  private readonly search = contentChild(SearchFieldComponent);
  /** The scrolling content. Elements of the page that use the `scrollToHide` directive need it. */
  readonly content = viewChild.required(IonContent);
  private readonly refresher = signal<HTMLIonRefresherElement | undefined>(undefined);

  /**
   * Whether the rows contain no controls. If so, the list itself can be focused, because otherwise
   * the keyboard couldn't scroll it.
   */
  protected readonly isListFocusable = signal(false);

  protected readonly isKeyboardUp = signal(false);
  protected readonly isLoading = computed(() => this.list().state() === 'loading');
  private readonly hasRows = computed(() => this.list().rows().length > 0);
  /** Number of rows to display in the footer. Undefined until the server has returned it. */
  protected readonly count = computed(() =>
    this.list().pageNumber() || this.list().total()
      ? (this.rowCount() ?? this.list().total())
      : undefined,
  );
  protected readonly placeholderRows = computed(() => {
    const length = this.hasRows() ? 1 : this.placeholderCount();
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
      this.keepsToolsWhenEmpty() ||
      this.isSearching() ||
      !!this.search()?.text(),
  );

  constructor() {
    const { isLoaderShowing } = inject(LoadingService);
    // The loading overlay blocks the mouse, but not the keyboard or a screen reader. So ignore all
    // clicks while it is visible. It only appears after a short delay. Until then, ignore only the
    // second click of a double click.
    const ignore = (tap: MouseEvent) => {
      if (!isLoaderShowing() || (tap.detail < 2 && !isOverlayVisible())) return;
      tap.preventDefault();
      tap.stopPropagation();
    };
    this.element.addEventListener('click', ignore, { capture: true });

    afterEveryRender({
      read: () => {
        const rows = this.element.querySelector('app-long-list');
        // After the user has pressed "Try again", the list has the focus when its rows appear. Keep
        // it focusable even if the rows contain controls. Otherwise, the focus would be lost.
        const hasFocus = rows?.parentElement === document.activeElement;
        this.isListFocusable.set(!!rows && (hasFocus || !hasControl(rows)));
      },
    });
    effect(() => {
      if (this.isLoading()) return;
      void this.refresher()?.complete();
      this.refresher.set(undefined);
    });
    effect(() => {
      if (this.list().newContentCount() > 1) void this.content().scrollToTop();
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

  /**
   * Moves the focus to the footer when the user presses Ctrl+End in the rows, as is usual for
   * endless lists.
   */
  protected focusFooter(key: Event) {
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
