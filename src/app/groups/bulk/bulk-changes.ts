import { inject } from '@angular/core';
import { firstValueFrom, type Observable } from 'rxjs';
import {
  GroupEventType,
  groupReference,
  titleOf,
  type ManagedGroup,
} from '../../core/api/groups/group-record';
import { GssService } from '../../core/api/groups/gss.service';
import { userReference, type UserRow } from '../../core/api/users/user-record';
import { logoutSignal } from '../../core/events/logout-signal';
import type { ActionContext } from '../../core/events/action-context';
import { DialogService } from '../../core/feedback/dialog.service';
import { showError } from '../../core/feedback/show-error';
import { UtilityService } from '../../core/feedback/utility.service';
import { toIsoString } from '../../core/formats/dates';
import { shortenList } from '../../core/formats/shorten-list';
import {
  throwIfRefused,
  failureText,
  NoResponse,
  parseOutcome,
  Refusal,
  type ActionReply,
} from '../../core/http/outcome';
import { pageAction } from '../../core/http/page-action';
import { DraftStore } from '../../core/storage/draft-store';
import { StorageService } from '../../core/storage/storage.service';
import { MessageConstants } from '../../core/constants/message-constants';
import {
  groupChangesKey,
  CHANGE_REFUSED,
  confirmChange,
  confirmDeletion,
  daysAhead,
  groupNames,
} from '../../shared/groups/confirm-change';
import { expirationFields } from '../../shared/groups/detail/group-changes';
import { updateStoredGroup } from '../../shared/groups/stored-group';
import { WorkflowChoice } from '../../shared/requests/deciding/workflow-choice';
import { nameOf } from '../../shared/people/person-name';
import { minOwnersError, maxOwnersError } from '../people/owner-limits';
import { userSelections } from '../people/user-selections';
import { groupEventType, roleByTab, type ActionType, type Tab } from './bulk-actions';

const DEFAULT_EXPIRATION_DAYS = 30;

const texts = {
  rename: {
    done: 'You successfully renamed the selected group.',
    requested: "You've successfully created a request to rename the selected group.",
  },
  expiration: {
    done: 'You successfully change the groups expiration date.',
    requested:
      "You've successfully created a request to change the expiration date of the selected groups.",
  },
  delete: {
    done: 'You successfully deleted the groups.',
    requested: "You've successfully created a request to delete the selected groups.",
  },
};

const requestTexts: Partial<Record<GroupEventType, string>> = {
  [GroupEventType.ADD_GROUP_OWNER]: userSelections.addOwners.requested,
  [GroupEventType.REMOVE_GROUP_OWNER]: userSelections.removeOwners.requested,
  [GroupEventType.ADD_GROUP_MEMBER]: userSelections.addMembers.requested,
  [GroupEventType.REMOVE_GROUP_MEMBER]: userSelections.removeMembers.requested,
};

interface BulkRequest {
  /** Key under which `DraftStore` keeps the user's input for this change. */
  draftKey?: string;
  done: string;
  requested: string;
  send: (connectorId: number, groupIds: string[]) => Observable<ActionReply>;
  /**
   * Returns the fields that an immediate change has changed, or undefined if the groups are deleted.
   */
  changedFields?: () => Partial<ManagedGroup> | undefined;
}

/**
 * Applies one change to several groups: asks for confirmation, sends the requests and shows the
 * outcome. Create an instance while the page is being constructed.
 */
export class BulkChanges {
  private readonly drafts = inject(DraftStore);
  private readonly dialogs = inject(DialogService);
  private readonly gss = inject(GssService);
  private readonly storage = inject(StorageService);
  private readonly utility = inject(UtilityService);
  private readonly workflow = inject(WorkflowChoice);
  private readonly untilLogout = logoutSignal();
  private groups: ManagedGroup[] = [];
  private readonly action = pageAction(() => groupNames(this.groups));
  private isAdmin = Promise.resolve(false);
  /**
   * Whether a change is in progress. Also true while a dialog asks for confirmation, because the
   * selection on the page must not change during that time.
   */
  readonly isBusy = this.action.isBusy;

  private readonly onFinished;

  constructor(onFinished: (groups: ManagedGroup[]) => unknown) {
    this.onFinished = onFinished;
  }

  /**
   * Loads whether the user is an administrator. If the request fails, the user is treated as a
   * regular user. Call this method each time the page opens.
   */
  loadAdminRights() {
    this.isAdmin = this.workflow.isAdmin().catch(() => false);
  }

