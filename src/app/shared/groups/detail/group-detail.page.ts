import { Component, computed, inject, input, signal } from '@angular/core';
import { ActivatedRoute, Router } from '@angular/router';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonItem } from '@ionic/angular/ion-item';
import { IonLabel } from '@ionic/angular/ion-label';
import { IonList } from '@ionic/angular/ion-list';
import { IonModalToken } from '@ionic/angular/ion-modal-token';
import { IonSkeletonText } from '@ionic/angular/ion-skeleton-text';
import { IonSpinner } from '@ionic/angular/ion-spinner';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { addIcons } from 'ionicons';
import {
  alertCircleOutline,
  closeOutline,
  cogOutline,
  createOutline,
  downloadOutline,
  hourglassOutline,
  mailOutline,
  peopleOutline,
  personOutline,
  timeOutline,
} from 'ionicons/icons';
import { forkJoin } from 'rxjs';
import { titleOf, withPicture, type ManagedGroup } from '../../../core/api/groups/group-record';
import { GssService } from '../../../core/api/groups/gss.service';
import { onBackButton } from '../../../core/events/on-screen';
import { preload } from '../../../core/events/preload';
import { onUnknownOutcome } from '../../../core/events/record-changes';
import { ExportService } from '../../../core/export/export.service';
import { showError } from '../../../core/feedback/show-error';
import { UtilityService } from '../../../core/feedback/utility.service';
import { toDateString } from '../../../core/formats/dates';
import { pageResource } from '../../../core/http/page-resource';
import { pageAction } from '../../../core/http/page-action';
import { AuthService } from '../../../core/session/auth.service';
import { DraftStore } from '../../../core/storage/draft-store';
import { StorageService } from '../../../core/storage/storage.service';
import { AppMessages } from '../../../core/constants/app-messages';
import { StorageKeys } from '../../../core/constants/storage-keys';
import { ModulesHeaderComponent } from '../../headers/modules-header.component';
import { goToPreviousPage } from '../../forms/previous-page';
import { loadConfirmation } from '../confirm-change';
import { onContentsChange } from '../contents-change';
import { GROUP_LIST, groupShown, nestedGroup, updateStoredGroup } from '../stored-group';
import { loadCurrentGroup } from '../load-current-group';
import { GroupChanges, groupChanges } from './group-changes';
import { GroupContents } from './group-contents';
import { GssExportService } from './gss-export.service';

/** Storage keys whose values may still belong to the group that was open before. */
const staleKeys = [
  StorageKeys.SELECTED_USER,
  StorageKeys.SELECTED_USER_MANAGER,
  StorageKeys.GROUP_MEMBERS_COUNT,
];

/**
 * Page of a single group: its properties, links to its owners, users and nested groups, and its
 * actions. From the page of a request, it opens as a read-only dialog.
 */
@Component({
  selector: 'app-group-detail',
  imports: [
    IonContent,
    IonFooter,
    IonIcon,
    IonItem,
    IonLabel,
    IonList,
    IonSkeletonText,
    IonSpinner,
    IonToolbar,
    ModulesHeaderComponent,
  ],
  templateUrl: './group-detail.page.html',
  styles: `
    ion-skeleton-text {
      width: 24px;
      height: 24px;
      border-radius: 12px;
    }
    ion-spinner {
      width: 1.25rem;
      height: 1.25rem;
    }
  `,
  host: { 'data-module': 'gss' },
})
export class GroupDetailPage {
  private readonly auth = inject(AuthService);
  private readonly contents = inject(GroupContents);
  private readonly exportService = inject(ExportService);
  private readonly drafts = inject(DraftStore);
  private readonly gss = inject(GssService);
  private readonly gssExportService = inject(GssExportService);
  private readonly route = inject(ActivatedRoute);
  private readonly router = inject(Router);
  private readonly storage = inject(StorageService);
  private readonly utility = inject(UtilityService);
  protected readonly dialog = inject(IonModalToken, { optional: true });

  /**
   * Set to "approver" if this page is displayed in a dialog. Otherwise empty, and the query
   * parameter `fromPage` is used.
   */
  readonly fromPage = input('');

  /**
   * URL that opens after a change. For a group that is being created, this isn't the list of
   * groups, because opening the list would discard the new group.
   */
  protected readonly home =
    this.route.snapshot.url[0]?.path === 'create' ? '/gss/create/final-result' : GROUP_LIST;
  protected readonly group = signal<ManagedGroup | undefined>(undefined);
  protected readonly changes = new GroupChanges();
  protected readonly exporting = pageAction();
  protected readonly titleOf = titleOf;
  protected readonly toDateString = toDateString;
  /**
   * URL prefix and query parameters of the group's subpages. Undefined in a dialog, where they
   * can't be opened.
   */
  protected readonly pages = signal<{ path: string[]; queryParams: object } | undefined>(undefined);

