import {
  Component,
  computed,
  effect,
  inject,
  signal,
  untracked,
  viewChild,
  type Type,
} from '@angular/core';
import { Router } from '@angular/router';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonItem } from '@ionic/angular/ion-item';
import { IonList } from '@ionic/angular/ion-list';
import { IonRefresher } from '@ionic/angular/ion-refresher';
import { IonRefresherContent } from '@ionic/angular/ion-refresher-content';
import { IonSpinner } from '@ionic/angular/ion-spinner';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { firstValueFrom, map } from 'rxjs';
import { ApproverFilterMetadata } from '../core/api/approver/approver-filter';
import { ApproverSettings } from '../core/api/approver/approver-settings';
import { ApproverService } from '../core/api/approver/approver.service';
import type { ApproverRequest } from '../core/api/approver/request-record';
import { CacheBucket, CacheService } from '../core/cache/cache.service';
import { PhoneShell } from '../core/device/phone-shell';
import { onBack } from '../core/events/on-screen';
import { DialogService } from '../core/feedback/dialog.service';
import { tellFailure } from '../core/feedback/tell-failure';
import { UtilityService } from '../core/feedback/utility.service';
import { LoadingService } from '../core/feedback/loading.service';
import { UserService } from '../core/people/user.service';
import { neededReply } from '../core/http/outcome';
import { AuthService } from '../core/session/auth.service';
import { StorageService } from '../core/storage/storage.service';
import { MenuId } from '../core/vocabulary/menu-ids';
import { MenuItems } from '../core/vocabulary/menu-items';
import { StorageKeys } from '../core/vocabulary/storage-keys';
import { ListEndComponent } from '../shared/list/list-end.component';
import { RowActionsComponent, type RowAction } from '../shared/list/row-actions.component';
import { ScrollToHideDirective } from '../shared/list/scroll-to-hide.directive';
import { SearchFieldComponent } from '../shared/list/search-field.component';
import { SortButtonComponent } from '../shared/list/sort-button.component';
import { ApproverExportService } from '../shared/requests/approver-export.service';
import {
  ApproverListItemComponent,
  type ViewBy,
  type ViewMode,
} from '../shared/requests/approver-list-item.component';
import { requestTitle } from '../shared/requests/request-kinds';
import { InboxActions } from './inbox-actions';
import { InboxList } from './inbox-list';

const viewModes: { name: ViewMode; icon: string }[] = [
  { name: 'List', icon: 'assets/images/svg/views-icons/list-view.svg' },
  { name: 'Details', icon: 'assets/images/svg/views-icons/details-view.svg' },
];

const sortTypes = [
  { id: 1, text: 'Most Recent', sortType: 'SubmitDate', sortAsc: false },
  { id: 2, text: 'Oldest', sortType: 'SubmitDate', sortAsc: true },
];

/** The inbox of an approver: finds requests, marks them, and takes decisions on the row. */
@Component({
  selector: 'app-approver-list',
  imports: [
    ApproverListItemComponent,
    IonContent,
    IonFooter,
    IonHeader,
    IonIcon,
    IonItem,
    IonList,
    IonRefresher,
    IonRefresherContent,
    IonSpinner,
    IonToolbar,
    ListEndComponent,
    RowActionsComponent,
    ScrollToHideDirective,
    SearchFieldComponent,
    SortButtonComponent,
  ],
  templateUrl: './approver-list.page.html',
  styleUrl: './approver-list.page.scss',
})
export class ApproverListPage {
  private readonly approverService = inject(ApproverService);
  private readonly auth = inject(AuthService);
  private readonly cacheStorage = inject(CacheService);
  private readonly dialogs = inject(DialogService);
  private readonly exports = inject(ApproverExportService);
  private readonly loading = inject(LoadingService);
  private readonly pictures = inject(UserService);
  private readonly router = inject(Router);
  private readonly storage = inject(StorageService);
  private readonly utility = inject(UtilityService);
  private readonly searchField = viewChild.required(SearchFieldComponent);

  protected readonly isPhone = inject(PhoneShell).isPhone;
  protected readonly viewModes = viewModes;
  protected readonly requestTitle = requestTitle;
  protected readonly sortTypes = sortTypes;
  protected readonly settings = this.approverService.approverSettings;
  protected readonly inbox = new InboxList();
  private readonly actions = new InboxActions(this.inbox);
  protected readonly list = this.inbox.list;
  protected readonly filter = this.inbox.filter;

  protected readonly viewMode = signal<ViewMode>('List');
  protected readonly selectedView = signal<ViewBy>('Action Required');
  protected readonly isSearchFocused = signal(false);

