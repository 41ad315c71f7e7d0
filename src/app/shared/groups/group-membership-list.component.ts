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
/** Those without a text are left out. */
type Lines = (
  group: GroupRecord,
  writeDate: WriteDate,
) => { label: string; text?: string | false }[];

/** Where a tap on a group leads. */
const pages: Partial<Record<string, string>> = {
  modify: '/gss/groups/menu',
  create: '/gss/create/menu',
};

/** The groups that somebody, or another group, belongs to: to read and open, or to choose from. */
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

  /** Those without `showGroup` are left out. */
  readonly groupMembershipList = input<GroupRecord[]>([]);
  /** "modify" for existing groups, "create" for one that is being made, "approver" within a request. */
  readonly fromPage = input('');
  /** Rows carry a mark to choose them by. Who uses the list sets their `isSelected`. */
  readonly isEditable = input(false);
  /** "false" where groups can be opened. */
  readonly nested = input<string>();
  readonly membershipsLoading = input(false);
  /** How the day of an expiration is put into words. */
  readonly writeDate = input((text: string) => String(new Date(text)));
  /** What stands below a group's name. */
  readonly lines = input<Lines>(linesOf);
  /** The position of the group whose mark was tapped. */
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

/** Some pages have put it into words already. */
function expirationOf(
  { hasExpiration, expirationDateTime: text }: GroupRecord,
  writeDate: WriteDate,
) {
  if (hasExpiration === false || !text || isNeverDate(text)) return 'Never';
  return Number.isNaN(Date.parse(text)) ? text : writeDate(text);
}