  rename([group]: ManagedGroup[]) {
    return this.run([group], async () => {
      const asAdmin = await this.workflow.ask(await this.isAdmin, groupNames([group]));
      if (asAdmin === undefined) return;
      const type = GroupEventType.RENAME_GROUP;
      const initialValues = { asAdmin, name: group.name };
      const body = await confirmChange(this.dialogs, type, initialValues, [group], true);
      if (!body) return;
      if (asAdmin) this.removeStoredGroups([group]);
      const reply = await firstValueFrom(this.gss.renameGroup(group.connectorID, group.id, body));
      // If the server refuses the name, stop here. The group then stays selected, so that the user
      // can try another name.
      throwIfRefused(reply, CHANGE_REFUSED);
      this.drafts.delete(groupChangesKey([group]));
      if (asAdmin) this.gss.changeListed(group.id, { name: body.name ?? group.name });
      const isRequest = !asAdmin && reply.responseCode !== 0;
      await this.finish(texts.rename[asAdmin ? 'done' : 'requested'], isRequest);
    });
  }

  changeExpiration(groups: ManagedGroup[]) {
    return this.run(groups, async (context) => {
      const initialValues = {
        asAdmin: true,
        expirationDate: toIsoString(daysAhead(DEFAULT_EXPIRATION_DAYS)),
      };
      const type = GroupEventType.CHANGE_GROUP_EXPIRATION;
      const data = await confirmChange(this.dialogs, type, initialValues, groups);
      if (!data) return;
      const { expirationDate, asAdmin } = data;
      await this.sendToEach(context, groupBySystem(groups), asAdmin, {
        ...texts.expiration,
        draftKey: groupChangesKey(groups),
        send: (connectorId, groupIds) =>
          this.gss.changeMultipleGroupExpiration(connectorId, {
            groupIds,
            expirationDate,
            asAdmin,
          }),
        changedFields: () => expirationFields(expirationDate),
      });
    });
  }

  delete(groups: ManagedGroup[]) {
    return this.run(groups, async (context) => {
      const header = groupNames(groups);
      const pressed = await this.utility.ask({
        type: 'warning',
        header,
        message:
          "Are you sure you want to delete the selected groups? This action can't be undone.",
        buttons: [{ text: 'No', role: 'cancel' }, { text: 'Yes' }],
      });
      const asAdmin =
        pressed === 'Yes' ? await this.workflow.ask(await this.isAdmin, header) : undefined;
      if (asAdmin === undefined || (asAdmin && !(await confirmDeletion(this.utility, groups))))
        return;
      await this.sendToEach(context, groupBySystem(groups), asAdmin, {
        ...texts.delete,
        send: (connectorId, groupIds) =>
          this.gss.deleteMultipleGroups(connectorId, { groupIds, asAdmin }),
        changedFields: () => undefined,
      });
    });
  }

  /** Adds or removes the selected owners, members or nested groups. */
  save(
    groups: ManagedGroup[],
    tab: Tab,
    actionType: ActionType,
    selection: { users: UserRow[]; groups: ManagedGroup[] },
  ) {
    return this.run(groups, async (context) => {
      const selectedReferences = [
        ...selection.users.map(userReference),
        ...selection.groups.map(groupReference),
      ];
      const referencesFor = (targetTab: Tab, type: ActionType) =>
        targetTab === tab && type === actionType ? selectedReferences : [];
      const error =
        tab === 'owners' && (await this.ownerLimitError(groups, actionType, selection.users));
      if (error) throw new Refusal(error);
      const selectedNames = shortenList([
        ...selection.users.map(nameOf),
        ...selection.groups.map(({ name }) => name),
      ]);
      const action = `${actionType === 'add' ? 'Add' : 'Remove'} ${roleByTab[tab]}`;
      const subject = `${action} ${selectedNames}: ${groupNames(groups)}`;
      const asAdmin = await this.workflow.ask(await this.isAdmin, subject);
      if (asAdmin === undefined) return;
      // For the server, nested groups are members, so the texts for members apply.
      const requestText =
        requestTexts[groupEventType(tab === 'memberships' ? 'members' : tab, actionType)];
      await this.sendToEach(context, [groups], asAdmin, {
        done: MessageConstants.SUCCESS,
        requested: `${MessageConstants.SUCCESS} ${requestText}`,
        send: (_, groupIds) =>
          this.gss.saveMultiselectGroups(
            groupIds,
            referencesFor('members', 'add'),
            referencesFor('members', 'remove'),
            referencesFor('owners', 'add'),
            referencesFor('owners', 'remove'),
            referencesFor('memberships', 'add'),
            referencesFor('memberships', 'remove'),
            groupEventType(tab, actionType),
            asAdmin,
          ),
      });
    });
  }

  private run(groups: ManagedGroup[], change: (context: ActionContext) => Promise<unknown>) {
    this.groups = groups;
    return this.action.run(change);
  }

