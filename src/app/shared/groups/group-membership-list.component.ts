import { Component, computed, inject, input, output } from '@angular/core';
import { Router } from '@angular/router';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonItem } from '@ionic/angular/ion-item';
import { IonList } from '@ionic/angular/ion-list';
import { IonSkeletonText } from '@ionic/angular/ion-skeleton-text';
import { addIcons } from 'ionicons';
import { checkmarkCircle, chevronForward, ellipseOutline } from 'ionicons/icons';
import type { GroupRecord, ManagedGroup } from '../../core/api/groups/group-record';
import { isNeverDate, toDateString } from '../../core/formats/dates';
import { DialogService } from '../../core/feedback/dialog.service';
import { UtilityService } from '../../core/feedback/utility.service';
import { DraftStore } from '../../core/storage/draft-store';
import { StorageService } from '../../core/storage/storage.service';
import { MessageConstants } from '../../core/constants/message-constants';
import { StorageKeys } from '../../core/constants/storage-keys';
import { LongListComponent } from '../list/long-list.component';
import { groupChangesKey } from './confirm-change';
import { showGroup } from './show-group';

type WriteDate = (text: string) => string;
/** Returns the lines below the name of a group. Lines without a text aren't displayed. */
type Lines = (
  group: GroupRecord,
  writeDate: WriteDate,
) => { label: string; text?: string | false }[];

/** URLs that open when the user taps a group, by the value of `fromPage`. */
const pages: Partial<Record<string, string>> = {
  modify: '/gss/groups/menu',
  create: '/gss/create/menu',
};

/**
 * List of groups, for example the groups that a user belongs to. Rows can be opened or selected.
 */
@Component({
  selector: 'app-group-membership-list',
  imports: [IonIcon, IonItem, IonList, IonSkeletonText, LongListComponent],
  templateUrl: './group-membership-list.component.html',
  styleUrl: './group-membership-list.component.scss',
})
export class GroupMembershipListComponent {
  private readonly drafts = inject(DraftStore);
  private readonly dialogs = inject(DialogService);
  private readonly router = inject(Router);
  private readonly storage = inject(StorageService);
  private readonly utility = inject(UtilityService);

  /** Groups to display. Groups without `showGroup` are skipped. */
  readonly groupMembershipList = input<GroupRecord[]>([]);
  /**
   * Page on which the list is displayed: "modify" for an existing group, "create" for a group that
   * is being created, "approver" for a request.
   */
  readonly fromPage = input('');
  /** Shows a button in each row to select the group. The parent component updates `isSelected`. */
  readonly isEditable = input(false);
  /**
   * Query parameter of the page: "true" if the page belongs to a nested group. A tap on a row opens
   * the group only if the value is "false".
   */
  readonly nested = input<string>();
  readonly membershipsLoading = input(false);
  /** Formats the expiration date. */
  readonly writeDate = input((text: string) => String(new Date(text)));
  /** Returns the lines below a group's name. */
  readonly lines = input<Lines>(linesOf);
  /** Emits the position of a group in `groupMembershipList` when its selection button is tapped. */
  readonly selectGroupEvent = output<number>();

  protected readonly placeholders = [1, 2, 3, 4, 5];
  protected readonly rows = computed(() =>
    this.groupMembershipList()
      .map((group, position) => ({
        group,
        position,
        lines: this.lines()(group, this.writeDate()).filter(({ text }) => text),
      }))
      .filter(({ group }) => group.showGroup),
  );
  protected readonly canOpen = computed(() => !this.isEditable() && this.nested() === 'false');

  constructor() {
    addIcons({ checkmarkCircle, chevronForward, ellipseOutline });
  }

  protected async navigatetoGroupMenu(group: GroupRecord) {
    if (!this.canOpen()) return;
    if (!group.isGssManagedGroup) {
      await this.utility.displayErrorAlert(MessageConstants.GGS_GROUP_NOT_MANAGED);
      return;
    }
    const fromPage = this.fromPage();
    if (fromPage === 'approver') return void showGroup(this.dialogs, this.storage, group);
    this.storage.localSet(StorageKeys.SELECTED_NESTED_GROUP, group);
    const page = pages[fromPage];
    if (!page) return;
    this.drafts.startNewDraft(groupChangesKey([group as ManagedGroup]));
    const queryParams = { fromPage, isEditable: 'false', nested: 'true' };
    await this.router.navigate([page], { queryParams });
  }
}

function linesOf(group: GroupRecord, writeDate: WriteDate) {
  const { isGssManagedGroup, createdDate } = group;
  return [
    { label: 'Managed:', text: isGssManagedGroup ? 'By GSS' : 'Not managed' },
    { label: 'Domain:', text: group.domain },
    { label: 'Created:', text: isGssManagedGroup && createdDate && toDateString(createdDate) },
    { label: 'Expires:', text: isGssManagedGroup && expirationOf(group, writeDate) },
    { label: 'Email:', text: group.email },
    { label: 'Info:', text: group.description },
    { label: 'Type:', text: group.groupTypeFriendlyName },
  ];
}

/**
 * Returns the text for the expiration date. Some pages set `expirationDateTime` to a text that is
 * already formatted. Such a text isn't changed.
 */
function expirationOf(
  { hasExpiration, expirationDateTime: text }: GroupRecord,
  writeDate: WriteDate,
) {
  if (hasExpiration === false || !text || isNeverDate(text)) return 'Never';
  return Number.isNaN(Date.parse(text)) ? text : writeDate(text);
}