  private readonly owners = pageResource({
    params: this.group,
    load: ({ id }) => this.contents.owners(id),
    hidesErrorDialog: true,
  });
  private readonly members = pageResource({
    params: this.group,
    load: ({ id }) => this.contents.memberCount(id),
    hidesErrorDialog: true,
  });
  private readonly nested = pageResource({
    params: this.group,
    load: ({ id }) => this.contents.nestedGroups(id),
    hidesErrorDialog: true,
  });

  protected readonly entries = computed(() => [
    { text: 'Information', page: 'properties', icon: alertCircleOutline },
    {
      text: 'Owners',
      page: 'owners',
      icon: personOutline,
      state: this.owners.state(),
      count: this.owners.value()?.ownerGUIDs?.length,
    },
    {
      text: 'Users',
      page: 'members',
      icon: peopleOutline,
      state: this.members.state(),
      count: this.members.value()?.membersCount,
    },
    {
      text: 'Nested Groups',
      page: 'group-memberships',
      icon: 'assets/images/svg/group-self-service/nested-group.svg',
      state: this.nested.state(),
      count: this.nested.value()?.groupMemberGUIDs?.length,
    },
  ]);
  protected readonly allowedChanges = computed(() =>
    groupChanges.filter(({ right }) => !this.dialog && this.auth.hasMenuEntry(right)),
  );

  constructor() {
    addIcons({ closeOutline, cogOutline, createOutline, downloadOutline });
    addIcons({ hourglassOutline, mailOutline, peopleOutline, timeOutline });
    onBackButton(() => {
      if (this.dialog) void this.dialog.dismiss();
      else if (this.home === GROUP_LIST) void this.router.navigateByUrl(GROUP_LIST);
      else goToPreviousPage(this.router, this.home);
    });
    if (!this.dialog) preload(loadConfirmation);
    onContentsChange(
      () => this.group()?.id,
      () => [this.owners, this.members, this.nested].forEach(({ reload }) => reload()),
    );
    if (!this.dialog) onUnknownOutcome(() => this.reloadGroup());
  }

  ionViewWillEnter() {
    const { snapshot } = this.route;
    const group = this.dialog
      ? nestedGroup(this.storage)
      : groupShown(this.gss, this.storage, snapshot);
    for (const key of staleKeys) this.storage.localRemove(key);
    this.group.set(group && withPicture(group));
    // After a browser reload, the group comes from storage, where its data may be outdated.
    if (!this.dialog && !this.gss.selectedGroup) this.reloadGroup();

    const fromPage = this.fromPage() || snapshot.queryParamMap.get('fromPage');
    const queryParams = { fromPage, nested: snapshot.queryParamMap.get('nested') ?? '' };
    // If the URL has no `fromPage`, for example because the user typed it, assume that the group
    // was opened from the list of groups.
    const path = fromPage === 'create' ? ['/gss/create/menu'] : [GROUP_LIST, group?.id ?? ''];
    this.pages.set(this.dialog ? undefined : { path, queryParams });
  }

  ionViewWillLeave() {
    this.exporting.cancel();
  }

  /** Loads the group again, because the displayed data may not include the latest changes. */
  private reloadGroup() {
    const group = this.group();
    if (!group) return;
    loadCurrentGroup(this.gss, group).subscribe({
      next: (present) => {
        // The user may have opened another group in the meantime.
        if ((this.gss.selectedGroup ?? group).id !== group.id) return;
        this.gss.changeListed(group.id, present);
        updateStoredGroup(this.gss, this.storage, group.id, present);
        this.group.set(withPicture(present));
      },
      // Loading fails if the group has been deleted. Don't show a message, because the group is
      // also missing from the list.
      error: () => undefined,
    });
  }

  protected open(page: string) {
    const pages = this.pages();
    if (!pages) return;
    this.gss.selectedGroup = this.group();
    void this.drafts.navigateWithNewDraft([...pages.path, page], {
      queryParams: pages.queryParams,
    });
  }

  protected async export(group: ManagedGroup) {
    const all = await this.exporting.run(
      () =>
        forkJoin({
          members: this.contents.allMembers(group.id),
          // Load the owners again, because the page may still list an owner who has been removed.
          owners: this.contents.owners(group.id),
          nested: this.contents.allNestedGroups(group.id),
        }),
      (error) => showError(this.utility, error, AppMessages.SOMETHING_WENT_WRONG),
    );
    const mode = all && (await this.exportService.chooseExportMode());
    if (!all || !mode) return;
    const owners = all.owners.groupOwners ?? [];
    await this.gssExportService.handleAction(mode, group, all.members, owners, all.nested);
  }
}
