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
import { requireAcceptedReply } from '../../../core/http/outcome';
import { withoutNullEntries } from '../../../core/http/without-null-entries';
import { PickListComponent } from '../../forms/pick-list.component';
import { ListEndComponent } from '../../list/list-end.component';
import { LongListComponent } from '../../list/long-list.component';
import { pagedList } from '../../list/paged-list';
import { AddressComponent } from '../address.component';
import { AvatarComponent } from '../avatar.component';
import { accountOf, nameOf } from '../person-name';

/** What is searched for, and on which system. */
export interface TargetQuery {
  connectorId: number;
  text: string;
}

export type TargetSearch = (query: TargetQuery, pageNumber: number) => Observable<UserPage>;

/** The query is the one that found the person, whichever system has been chosen since. */
export interface TargetPick extends TargetQuery {
  user: UserRow;
}

/** Searched when the server doesn't say which systems there are. */
const FIRST_SYSTEM = 1;

/**
 * Finds the person whom an action is about. Stands in a page's `ion-content`, and starts empty at each visit.
 * What stands inside it comes below the fields.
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
      padding-block: 0;
    }
  `,
})
export class TargetSelectorComponent {
  protected readonly hideKeyboard = hideKeyboard;
  private readonly cache = inject(CacheService);
  private readonly connectors = inject(ConnectorService);

  /** A failure or a refusal shows in place of the people. */
  readonly search = input.required<TargetSearch>();
  /** Milliseconds without a keystroke. */
  readonly pause = input(500);
  /** Above the fields. */
  readonly heading = input('');
  /** Above the search field. */
  readonly label = input('');
  readonly placeholder = input('Enter managed user email');
  /** Whether the overlay shows while the systems load. */
  readonly waitsForSystems = input(false, { transform: booleanAttribute });
  /** Whether choosing another system searches there at once. */
  readonly followsSystem = input(false, { transform: booleanAttribute });
  /** For a page that has something else to show in place of the people. */
  readonly hidesPeople = input(false);
  /** The cached cards are gone by then: the next page shows the person as they are now. */
  readonly picked = output<TargetPick>();
  /** The field got the focus or another text. */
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
  /** In an object, so that searching for the same text again loads again. */
  private readonly wanted = signal<{ text: string } | undefined>(undefined);
  private readonly query = computed(() => {
    const wanted = this.wanted();
    if (!wanted || this.loadedSystems.isLoading()) return undefined;
    return { text: wanted.text, connectorId: untracked(this.connectorId) ?? FIRST_SYSTEM };
  });
  protected readonly list = pagedList<TargetQuery, UserRow>({
    query: this.query,
    load: (query, pageNumber) =>
      this.search()(query, pageNumber).pipe(
        map(requireAcceptedReply),
        map(withoutNullEntries),
        map(({ userList, maxPageNumber }) => ({ rows: userList ?? [], maxPageNumber })),
      ),
    id: accountOf,
  });
  protected readonly isSearching = computed(
    () => this.isTyping() || (!!this.wanted() && (!this.query() || this.list.isLoadingFirstPage())),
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
      // Somebody may be typing already when the page comes.
      if (isOnScreen) return;
      this.showText('');
      this.wanted.set(undefined);
      this.close();
    });
    inject(DestroyRef).onDestroy(() => clearTimeout(this.timer));
  }

  /** Puts a text into the field without searching for it. */
  showText(text: string) {
    clearTimeout(this.timer);
    this.isTyping.set(false);
    this.text.set(text);
  }

  /** Hides the people until the field is used again. */
  close() {
    this.isOpen.set(false);
  }

  /** For a page's `ionViewDidEnter`. Not where a keyboard would come up over the page. */
  focus() {
    if (hasKeyboard()) void this.field().setFocus();
  }

  protected resume() {
    this.isOpen.set(true);
    this.resumed.emit();
  }

  protected type(text: string) {
    this.showText(text);
    this.resume();
    this.wanted.set(undefined);
    this.isTyping.set(true);
    this.timer = setTimeout(() => {
      this.isTyping.set(false);
      this.wanted.set({ text: text.trim() });
    }, this.pause());
  }

  protected chooseSystem(connectorId: number | undefined) {
    this.connectorId.set(connectorId);
    if (!this.followsSystem() || !this.text() || this.isTyping()) return;
    this.resume();
    this.wanted.set({ text: this.text().trim() });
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