  /** Undefined until the server has told it. */
  protected readonly requestCount = computed(() =>
    this.list.pageNumber() || this.list.total() ? this.list.total() : undefined,
  );
  protected readonly sortBy = computed(() =>
    sortTypes.find(({ sortAsc }) => sortAsc === this.filter().sortAsc),
  );
  protected readonly isEmpty = computed(
    () => this.list.state() !== 'loading' && !this.list.rows().length,
  );
  protected readonly hasTools = computed(
    () => !this.isEmpty() || this.inbox.isFiltered() || !!this.searchField().text(),
  );
  protected readonly isSearching = computed(
    () =>
      this.searchField().isTyping() ||
      (this.list.state() === 'loading' && !this.list.rows().length && !!this.filter().searchInput),
  );
  protected readonly placeholders = computed(() => {
    const first = this.viewMode() === 'List' ? 7 : 2;
    return Array.from({ length: this.list.rows().length ? 1 : first });
  });
  /** The same for the same request, so that only rows that changed are drawn again. */
  protected readonly actionsOf = computed(() => {
    const isAdmin = !!this.settings()?.UserIsWorkflowAdmin;
    const known = new WeakMap<ApproverRequest, RowAction[]>();
    return (request: ApproverRequest) => {
      const actions = known.get(request) ?? this.actions.of(request, isAdmin);
      known.set(request, actions);
      return actions;
    };
  });
  private refresher: HTMLIonRefresherElement | undefined;

  constructor() {
    onBack(() => this.backPage());
    effect(() => {
      if (this.list.state() !== 'loading') void this.refresher?.complete();
    });
    effect(() => {
      const requests = this.list.rows();
      if (this.viewMode() === 'Details') untracked(() => this.loadUsersPicture(requests));
    });
  }

  ionViewWillEnter() {
    this.auth.selectedMenuEntry.set(MenuItems.menuItems.find(({ id }) => id === MenuId.APPROVE));
    this.searchField().reset();
    this.approverService
      .getConfiguration()
      .pipe(map(neededReply))
      .subscribe({
        next: ({ settings }) => this.settings.set(new ApproverSettings(settings)),
        error: (error) => tellFailure(this.utility, error),
      });
    this.inbox.reset();
  }

  ionViewWillLeave() {
    this.searchField().reset();
    this.inbox.stop();
  }

  private backPage() {
    this.approverService.approverFilterMetadata.set(new ApproverFilterMetadata());
    this.approverService.approverListData = undefined;
    this.open('/mainmenu');
  }

  protected open(address: string) {
    void this.router.navigateByUrl(address);
  }

  protected search(searchInput: string) {
    this.inbox.load({ searchInput });
  }

  protected sort({ sortType, sortAsc }: (typeof sortTypes)[number]) {
    this.inbox.load({ sortType, sortAsc });
  }

  protected doRefresh(refresher: HTMLIonRefresherElement) {
    this.refresher = refresher;
    this.cacheStorage.cleanBucket(CacheBucket.USER_SUMMARY);
    this.cacheStorage.cleanBucket(CacheBucket.APPROVER_LISTS);
    this.inbox.load();
  }

  protected adminToggle() {
    if (this.loading.isLoaderShowing()) return;
    const searchInput = this.searchField().text();
    this.searchField().reset(searchInput);
    this.inbox.reset({ searchInput, isAdminMode: !this.filter().isAdminMode });
  }

  protected changeView(mode: ViewMode) {
    if (!this.loading.isLoaderShowing()) this.viewMode.set(mode);
  }

  protected async chooseView() {
    const load = () => import('./approver-view.modal').then((m) => m.ApproverViewModal);
    const chosen = await this.ask<ViewBy>('View Results', load, {
      selectedView: this.selectedView(),
    });
    if (chosen) this.selectedView.set(chosen);
  }

  protected async chooseFilter() {
    const load = () => import('./approver-filter.modal').then((m) => m.ApproverFilterModal);
    const isDone = await this.ask('Filter Search Results', load, {
      categoryArray: this.inbox.categoryArray(),
    });
    if (isDone) this.inbox.load();
  }

  private async ask<Answer>(title: string, load: () => Promise<Type<unknown>>, inputs: object) {
    if (this.loading.isLoaderShowing()) return undefined;
    return this.dialogs.ask<Answer>(title, load, inputs, { cssClass: 'fit' });
  }

  protected async openTileView(request: ApproverRequest) {
    if (this.loading.isLoaderShowing()) return;
    const { isAdminMode } = this.filter();
    if (!request.read) {
      const marking = this.approverService.changeRequestStatusV2(request, 'read', isAdminMode);
      await firstValueFrom(marking).catch(() => undefined);
      this.list.change(request, { read: true });
    }
    this.storage.localSet(StorageKeys.APPROVER_DETAIL, {
      request: { ...request, read: true },
      isAllowDurationChange: !!this.settings()?.AllowDurationChange,
      isAdminMode,
      selectedView: this.selectedView(),
    });
    this.open(`/approver/requests/${request.id}`);
  }

  protected goToEditPage() {
    void this.router.navigate(['/approver/requests/edit'], {
      queryParams: {
        selectedView: this.selectedView(),
        viewType: this.viewMode(),
        isAdmin: this.filter().isAdminMode,
      },
    });
  }

  protected export() {
    void this.exports.exportInbox(this.inbox.categoryArray());
  }

  private loadUsersPicture(requests: readonly ApproverRequest[]) {
    for (const user of requests.flatMap((each) => [each.submittingUser, each.targetUser])) {
      if (!user) continue;
      this.pictures.checkAndUpdateUserCachePicture(user.domain, user.userId).catch(() => undefined);
    }
  }
}
