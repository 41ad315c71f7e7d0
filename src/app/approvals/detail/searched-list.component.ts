/*
 * Shows projected rows under a heading that a button swaps for a search field, and reports search
 * texts to the parent through `searched`. The component doesn't filter rows itself: the parent
 * supplies them and their `rowCount`. Field events and the toggle button go through `search`,
 * which drops a text that is already active, while Enter can go through `searchNow`, which
 * doesn't. Both methods record the text in `activeSearch`, so it matches the parent's last
 * notification.
 */
import {
  afterRenderEffect,
  booleanAttribute,
  Component,
  ElementRef,
  input,
  output,
  signal,
  viewChild,
} from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonIcon } from '@ionic/angular/ion-icon';
import { addIcons } from 'ionicons';
import { searchOutline } from 'ionicons/icons';
import { SearchFieldComponent } from '../../shared/list/search-field.component';

/**
 * Displays a list within a request's details. Its heading can be replaced by a search field. Lists
 * with more than five rows scroll separately from the page.
 */
@Component({
  selector: 'app-searched-list',
  imports: [IonButton, IonIcon, SearchFieldComponent],
  host: { role: 'group', '[attr.aria-label]': 'heading()' },
  template: `
    <div class="head">
      @if (isSearchBarHidden()) {
        <ion-icon
          src="assets/images/svg/group-self-service/owners-no-padding.svg"
          aria-hidden="true"
        />
        <h3>{{ heading() }}</h3>
      } @else {
        <app-search-field
          [placeholder]="searchPlaceholder()"
          (typed)="!$event && searchesImmediately() && search('')"
          (searched)="search($event)"
          (keyup.enter)="searchesImmediately() && searchNow()"
        />
      }
      <!-- The same button opens and closes the search, so that it keeps the focus. -->
      <ion-button fill="clear" (click)="toggleSearchBar()">
        @if (isSearchBarHidden()) {
          <ion-icon name="search-outline" aria-hidden="true" /><span class="visually-hidden"
            >Search</span
          >
        } @else {
          Cancel
        }
      </ion-button>
    </div>
    <div class="list-area" [class.long]="rowCount() > 5"><ng-content /></div>
  `,
  styles: `
    :host {
      display: block;
    }
    .head {
      display: flex;
      gap: var(--space-2);
      align-items: center;
      min-height: var(--control);
      border-bottom: 1px solid var(--line);
    }
    .head > ion-icon {
      flex: none;
      color: var(--ink-soft);
      font-size: 1.25rem;
    }
    h3 {
      flex: 1;
      font-size: var(--text-m);
      font-weight: 600;
    }
    ion-button {
      flex: none;
      margin: 0;
    }
    ion-button ion-icon {
      font-size: 1.25rem;
    }
    .list-area {
      --state-above: var(--space-4);
      --state-below: var(--space-4);
    }
    .long {
      height: 350px;
      overflow-y: auto;
    }
    /* This shadow shows that more rows follow. Without it, users might not notice, because no row is
       cut off, and the browser may hide its scroll bar. */
    .long::after {
      position: sticky;
      bottom: 0;
      z-index: 1;
      display: block;
      height: var(--space-4);
      margin-top: calc(-1 * var(--space-4));
      border-bottom: 1px solid var(--edge);
      background: linear-gradient(transparent, color-mix(in srgb, var(--ink) 14%, transparent));
      content: '';
      pointer-events: none;
    }
  `,
})
export class SearchedListComponent {
  readonly heading = input.required<string>();
  readonly searchPlaceholder = input.required<string>();
  readonly rowCount = input.required<number>();
  /** Whether to search without delay when the user presses Enter or clears the field. */
  readonly searchesImmediately = input(false, { transform: booleanAttribute });
  readonly searched = output<string>();

  /**
   * Undefined while the heading is shown, because the template creates the field only when the
   * search bar is open.
   */
  private readonly searchField = viewChild(SearchFieldComponent);
  /**
   * Reads the same child as `searchField`, but as its host element, which is needed to find the
   * `ion-searchbar` inside it.
   */
  private readonly fieldElement = viewChild<unknown, ElementRef<HTMLElement>>(
    SearchFieldComponent,
    {
      read: ElementRef,
    },
  );
  protected readonly isSearchBarHidden = signal(true);
  /**
   * Text of the last emitted search. It starts empty, so a first search for an empty text emits
   * nothing.
   */
  private activeSearch = '';

  constructor() {
    addIcons({ searchOutline });
    // Reading `fieldElement` makes this effect run again whenever the field is created or removed,
    // so each opening of the search bar moves the focus into it. On removal, `bar` is undefined
    // and nothing happens.
    afterRenderEffect(() => {
      const bar = this.fieldElement()?.nativeElement.querySelector('ion-searchbar');
      // Wait for the next frame, because the search bar renders its input field only then.
      if (bar) requestAnimationFrame(() => void bar.setFocus());
    });
  }

  protected toggleSearchBar() {
    this.isSearchBarHidden.update((isHidden) => !isHidden);
    // Closing the bar after a search for "abc" emits an empty text, so the parent can show all
    // rows again. On opening, the active search is already empty, so nothing is emitted.
    this.search('');
  }

  /**
   * Emits only changes. If Enter has already sent "abc" through `searchNow`, a later `searched`
   * event from the field with "abc" is dropped here.
   */
  protected search(text: string) {
    if (text !== this.activeSearch) this.searched.emit((this.activeSearch = text));
  }

  /**
   * Reads the text directly from the field instead of waiting for its `searched` event. It emits
   * even if the text is unchanged, so pressing Enter again repeats the search.
   */
  protected searchNow() {
    this.searched.emit((this.activeSearch = this.searchField()?.text() ?? ''));
  }
}
