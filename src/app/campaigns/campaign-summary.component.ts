/*
 * Prepares the settings of a campaign for display in the template. The parent passes the dates and
 * the campaign template as separate inputs, and the computed signals derive labeled facts, dates
 * and decision flags from them, so the display follows when an input changes. `isPlanned` switches
 * the decision flags between a complete list with on and off states and a short list of what is
 * enabled. The component changes no settings itself.
 */
import { NgTemplateOutlet } from '@angular/common';
import { booleanAttribute, Component, computed, input } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { addIcons } from 'ionicons';
import { checkmarkCircle, ellipseOutline } from 'ionicons/icons';
import { plainText } from '../core/formats/plain-text';
import { decisionNames } from '../core/constants/assignment-decisions';
import { QuillonDatepickerComponent } from '../shared/dates/quillon-datepicker.component';
import { FactsComponent, type Fact } from '../shared/requests/sections/facts.component';
import {
  AnalystType,
  analystTypeNames,
  CampaignType,
  type Campaign,
  type CampaignTemplate,
} from './campaign';

/**
 * `as const` keeps each `field` as a literal type, so that it can be used as a key of the campaign
 * template without a cast. A misspelled field is then a compile error where it's used.
 */
const options = [
  { field: 'evidenceAllowed', text: 'Evidence Allowed' },
  { field: 'multiSelectAllowed', text: 'Multi Select Allowed' },
  { field: 'useReviewers', text: 'Use Reviewers' },
  { field: 'autoRevokeUndecided', text: 'Auto revoke undecided items' },
  {
    field: 'showPrivilegesAssigned',
    text: 'Show Privileges Assigned by Roles for Acknowledge',
  },
] as const;

/**
 * `text` is the label when all flags are listed, and `plannedText` is the label when only enabled
 * ones are. Each `field` is a key of a decision's configuration.
 */
const decisionFlags = [
  { field: 'isAvailable', text: 'Is Available:', plannedText: 'Available Actions' },
  { field: 'areCommentsRequired', text: 'Require Comments:', plannedText: 'Require Comments' },
  { field: 'isMultiSelect', text: 'Multi Select:', plannedText: 'Multi Select' },
  { field: 'isEvidenceRequired', text: 'Require Evidence:', plannedText: 'Require Evidence' },
] as const;

/**
 * Displays all settings of a campaign. Content between the component's tags is displayed above
 * them.
 */
@Component({
  selector: 'app-campaign-summary',
  imports: [FactsComponent, IonIcon, NgTemplateOutlet, QuillonDatepickerComponent],
  templateUrl: './campaign-summary.component.html',
  styles: `
    .dates,
    .decisions {
      display: grid;
      gap: var(--space-3);
    }
    h3 {
      font-size: var(--text-m);
    }
    ul {
      display: grid;
      grid-template-columns: repeat(auto-fill, minmax(min(11rem, 100%), 1fr));
      margin: 0;
      padding: 0;
      list-style: none;
    }
    li {
      display: flex;
      gap: var(--space-2);
      align-items: center;
    }
    li span {
      min-width: 8.5rem;
    }
    ion-icon {
      flex: none;
      color: var(--ink-soft);
      font-size: 1.25rem;
      vertical-align: -0.25rem;
    }
    .on {
      color: var(--primary);
    }
  `,
})
export class CampaignSummaryComponent {
  /**
   * Requires only the dates, so a caller doesn't need a complete `Campaign`, which would include
   * an ID and an owner.
   */
  readonly campaign = input.required<Pick<Campaign, 'startDate' | 'endDate' | 'snapshotDate'>>();
  readonly campaignTemplate = input.required<CampaignTemplate>();
  /**
   * Whether the summary is part of the wizard, before the settings are saved. Each decision type
   * then lists only its enabled options.
   */
  readonly isPlanned = input(false, { transform: booleanAttribute });

  /**
   * Templates can access only members of the component, so constants of the module have to be
   * assigned to fields.
   */
  protected readonly LIFECYCLE = CampaignType.LCM;
  protected readonly options = options;

  protected readonly nameFacts = computed((): Fact[] => [
    ['Campaign Name', this.campaignTemplate().name],
    ['Campaign Description', plainText(this.campaignTemplate().description)],
  ]);
  /**
   * Puts the facts of both roles into one flat list, with the auditor first. `useReviewers` isn't
   * considered here, so the reviewer is included even if it's off.
   */
  protected readonly deciders = computed((): Fact[] => {
    const template = this.campaignTemplate();
    return [
      ...deciderFacts(
        'Auditor',
        template.auditorAnalystType,
        template.auditorDomain,
        template.auditorUserId,
      ),
      ...deciderFacts(
        'Reviewer',
        template.reviewerAnalystType,
        template.reviewerDomain,
        template.reviewerUserId,
      ),
    ];
  });
  protected readonly dates = computed(() => [
    { label: 'Start', value: this.campaign().startDate },
    { label: 'End', value: this.campaign().endDate },
    { label: 'Snapshot', value: this.campaign().snapshotDate },
  ]);
  /**
   * Without a configuration, the list is empty. If a decision type has only `isAvailable` and
   * `isMultiSelect` enabled, a planned campaign gets the two flags "Available Actions" and "Multi
   * Select". Otherwise, it gets all four flags, and `isOn` is set for two of them.
   */
  protected readonly decisions = computed(() =>
    (this.campaignTemplate().decisionsConfig ?? []).map((config) => ({
      name: decisionNames(config.decisionType)?.longName,
      flags: decisionFlags
        .filter(({ field }) => !this.isPlanned() || config[field])
        .map((flag) => ({
          text: this.isPlanned() ? flag.plannedText : flag.text,
          isOn: config[flag.field],
        })),
    })),
  );

  constructor() {
    // Ionicons finds an icon by its name only after it has been registered, so this has to happen
    // before the template is rendered.
    addIcons({ checkmarkCircle, ellipseOutline });
  }
}

type Text = string | null | undefined;

/**
 * Returns the type of the auditor or reviewer. If it's a specific group or user, the domain and ID
 * are included.
 */
function deciderFacts(role: string, type: AnalystType, domain: Text, id: Text): Fact[] {
  // Only the two specific types have an entry, so `kind` is undefined for the others. `as number`
  // widens the key, so that TypeScript accepts any `AnalystType` as the index.
  const kind = {
    [AnalystType.SPECIFIC_GROUP as number]: 'Group',
    [AnalystType.SPECIFIC_USER]: 'User',
  }[type];
  // For the role "Auditor" and the type `SPECIFIC_USER`, the result has three facts: "Auditor"
  // with the value "Specific User", then "User Domain" and "User ID". For `NONE`, it's just
  // "Auditor" with "None".
  const partyFacts: Fact[] = kind
    ? [
        [`${kind} Domain`, domain],
        [`${kind} ID`, id],
      ]
    : [];
  // The type serves as the index of `analystTypeNames`, so the order of those names must match the
  // values of `AnalystType`.
  return [[role, analystTypeNames[type]], ...partyFacts];
}
