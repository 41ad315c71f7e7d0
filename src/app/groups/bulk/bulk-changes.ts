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
import { firstFew } from '../../core/formats/first-few';
import {
  throwIfRefused,
  failureText,
  NoResponse,
  parseOutcome,
  Refusal,
} from '../../core/http/outcome';
import { pageAction } from '../../core/http/page-action';
import { DraftStore } from '../../core/storage/draft-store';
import { StorageService } from '../../core/storage/storage.service';
import { MessageConstants } from '../../core/constants/message-constants';
import {
  groupChangesKey,
  CHANGE_REFUSED,
  confirmChange,
  confirmsDeletion,
  daysAhead,
  groupNames,
} from '../../shared/groups/confirm-change';
import { withExpiration } from '../../shared/groups/detail/group-changes';
import { replaceGroup } from '../../shared/groups/stored-group';
import { WorkflowChoice } from '../../shared/requests/deciding/workflow-choice';
import { nameOf } from '../../shared/people/person-name';
import { tooFewOwners, tooManyOwners } from '../people/owner-limits';
import { userSelections } from '../people/user-selections';
import { eventTypeOf, roleIn, type ActionType, type Tab } from './bulk-actions';

const USUAL_DAYS = 30;

const texts = {
  rename: {
    done: 'You successfully renamed the selected group.',
    asked: "You've successfully created a request to rename the selected group.",
  },
  expiration: {
    done: 'You successfully change the groups expiration date.',
    asked:
      "You've successfully created a request to change the expiration date of the selected groups.",
  },
  delete: {
    done: 'You successfully deleted the groups.',
    asked: "You've successfully created a request to delete the selected groups.",
  },
};

const requestTexts: Partial<Record<GroupEventType, string>> = {
  [GroupEventType.ADD_GROUP_OWNER]: userSelections.addOwners.filed,
  [GroupEventType.REMOVE_GROUP_OWNER]: userSelections.removeOwners.filed,
  [GroupEventType.ADD_GROUP_MEMBER]: userSelections.addMembers.filed,
  [GroupEventType.REMOVE_GROUP_MEMBER]: userSelections.removeMembers.filed,
};

interface ChangeOfMany {
  /** Under which name `DraftStore` has what was entered for it. */
  entered?: string;
  done: string;
  asked: string;
  send: (connectorId: number, groupIds: string[]) => Observable<unknown>;
  /** What becomes of a group's own record when it is changed at once: nothing where it is deleted. */
  after?: (group: ManagedGroup) => ManagedGroup | undefined;
}

/** Takes a change of several groups from its questions to its outcome. Make it while the page is being constructed. */
export class BulkChanges {
  private readonly drafts = inject(DraftStore);
  private readonly dialogs = inject(DialogService);
  private readonly gss = inject(GssService);
  private readonly storage = inject(StorageService);
  private readonly utility = inject(UtilityService);
  private readonly workflow = inject(WorkflowChoice);
  private readonly untilLogout = logoutSignal();
  private groups: ManagedGroup[] = [];
  private readonly work = pageAction(() => groupNames(this.groups));
  private isAdmin = Promise.resolve(false);
  /** Also while something is still to be answered: what lies below must not change meanwhile. */
  readonly isBusy = this.work.isBusy;

  /** Hears for which groups a change is over. */
  private readonly letGo;

  constructor(letGo: (groups: ManagedGroup[]) => unknown) {
    this.letGo = letGo;
  }

  /** Once for a visit. Where it can't be known, the person is none. */
  testAdmin() {
    this.isAdmin = this.workflow.isAdmin().catch(() => false);
  }

