import { Component, inject } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { firstValueFrom } from 'rxjs';
import { GssService } from '../../core/api/groups/gss.service';
import { userReference, type UserRow } from '../../core/api/users/user-record';
import { UtilityService } from '../../core/feedback/utility.service';
import { throwIfRefused, type ActionReply, Refusal } from '../../core/http/outcome';
import { pageAction } from '../../core/http/page-action';
import { AuthService } from '../../core/session/auth.service';
import { savedDraft } from '../../core/storage/draft-store';
import { withUsers } from '../../shared/people/choose/user-rows.component';
import { GroupContents } from '../../shared/groups/detail/group-contents';
import { WorkflowChoice } from '../../shared/requests/deciding/workflow-choice';
import { routeGroup } from '../route-group';
import { GroupTitleBarComponent } from '../group-title-bar.component';
import { peopleList, type PeopleList } from './people-list';
import { PeopleScreenComponent } from './people-screen.component';
import { isPrimary } from './primary-owner';
import { userSelections, type UserSelection } from './user-selections';

/** Page for adding or removing owners or members. The route's `selection` determines which. */
@Component({
  selector: 'app-group-user-selection',
  imports: [GroupTitleBarComponent, PeopleScreenComponent],
  template: `
    <app-people-screen
      canChoose
      [people]="people"
      [searchPlaceholder]="kind.placeholder"
      [listsOwners]="!!kind.removesOwners"
      [(chosen)]="chosen"
    >
      <app-group-title-bar
        titleBar
        [heading]="routeGroup.title()"
        [subtitle]="title + (chosen().length ? ': ' + chosen().length + ' Selected' : '')"
        [selectedCount]="chosen().length"
        [action]="chosen().length ? 'Save' : ''"
        (selectAll)="selectAll()"
        (unselectAll)="chosen.set([])"
        (actionClick)="saving.run(save)"
      />
    </app-people-screen>
  `,
})
export class GroupUserSelectionPage {
  private readonly auth = inject(AuthService);
  private readonly contents = inject(GroupContents);
  private readonly gss = inject(GssService);
  private readonly utility = inject(UtilityService);
  private readonly workflow = inject(WorkflowChoice);

  private readonly route = inject(ActivatedRoute).snapshot;
  protected readonly title = this.route.title;
  protected readonly kind: UserSelection =
    userSelections[this.route.data['selection'] as keyof typeof userSelections];
  protected readonly routeGroup = routeGroup(this.kind.memberCountChange ? 'members' : 'owners');
  protected readonly saving = pageAction(() => this.routeGroup.title());
  private readonly draft = savedDraft();
  /** Stored only in memory, because the users' photos may exceed the storage limit. */
  protected readonly chosen = this.draft.field('people', (): UserRow[] => [], { memoryOnly: true });
  private presentGuids = this.loadPresentGuids();
  protected readonly people: PeopleList = peopleList((...asked) =>
    this.kind.load(this.context(), ...asked),
  );

  ionViewWillEnter() {
    this.people.loadIfNotSearched();
  }

  protected selectAll() {
    const rows = this.people.rows();
    if (this.people.isWaiting() || !rows.length) return;
    const selectableRows = rows.filter((user) => !(this.kind.removesOwners && isPrimary(user)));
    this.chosen.update((chosen) => withUsers(chosen, selectableRows));
  }

  protected readonly save = async () => {
    const { checkBeforeWorkflowQuestion, checkAfterWorkflowQuestion, change, request } = this.kind;
    const chosen = this.chosen();
    const people = chosen.map(userReference);
    await this.checkOwnerLimit(checkBeforeWorkflowQuestion, chosen);
    const asAdmin = this.canContinue()
      ? await this.workflow.askAsAdmin(`${this.title}: ${this.routeGroup.title()}`)
      : undefined;
    if (asAdmin === undefined) return;
    // From here on, the user has confirmed the change. Continue even if the user leaves the page,
    // but not if the user has signed out.
    await this.checkOwnerLimit(checkAfterWorkflowQuestion, chosen);
    if (!this.auth.loggedIn()) return;

    const guids = people.map(({ objectGUID }) => objectGUID);
    const call = asAdmin ? change(this.context(), people) : request(this.context(), guids);
    await this.finishSave(await firstValueFrom(call), chosen, asAdmin);
  };

  /**
   * Checks the number of owners. Loads the owners for this check, because the page may have loaded
   * only some of them, or may list users who aren't owners.
   */
  private async checkOwnerLimit(
    limit: UserSelection['checkBeforeWorkflowQuestion' | 'checkAfterWorkflowQuestion'],
    chosen: UserRow[],
  ) {
    if (!limit) return;
    const call = this.gss.getGroupOwners(this.routeGroup.group().id, '', 1, 'displayName');
    const owners = await firstValueFrom(call);
    if (!owners.groupOwners) throw new Error('The response has no owners.');
    const error = limit(owners, chosen);
    if (error) throw new Refusal(error);
  }

  private async finishSave(reply: ActionReply, chosen: UserRow[], asAdmin: boolean) {
    throwIfRefused(reply);
    // Usually, a ticket in the response means that the server hasn't carried out the change yet.
    // For these requests, the response code 0 means that the change is done, even if there is a
    // ticket.
    const isDone = reply.responseCode === 0;
    this.draft.clear();
    if (isDone) {
      this.updateMemberCount(chosen);
      this.presentGuids = this.loadPresentGuids();
      this.gss.contentsChanged.next(this.routeGroup.group().id);
    }
    const text = isDone ? this.kind.done : this.kind.requested;
    await this.saving.showOutcome(this.workflow.outcomeText(text, !asAdmin && !isDone));
    if (this.canContinue()) this.routeGroup.goBack();
  }

  private updateMemberCount(chosen: UserRow[]) {
    const { memberCountChange } = this.kind;
    const { memberCount = -1 } = this.routeGroup.group();
    if (!memberCountChange || memberCount === -1) return;
    // This number is only an estimate, because some of the selected users may already have been
    // added or removed. The list of members corrects the number when it loads.
    const count = memberCount + memberCountChange * chosen.length;
    this.routeGroup.change({ memberCount: Math.max(0, count) });
  }

  private loadPresentGuids() {
    const list = this.kind.memberCountChange ? 'members' : 'owners';
    return this.contents.guids(list, this.routeGroup.group().id);
  }

  private canContinue() {
    return this.saving.isStillOnPage() && this.auth.loggedIn();
  }

  private context() {
    return {
      gss: this.gss,
      presentGuids: this.presentGuids,
      group: this.routeGroup.group(),
      routeGroup: this.routeGroup,
      listed: this.people.rows(),
    };
  }
}
