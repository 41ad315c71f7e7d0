/*
 * Lets the user select members from the users of the group's container. The shared selection step
 * loads the draft's members when the page opens and stores them when the user leaves, while the
 * list and the title bar work on the same `chosen` signal.
 */
import { Component, inject } from '@angular/core';
import type { UserRow } from '../../core/api/users/user-record';
import { withUsers } from '../../shared/people/choose/user-rows.component';
import { GroupTitleBarComponent } from '../group-title-bar.component';
import { PeopleScreenComponent } from '../people/people-screen.component';
import { selectionStep, usersInContainer } from './choosing-step';
import { GroupDraft } from './group-draft';
import { WizardStepsComponent } from './wizard-steps.component';

/** Third step of the wizard for a new group, in which the user selects members. */
@Component({
  selector: 'app-group-members',
  imports: [GroupTitleBarComponent, PeopleScreenComponent, WizardStepsComponent],
  template: `
    <app-people-screen
      searchPlaceholder="Search Members"
      canChoose
      [people]="people"
      [(chosen)]="chosen"
    >
      <app-group-title-bar
        titleBar
        action="Next"
        step="Members"
        [heading]="step.title()"
        [selectedCount]="chosen().length"
        (selectAll)="selectAll()"
        (unselectAll)="chosen.set([])"
        (actionClick)="storeMembers('Groups')"
      />
      <app-wizard-steps steps current="Members" (moved)="storeMembers($event)" />
    </app-people-screen>
  `,
})
export class GroupMembersPage {
  private readonly draft = inject(GroupDraft);

  /**
   * The members read here include the current owners. Deselecting an owner is recorded in the
   * draft, so that owner isn't added again.
   */
  protected readonly step = selectionStep<UserRow>(
    'Owners',
    () => this.draft.members(),
    (members) => this.draft.storeMembers(members),
  );
  protected readonly chosen = this.step.chosen;
  /**
   * Next and the wizard's tabs both use this function, so the selection is stored before the next
   * step reads it.
   */
  protected readonly storeMembers = this.step.goTo;
  protected readonly people = usersInContainer(this.step.properties);

  ionViewWillEnter() {
    this.people.loadIfNotSearched();
  }

  /**
   * Does nothing while the list is waiting. Otherwise, combines the current selection with the
   * list's rows.
   */
  protected selectAll() {
    if (!this.people.isWaiting())
      this.chosen.update((chosen) => withUsers(chosen, this.people.rows()));
  }
}
