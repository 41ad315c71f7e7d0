import { inject } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { GroupEventType, titleOf, type ManagedGroup } from '../../../core/api/groups/group-record';
import type { GroupRequestData } from '../../../core/api/groups/gss-changes';
import { GssService } from '../../../core/api/groups/gss.service';
import type { ActionContext } from '../../../core/events/action-context';
import { DialogService } from '../../../core/feedback/dialog.service';
import { showError } from '../../../core/feedback/show-error';
import { UtilityService } from '../../../core/feedback/utility.service';
import { isNeverDate } from '../../../core/formats/dates';
import { throwIfRefused, NoResponse } from '../../../core/http/outcome';
import { pageAction } from '../../../core/http/page-action';
import { DraftStore } from '../../../core/storage/draft-store';
import { StorageService } from '../../../core/storage/storage.service';
import { MenuId } from '../../../core/constants/menu-ids';
import { WorkflowChoice } from '../../requests/deciding/workflow-choice';
import { groupChangesKey, CHANGE_REFUSED, confirmChange, confirmDeletion } from '../confirm-change';
import { updateStoredGroup } from '../stored-group';

export function expirationFields(expirationDateTime?: string) {
  return { expirationDateTime, hasExpiration: !isNeverDate(expirationDateTime) };
}

/**
 * Changes that users can make to a single group. `right` is the menu entry that a user must be
 * authorized for.
 */
export const groupChanges = [
  {
    text: 'Change Expiration',
    right: MenuId.GROUP_SELFSERVICE_REQUEST_CHANGE_GROUP_EXPIRATION,
    type: GroupEventType.CHANGE_GROUP_EXPIRATION,
    call: 'changeGroupExpiration',
    done: 'You successfully changed the group expiration.',
    asked: 'You successfully created the request to change the group expiration.',
    changedFields: ({ expirationDate }: GroupRequestData) => expirationFields(expirationDate),
  },
  {
    text: 'Rename',
    right: MenuId.GROUP_SELFSERVICE_REQUEST_RENAME_GROUP,
    type: GroupEventType.RENAME_GROUP,
    call: 'renameGroup',
    done: 'You successfully renamed the group.',
    asked: 'You successfully created the request to rename the group.',
    changedFields: ({ name = '' }: GroupRequestData) => ({ name }),
  },
  {
    text: 'Delete Group',
    isDestructive: true,
    right: MenuId.GROUP_SELFSERVICE_REQUEST_DELETE_GROUP,
    type: GroupEventType.DELETE_GROUP,
    call: 'deleteGroup',
    done: 'You successfully deleted the group.',
    asked: 'You successfully created the request to delete the group.',
    changedFields: () => undefined,
  },
] as const;
type Change = (typeof groupChanges)[number];

/**
 * Lets the user select a change for a group, sends the change and shows the outcome. Create an
 * instance while the page is being constructed.
 */
export class GroupChanges {
  private readonly drafts = inject(DraftStore);
  private readonly dialogs = inject(DialogService);
  private readonly gss = inject(GssService);
  private readonly storage = inject(StorageService);
  private readonly utility = inject(UtilityService);
  private readonly workflow = inject(WorkflowChoice);
  private name = '';
  private readonly work = pageAction(() => this.name);

  /** Lets the user select one of the changes, and carries it out. Then opens the URL `next`. */
  async offer(changes: readonly Change[], group: ManagedGroup, next: string) {
    const change = await this.dialogs.showActionSheet('Actions', changes);
    if (!change) return;
    this.name = titleOf(group);
    await this.work.run(
      async () => {
        const body = await this.complete(change, group);
        if (body) await this.send(change, group, body, next);
      },
      (error, work) => this.showFailure(error, next, work),
    );
  }

  /**
   * Shows why a change failed. If the server didn't respond, the group may have changed, and this
   * page may be outdated. In that case, also opens `next`.
   */
  private async showFailure(error: unknown, next: string, context: ActionContext) {
    if (!(error instanceof NoResponse) || !this.utility.internetConnected())
      return showError(this.utility, error, '', context);
    await this.work.showOutcome(error.message, { type: 'error', isForAnyPage: true });
    return this.work.navigateIfStillOnPage(next);
  }

  private async complete({ text, type }: Change, group: ManagedGroup) {
    const { name, expirationDateTime } = group;
    const asAdmin = await this.workflow.askAsAdmin(`${text}: ${titleOf(group)}`);
    if (asAdmin === undefined) return undefined;
    // If a user who isn't an administrator has left the page, cancel the change. They haven't been
    // asked any question yet, so they haven't confirmed the change.
    if (!asAdmin && !this.work.isStillOnPage()) return undefined;
    const start = { asAdmin, justification: '' };
    if (asAdmin && type === GroupEventType.DELETE_GROUP) {
      const isMeant = await confirmDeletion(this.utility, [group]);
      return isMeant ? { ...start, name: '', ownerGuids: [] } : undefined;
    }
    const data = { ...start, name, expirationDate: expirationDateTime, ownerGuids: [] };
    return confirmChange(this.dialogs, type, data, [group], true);
  }

  private async send(change: Change, group: ManagedGroup, body: GroupRequestData, next: string) {
    const reply = await firstValueFrom(this.gss[change.call](group.connectorID, group.id, body));
    throwIfRefused(reply, CHANGE_REFUSED);
    this.drafts.delete(groupChangesKey([group]));
    this.gss.updateGroups = true;
    // Update the stored group. Otherwise, the browser's Back button could open this group's pages
    // with the old data, and the user could save that data again.
    if (body.asAdmin) {
      const changes = change.changedFields(body);
      this.gss.changeListed(group.id, changes);
      updateStoredGroup(this.gss, this.storage, group.id, changes && { ...group, ...changes });
    }
    const text = body.asAdmin ? change.done : change.asked;
    const isRequest = !body.asAdmin && reply.responseCode !== 0;
    await this.work.showOutcome(this.workflow.outcomeText(text, isRequest));
    await this.work.navigateIfStillOnPage(next);
  }
}