  rename([group]: ManagedGroup[]) {
    return this.run([group], async () => {
      const asAdmin = await this.workflow.ask(await this.isAdmin, groupNames([group]));
      if (asAdmin === undefined) return;
      const type = GroupEventType.RENAME_GROUP;
      const start = { asAdmin, name: group.name };
      const body = await confirmChange(this.dialogs, type, start, [group], true);
      if (!body) return;
      if (asAdmin) this.forget([group]);
      const reply = await firstValueFrom(this.gss.renameGroup(group.connectorID, group.id, body));
      // After a refusal the group is still chosen, for another name.
      throwIfRefused(reply, CHANGE_REFUSED);
      this.drafts.delete(groupChangesKey([group]));
      if (asAdmin) this.gss.changeListed(group.id, { ...group, name: body.name ?? group.name });
      await this.end(texts.rename[asAdmin ? 'done' : 'asked']);
    });
  }

  changeExpiration(groups: ManagedGroup[]) {
    return this.run(groups, async (work) => {
      const start = { asAdmin: true, expirationDate: toIsoString(daysAhead(USUAL_DAYS)) };
      const type = GroupEventType.CHANGE_GROUP_EXPIRATION;
      const data = await confirmChange(this.dialogs, type, start, groups);
      if (!data) return;
      const { expirationDate, asAdmin } = data;
      await this.sendToEach(work, byConnector(groups), asAdmin, {
        ...texts.expiration,
        entered: groupChangesKey(groups),
        send: (connectorId, groupIds) =>
          this.gss.changeMultipleGroupExpiration(connectorId, {
            groupIds,
            expirationDate,
            asAdmin,
          }),
        after: (group) => withExpiration(group, expirationDate),
      });
    });
  }

  delete(groups: ManagedGroup[]) {
    return this.run(groups, async (work) => {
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
      if (asAdmin === undefined || (asAdmin && !(await confirmsDeletion(this.utility, groups))))
        return;
      await this.sendToEach(work, byConnector(groups), asAdmin, {
        ...texts.delete,
        send: (connectorId, groupIds) =>
          this.gss.deleteMultipleGroups(connectorId, { groupIds, asAdmin }),
        after: () => undefined,
      });
    });
  }

  /** Owners, members or nested groups. */
  save(
    groups: ManagedGroup[],
    tab: Tab,
    actionType: ActionType,
    chosen: { users: UserRow[]; groups: ManagedGroup[] },
  ) {
    return this.run(groups, async (work) => {
      const named = [...chosen.users.map(userReference), ...chosen.groups.map(groupReference)];
      const listOf = (its: Tab, type: ActionType) =>
        its === tab && type === actionType ? named : [];
      const fault = tab === 'owners' && (await this.ownersFault(groups, actionType, chosen.users));
      if (fault) throw new Refusal(fault);
      const whom = firstFew([
        ...chosen.users.map(nameOf),
        ...chosen.groups.map(({ name }) => name),
      ]);
      const action = `${actionType === 'add' ? 'Add' : 'Remove'} ${roleIn[tab]}`;
      const subject = `${action} ${whom}: ${groupNames(groups)}`;
      const asAdmin = await this.workflow.ask(await this.isAdmin, subject);
      if (asAdmin === undefined) return;
      // To the servers, nested groups are members.
      const asked = requestTexts[eventTypeOf(tab === 'memberships' ? 'members' : tab, actionType)];
      await this.sendToEach(work, [groups], asAdmin, {
        done: MessageConstants.SUCCESS,
        asked: `${MessageConstants.SUCCESS} ${asked}`,
        send: (_, groupIds) =>
          this.gss.saveMultiselectGroups(
            groupIds,
            listOf('members', 'add'),
            listOf('members', 'remove'),
            listOf('owners', 'add'),
            listOf('owners', 'remove'),
            listOf('memberships', 'add'),
            listOf('memberships', 'remove'),
            eventTypeOf(tab, actionType),
            asAdmin,
          ),
      });
    });
  }

  private run(groups: ManagedGroup[], change: (context: ActionContext) => Promise<unknown>) {
    this.groups = groups;
    return this.work.run(change);
  }

