import { NgTemplateOutlet } from '@angular/common';
import { Component, computed, inject, input, output } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonItem } from '@ionic/angular/ion-item';
import { IonList } from '@ionic/angular/ion-list';
import { IonSkeletonText } from '@ionic/angular/ion-skeleton-text';
import { addIcons } from 'ionicons';
import {
  checkmarkCircle,
  chevronForward,
  closeCircle,
  ellipseOutline,
  trashOutline,
} from 'ionicons/icons';
import type { UserRow } from '../../../core/api/users/user-record';
import { pictureUrl } from '../../../core/formats/data-url';
import { UtilityService } from '../../../core/feedback/utility.service';
import { UserService } from '../../../core/people/user.service';
import { MessageConstants } from '../../../core/constants/message-constants';
import { LongListComponent } from '../../list/long-list.component';
import { RowActionsComponent, type RowAction } from '../../list/row-actions.component';
import { AvatarComponent } from '../avatar.component';
import { PeopleDialogs } from '../people-dialogs.service';
import { nameOf } from '../person-name';

export interface UserEvent {
  user: UserRow;
  /** Index of the user in `userDataList`. */
  index: number;
}

/** List of users to view or select, or of the owners of a group. */
@Component({
  selector: 'app-gss-user-list',
  imports: [
    AvatarComponent,
    IonIcon,
    IonItem,
    IonList,
    IonSkeletonText,
    LongListComponent,
    NgTemplateOutlet,
    RowActionsComponent,
  ],
  templateUrl: './gss-user-list.component.html',
  styleUrl: './gss-user-list.component.scss',
})
export class GssUserListComponent {
  private readonly dialogs = inject(PeopleDialogs);
  private readonly utility = inject(UtilityService);

  /** The users to list. The selection is stored in the `isSelected` property of these records. */
  readonly userDataList = input<UserRow[]>();
  /** Whether tapping a user selects them instead of opening their details. */
  readonly allowSelection = input(false);
  readonly multiple = input(true);
  /**
   * Prevents users from selecting the primary owner of a group. Set this to false if the page
   * doesn't remove the selected users from the group.
   */
  readonly validatePrimaryOwnerRemoval = input(true);
  /** Property that is displayed first in each row. */
  readonly key = input<'displayName' | 'userLogonName'>();
  readonly canRemove = input(false);
  /** Whether the users are the owners of a group. */
  readonly isOwner = input(false);
  /** Hides the arrow at the end of each row, which opens the user's details. */
  readonly finalResult = input(false);
  readonly usersLoading = input(false);
  /** Swipe actions that the rows can have. Include only those whose event the page handles. */
  readonly handles = input<('setAsPrimary' | 'onRemove')[]>(['setAsPrimary', 'onRemove']);

  readonly onSelect = output<UserEvent>();
  readonly onRemove = output<UserEvent>();
  readonly setAsPrimary = output<UserEvent>();

  protected readonly placeholders = [1, 2, 3, 4, 5];
  protected readonly pictureUrl = pictureUrl;
  protected readonly hasActions = computed(
    () => this.handles().length > 0 && (this.canRemove() || this.isOwner()),
  );

  constructor() {
    addIcons({ checkmarkCircle, chevronForward, closeCircle, ellipseOutline, trashOutline });
    addIcons({ owners: 'assets/images/svg/group-self-service/owners-no-padding.svg' });
  }

  protected isPrimary({ ordinal }: UserRow) {
    return ordinal === UserService.PRIMARY_OWNER;
  }

  protected titleOf(user: UserRow) {
    return this.key() === 'displayName' ? nameOf(user) : user.userLogonName;
  }

  protected linesOf({ displayName, userLogonName }: UserRow) {
    const key = this.key();
    return [key !== 'userLogonName' && userLogonName, key !== 'displayName' && displayName].filter(
      Boolean,
    );
  }

  protected actionsOf(user: UserRow, index: number): RowAction[] {
    const isOtherOwner = this.isOwner() && !this.isPrimary(user);
    const isOneOfMany = (this.userDataList()?.length ?? 0) > 1;
    const actions: (RowAction | false)[] = [
      this.handles().includes('setAsPrimary') &&
        isOtherOwner && {
          text: 'Set As Primary',
          icon: 'owners',
          color: 'success',
          side: 'start',
          run: () => this.askForPrimary({ user, index }),
        },
      this.handles().includes('onRemove') &&
        (this.canRemove() || (isOtherOwner && isOneOfMany)) && {
          text: 'Remove',
          icon: 'trash-outline',
          color: 'danger',
          side: 'end',
          run: () => this.onRemove.emit({ user, index }),
        },
    ];
    return actions.filter((action) => action !== false);
  }

  protected tap(user: UserRow, index: number) {
    if (!this.allowSelection()) return this.showDetails(user);
    if (this.validatePrimaryOwnerRemoval() && this.isPrimary(user)) {
      void this.utility.displayErrorAlert(MessageConstants.CANNOT_REMOVE_PRIMARY_OWNER);
      return;
    }
    if (this.multiple()) user.isSelected = !user.isSelected;
    else for (const each of this.userDataList() ?? []) each.isSelected = each === user;
    this.onSelect.emit({ user, index });
  }

  protected showDetails(user: UserRow) {
    void this.dialogs.showUser(user);
  }

  private async askForPrimary(event: UserEvent) {
    const pressed = await this.utility.ask({
      type: 'warning',
      header: nameOf(event.user),
      message: MessageConstants.SET_PRIMARY_OWNER,
      buttons: [{ text: 'Cancel', role: 'cancel' }, { text: 'OK' }],
    });
    if (pressed === 'OK') this.setAsPrimary.emit(event);
  }
}
