import {
  booleanAttribute,
  Component,
  computed,
  DestroyRef,
  inject,
  input,
  linkedSignal,
  output,
  signal,
  untracked,
  viewChild,
} from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonInput } from '@ionic/angular/ion-input';
import { IonItem } from '@ionic/angular/ion-item';
import { IonLabel } from '@ionic/angular/ion-label';
import { IonList } from '@ionic/angular/ion-list';
import { IonSpinner } from '@ionic/angular/ion-spinner';
import { map, type Observable } from 'rxjs';
import {
  ConnectorService,
  type ConnectorListReply,
} from '../../../core/api/users/connector.service';
import type { UserPage } from '../../../core/api/users/lcm.service';
import type { UserRow } from '../../../core/api/users/user-record';
import { CacheBucket, CacheService } from '../../../core/cache/cache.service';
import { hasKeyboard, hideKeyboard } from '../../../core/device/has-keyboard';
import { onScreenChange } from '../../../core/events/on-screen';
import { pictureUrl } from '../../../core/formats/data-url';
import { pageResource } from '../../../core/http/page-resource';
import { PickListComponent } from '../../forms/pick-list.component';
import { ListEndComponent } from '../../list/list-end.component';
import { LongListComponent } from '../../list/long-list.component';
import { pagedList } from '../../list/paged-list';
import { AddressComponent } from '../address.component';
import { AvatarComponent } from '../avatar.component';
import { accountOf, nameOf } from '../person-name';

/** Text to search for, and the system on which to search. */
export interface TargetQuery {
  connectorId: number;
  text: string;
}

export type TargetSearch = (query: TargetQuery, pageNumber: number) => Observable<UserPage>;

/**
 * The selected user, and the search that found them. `connectorId` is the system of that search,
 * even if the user has selected another system in the meantime.
 */
export interface TargetPick extends TargetQuery {
  user: UserRow;
}

/** ID of the system to search if the server returns no list of systems. */
const FIRST_SYSTEM = 1;

/**
 * Search for the user that an action changes. Place it in a page's `ion-content`. It's reset
 * each time the user leaves the page. Content placed inside it appears below the fields.
 */
@Component({
  selector: 'app-target-selector',
  imports: [
    AddressComponent,
    AvatarComponent,
    IonButton,
    IonInput,
    IonItem,
    IonLabel,
    IonList,
    IonSpinner,
    ListEndComponent,
    LongListComponent,
    PickListComponent,
  ],
  templateUrl: './target-selector.component.html',
  styles: `
    ion-spinner {
      display: block;
      margin: var(--space-4) auto;
    }
    ion-label {
      overflow-wrap: anywhere;
    }
    .no-systems {
      display: flex;
      gap: var(--space-2);
      align-items: center;
      justify-content: space-between;
      padding-block: var(--space-1);

      ion-button {
        flex: none;
      }
    }
  `,
})
export class TargetSelectorComponent {
  protected readonly hideKeyboard = hideKeyboard;
  private readonly cache = inject(CacheService);
  private readonly connectors = inject(ConnectorService);

  /**
   * Searches for users. If the search fails or is refused, the error message replaces the results.
   */
  readonly search = input.required<TargetSearch>();
  /** Milliseconds after the last keystroke before the search starts. */
  readonly debounceTime = input(500);
  readonly heading = input('');
  readonly label = input('');
  readonly placeholder = input('Enter managed user email');
  /** Whether the loading overlay is displayed while the systems load. */
  readonly waitsForSystems = input(false, { transform: booleanAttribute });
  /** Whether selecting another system repeats the search there. */
  readonly followsSystem = input(false, { transform: booleanAttribute });
  /** Hides the search results, for pages that show something else in their place. */
  readonly hidesPeople = input(false);
  /**
   * Emits the selected user. The cached user cards are cleared first, so that the next page loads
   * the current data.
   */
  readonly picked = output<TargetPick>();
  /** Emits when the user returns to the search field or changes the search. */
  readonly resumed = output();

