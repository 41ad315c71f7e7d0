import { booleanAttribute, Component, computed, input, output } from '@angular/core';
import type { Assignment } from '../../../core/api/governance/assignment';
import { decisionIcon, decisionLabel } from '../../../core/constants/assignment-decisions';
import { certifConvertToDateToGo, daysLeftColor } from '../../dates/deadline';
import { nameAndAccount, nameOf } from '../../people/person-name';
import { holderOf, requesterOf, type MappedProperties } from './assignment-people';
import { assignmentTitle } from '../deciding/decision-subject';
import { canDecide } from '../deciding/offered-decisions';
import { peopleOfRow, RequestRow, rowParts, type RowContent } from './request-row';

/** Row for an assignment of the access-governance server. */
@Component({
  selector: 'app-assignment-list-item',
  host: { class: 'marked' },
  imports: rowParts,
  templateUrl: './request-row.html',
  styleUrl: './request-row.scss',
})
export class AssignmentListItemComponent extends RequestRow<Assignment> {
  readonly assignment = input<Assignment>();
  /** The base class `RequestRow` reads the assignment from this field. */
  override readonly request = this.assignment;
  /**
   * Set this in lists of a single campaign. The row then shows less, because the title and the
   * properties in `differences` are enough to distinguish the assignments.
   */
  readonly showsEntitlement = input(false, { transform: booleanAttribute });
  /** Properties that distinguish this assignment from similar ones. */
  readonly differences = input<MappedProperties>([]);
  /**
   * Emits when the user taps the title in the "Details" layout. Doesn't emit if the users' cards
   * come first.
   */
  readonly onAssignItemSelect = output();

  protected readonly facts = computed((): RowContent => {
    const assignment = this.request()!;
    const { campaign, connectorAttributes, flags, lastDecisionType } = assignment;
    const isBrief = this.showsEntitlement();
    const isOfCampaign = isBrief && !this.selectMode();
    const isPeopleFirst = this.isPeopleFirst();
    const decision = decisionLabel(lastDecisionType);
    const targetUser = holderOf(assignment);
    const submittingUser = requesterOf(assignment);
    const [first, second] = peopleOfRow(
      { submittingUser, targetUser },
      this.selectedView(),
      isPeopleFirst || isBrief,
      // Omit the card if there is no name to display. An imported account may not belong to any
      // user in the directory.
      (person) => !!nameOf(person),
    );
    const who = [
      { by: 'By', name: submittingUser && nameOf(submittingUser) },
      {
        by: 'For',
        name: isOfCampaign ? targetUser?.displayName : targetUser && nameAndAccount(targetUser),
      },
    ].flatMap(({ by, name }) => (name ? `${by}: ${name}` : []));
    return {
      title: assignmentTitle(assignment),
      isRead: !!flags?.read,
      isFlagged: !!flags?.flagged,
      icon: decisionIcon(decision),
      decision,
      subject: { label: 'Campaign:', text: campaign.campaignTemplate.name },
      properties:
        isBrief || this.viewMode() === 'Details'
          ? this.differences()
          : connectorAttributes?.filter(({ attributeValue }) => attributeValue),
      peopleLines: isOfCampaign ? who.reverse() : who,
      image: 'review-campaigns.svg',
      age: {
        text: certifConvertToDateToGo(campaign.endDate),
        color: daysLeftColor(campaign.endDate),
      },
      isViewOnly: !isBrief && !assignment.userCanMakeDecision,
      needsNoDecision: !canDecide(assignment),
      opensFromPageHeader: true,
      peopleAbove: isPeopleFirst ? first : [],
      peopleBelow: isPeopleFirst ? second : [...first, ...second],
    };
  });

  protected override openTitle(assignment: Assignment) {
    if (this.viewMode() === 'Details' && !this.isPeopleFirst()) this.onAssignItemSelect.emit();
    super.openTitle(assignment);
  }
}