  /**
   * Returns an error message if the change would leave any of the groups with too few or too many
   * owners.
   */
  private async ownerLimitError(groups: ManagedGroup[], actionType: ActionType, people: UserRow[]) {
    for (const group of groups) {
      const call = this.gss.getGroupOwners(group.id, '', 1, 'displayName');
      const owners = await firstValueFrom(call).catch((error: unknown) => {
        throw error instanceof Refusal
          ? new Refusal(`${titleOf(group)}: ${error.message}`, { cause: error })
          : error;
      });
      const error =
        actionType === 'add'
          ? maxOwnersError(owners, people)
          : minOwnersError(
              owners,
              people.filter(({ objectGUID = '' }) => owners.ownerGUIDs?.includes(objectGUID)),
            );
      if (error) return `${titleOf(group)}: ${error}`;
    }
    return undefined;
  }

  /**
   * Sends one request for each batch of groups. If the server refuses a batch, the others are still
   * sent.
   */
  private async sendToEach(
    context: ActionContext,
    batches: ManagedGroup[][],
    asAdmin: boolean,
    { done, requested, draftKey, send, changedFields }: BulkRequest,
  ) {
    const groups = batches.flat();
    if (asAdmin && changedFields) this.removeStoredGroups(groups);
    const logout = this.untilLogout();
    /** Names of the groups that the server refused to change, with the reason if there is one. */
    const unchanged: string[] = [];
    /** Names of the groups without a usable response. They may or may not have been changed. */
    const unconfirmed: string[] = [];
    const errors: unknown[] = [];
    let isRequest = false;
    for (const batch of batches) {
      const ids = batch.map(({ id }) => id);
      const reply = await firstValueFrom(send(batch[0].connectorID, ids)).catch(
        (error: unknown) => void errors.push(error),
      );
      logout.throwIfAborted();
      const outcome = parseOutcome(reply, '');
      if (outcome.kind !== 'refused') {
        isRequest ||= !asAdmin && reply?.responseCode !== 0;
        // Update the list of groups, because the user may have returned to it during the request.
        if (asAdmin && changedFields)
          for (const group of batch) this.gss.changeListed(group.id, changedFields());
      } else if (outcome.code === undefined) {
        unconfirmed.push(...batch.map(titleOf));
      } else if (batch.length > 1) {
        // A single group may have caused the refusal, for example because it was deleted. Send a
        // separate request for each group.
        batches.push(...batch.map((group) => [group]));
      } else {
        const reason = outcome.text.replace(/\.$/, '');
        unchanged.push(titleOf(batch[0]) + (reason && ` (${reason})`));
      }
    }
    if (draftKey && errors.length < batches.length) this.drafts.delete(draftKey);
    const unchangedCount = unchanged.length + unconfirmed.length;
    if (!unchangedCount) return this.finish(asAdmin ? done : requested, isRequest);

    const failedGroupsText = Object.entries({
      'Not changed': unchanged,
      'Not confirmed': unconfirmed,
    })
      .filter(([, titles]) => titles.length)
      .map(([text, names]) => `${text}: ${names.join(', ')}.`)
      .join(' ');
    this.gss.updateGroups = true;
    const errorText =
      errors.find((error) => error instanceof NoResponse)?.message ?? CHANGE_REFUSED;
    // If the server hasn't confirmed any change, don't call `finish`, because it clears the
    // selection. The user can then try again with the same groups.
    if (errors.length === batches.length)
      return showError(
        this.utility,
        errors[0],
        `${failureText(errors[0])} ${failedGroupsText}`,
        context,
      );
    if (unchangedCount === groups.length) throw new Refusal(`${errorText} ${failedGroupsText}`);
    const othersText = asAdmin ? 'The change was made' : 'A request was created';
    return this.finish(
      `${errorText} ${failedGroupsText} ${othersText} for the other groups.`,
      isRequest,
      'error',
    );
  }

  /**
   * Deletes the stored records of the groups. Otherwise, the browser's Back button could open a
   * group's page with its old data, and saving that page would undo the change.
   */
  private removeStoredGroups(groups: ManagedGroup[]) {
    for (const { id } of groups) updateStoredGroup(this.gss, this.storage, id);
  }

  private async finish(text: string, isRequest: boolean, type: 'success' | 'error' = 'success') {
    this.onFinished(this.groups);
    this.gss.updateGroups = true;
    await this.action.showOutcome(this.workflow.outcomeText(text, isRequest), { type });
    await this.action.navigateIfStillOnPage('/mainmenu');
  }
}

/**
 * Creates one batch per connector, because a request can't contain groups of several connectors.
 */
function groupBySystem(groups: ManagedGroup[]) {
  const connectors = [...new Set(groups.map(({ connectorID }) => connectorID))];
  return connectors.map((id) => groups.filter(({ connectorID }) => connectorID === id));
}