  protected readonly loadedSystems = pageResource({
    load: () => this.connectors.getAllConnectors(this.waitsForSystems()).pipe(map(systemsOf)),
    hidesErrorDialog: true,
  });
  readonly systems = computed(() => this.loadedSystems.value() ?? []);
  readonly connectorId = linkedSignal<number | undefined>(() => this.systems().at(0)?.value);

  protected readonly text = signal('');
  protected readonly isOpen = signal(false);
  protected readonly isTyping = signal(false);
  /** An object, so that searching for the same text again sends a new request. */
  private readonly requestedSearch = signal<{ text: string } | undefined>(undefined);
  private readonly query = computed(() => {
    const wanted = this.requestedSearch();
    if (!wanted || this.loadedSystems.isLoading()) return undefined;
    return { text: wanted.text, connectorId: untracked(this.connectorId) ?? FIRST_SYSTEM };
  });
  protected readonly list = pagedList<TargetQuery, UserRow>({
    query: this.query,
    load: (query, pageNumber) =>
      this.search()(query, pageNumber).pipe(
        map(({ userList, maxPageNumber }) => ({ rows: userList ?? [], maxPageNumber })),
      ),
    id: accountOf,
  });
  protected readonly isSearching = computed(
    () =>
      this.isTyping() ||
      (!!this.requestedSearch() && (!this.query() || this.list.isLoadingFirstPage())),
  );
  protected readonly showsPeople = computed(
    () => this.isOpen() && !this.hidesPeople() && !!this.query()?.text,
  );

  protected readonly nameOf = nameOf;
  protected readonly pictureUrl = pictureUrl;
  private readonly field = viewChild.required(IonInput);
  private timer: ReturnType<typeof setTimeout> | undefined;

  constructor() {
    onScreenChange((isOnScreen) => {
      // Doesn't reset the field when the page appears, because the user may already be typing.
      if (isOnScreen) return;
      this.showText('');
      this.requestedSearch.set(undefined);
      this.close();
    });
    inject(DestroyRef).onDestroy(() => clearTimeout(this.timer));
  }

  /** Sets the text of the search field without searching for it. */
  showText(text: string) {
    clearTimeout(this.timer);
    this.isTyping.set(false);
    this.text.set(text);
  }

  /** Hides the search results until the user returns to the search field. */
  close() {
    this.isOpen.set(false);
  }

  /**
   * Focuses the search field. Call this in the page's `ionViewWillEnter`, so that the user can type
   * while the page is still moving. Only has an effect on devices with a physical keyboard, because
   * an on-screen keyboard would cover the page.
   */
  async focus() {
    if (!hasKeyboard()) return;
    const field = await this.field().getInputElement();
    // Scrolling to the field would shift the layout until the page has stopped moving.
    field.focus({ preventScroll: true });
  }

  protected resume() {
    this.isOpen.set(true);
    this.resumed.emit();
  }

  protected type(text: string) {
    this.showText(text);
    this.resume();
    this.requestedSearch.set(undefined);
    this.isTyping.set(true);
    this.timer = setTimeout(() => {
      this.isTyping.set(false);
      this.requestedSearch.set({ text: text.trim() });
    }, this.debounceTime());
  }

  protected chooseSystem(connectorId: number | undefined) {
    this.connectorId.set(connectorId);
    if (!this.followsSystem() || !this.text() || this.isTyping()) return;
    this.resume();
    this.requestedSearch.set({ text: this.text().trim() });
  }

  protected pick(user: UserRow) {
    const query = this.query();
    if (!query) return;
    this.cache.cleanBucket(CacheBucket.USER_SUMMARY);
    this.picked.emit({ ...query, user });
  }
}

function systemsOf({ connectorList }: ConnectorListReply) {
  return connectorList.map(({ connectorID, connectorName }) => ({
    value: connectorID,
    text: connectorName,
  }));
}