  /** The limits on the number of owners, which hold for each group. */
  private async ownersFault(groups: ManagedGroup[], actionType: ActionType, people: UserRow[]) {
    for (const group of groups) {
      const call = this.gss.getGroupOwners(group.id, '', 1, 'displayName');
      const owners = await firstValueFrom(call).catch((error: unknown) => {
        throw error instanceof Refusal
          ? new Refusal(`${titleOf(group)}: ${error.message}`, { cause: error })
          : error;
      });
      const fault =
        actionType === 'add'
          ? tooManyOwners(owners, people)
          : tooFewOwners(
              owners,
              people.filter(({ objectGUID = '' }) => owners.ownerGUIDs?.includes(objectGUID)),
            );
      if (fault) return `${titleOf(group)}: ${fault}`;
    }
    return undefined;
  }

  /** One call for each of the `parts`. One that is refused doesn't keep the others from being asked. */
  private async sendToEach(
    context: ActionContext,
    parts: ManagedGroup[][],
    asAdmin: boolean,
    { done, asked, entered, send, after }: ChangeOfMany,
  ) {
    const groups = parts.flat();
    if (asAdmin && after) this.forget(groups);
    const session = this.untilLogout();
    /** Names, with the server's reason where it gives one. */
    const unchanged: string[] = [];
    /** Of these nobody knows. */
    const unconfirmed: string[] = [];
    const errors: unknown[] = [];
    for (const own of parts) {
      const ids = own.map(({ id }) => id);
      const reply = await firstValueFrom(send(own[0].connectorID, ids)).catch(
        (error: unknown) => void errors.push(error),
      );
      session.throwIfAborted();
      const outcome = parseOutcome(reply, '');
      if (outcome.kind !== 'refused') {
        // Whoever went back meanwhile has their list on screen.
        if (asAdmin && after)
          for (const group of own) this.gss.changeListed(group.id, after(group));
      } else if (outcome.code === undefined) {
        unconfirmed.push(...own.map(titleOf));
      } else if (own.length > 1) {
        // One of them may be gone, which says nothing about the others.
        parts.push(...own.map((group) => [group]));
      } else {
        const reason = outcome.text.replace(/\.$/, '');
        unchanged.push(titleOf(own[0]) + (reason && ` (${reason})`));
      }
    }
    if (entered && errors.length < parts.length) this.drafts.delete(entered);
    const missing = unchanged.length + unconfirmed.length;
    if (!missing) return this.end(asAdmin ? done : asked);

    const left = Object.entries({ 'Left unchanged': unchanged, 'Not confirmed': unconfirmed })
      .filter(([, those]) => those.length)
      .map(([text, those]) => `${text}: ${those.join(', ')}.`)
      .join(' ');
    this.gss.updateGroups = true;
    const why = errors.find((error) => error instanceof NoResponse)?.message ?? CHANGE_REFUSED;
    // Where nothing came through, the choice is still there for another try.
    if (errors.length === parts.length)
      return showError(this.utility, errors[0], `${failureText(errors[0])} ${left}`, context);
    if (missing === groups.length) throw new Refusal(`${why} ${left}`);
    const others = asAdmin ? 'the change was made' : 'a request was created';
    return this.end(`${why} ${left} For the other groups ${others}.`, 'error');
  }

  /** The browser's way back leads to a group's own pages, which would show it and save it as it was. */
  private forget(groups: ManagedGroup[]) {
    for (const { id } of groups) replaceGroup(this.gss, this.storage, id);
  }

  private async end(text: string, type: 'success' | 'error' = 'success') {
    this.letGo(this.groups);
    this.gss.updateGroups = true;
    await this.work.showOutcome(text, { type });
    await this.work.navigateIfStillOnPage('/mainmenu');
  }
}

/** A connector takes only its own groups. */
function byConnector(groups: ManagedGroup[]) {
  const connectors = [...new Set(groups.map(({ connectorID }) => connectorID))];
  return connectors.map((id) => groups.filter(({ connectorID }) => connectorID === id));
}
