/*
 * Edits one part of the wizard's shared draft and keeps no form state of its own. The displayed
 * values are computed from `draft`, and the handlers write a changed draft back through the
 * functions from `draft-changes`. Choosing an analyst type that needs a specific user or group
 * leads straight to a selector dialog, whose result is converted to a `Party` and stored for that
 * role.
 */
import { Component, computed, inject, model, type Type } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonInput } from '@ionic/angular/ion-input';
import { IonSelect } from '@ionic/angular/ion-select';
import { IonSelectOption } from '@ionic/angular/ion-select-option';
import type { SelectCustomEvent } from '@ionic/angular';
import { addIcons } from 'ionicons';
import { chevronDownOutline, chevronForward, closeOutline } from 'ionicons/icons';
import { preload } from '../../core/events/preload';
import { DialogService } from '../../core/feedback/dialog.service';
import { QuillonDatepickerComponent } from '../../shared/dates/quillon-datepicker.component';
import { AnalystType, analystTypeNames, type NewCampaign } from '../campaign';
import {
  effectiveAnalystType,
  isImport,
  type CampaignDraft,
  type AnalystRole,
} from './campaign-draft';
import { changeAnalyst, changeCampaign, changeParty, changeTemplate } from './draft-changes';
import { groupToParty, userToParty, type Party } from './party';
import { PartyComponent } from './party.component';

/**
 * The constructor preloads the dialogs with these same functions that later open them, so their
 * code stays out of this component's static imports.
 */
const loadUsers = () => import('./user-selector.modal').then((m) => m.UserSelectorModal);
const loadGroups = () => import('./group-selector.modal').then((m) => m.GroupSelectorModal);

/**
 * `as const` keeps each `field` a literal type, so that it can be passed as a `keyof NewCampaign`.
 */
const dates = [
  { field: 'startDate', name: 'startdate', label: 'Start Date' },
  { field: 'endDate', name: 'enddate', label: 'End Date' },
  { field: 'snapshotDate', name: 'snapshotdate', label: 'Snapshot Date' },
] as const;

/** Wizard step for the campaign's name, dates, auditor and reviewer. */
@Component({
  selector: 'app-create-campaign-name-date',
  imports: [
    IonButton,
    IonIcon,
    IonInput,
    IonSelect,
    IonSelectOption,
    PartyComponent,
    QuillonDatepickerComponent,
  ],
  templateUrl: './create-campaign-name-date.component.html',
  styles: `
    /* Wide enough for a date and its label on one line. */
    .pair {
      grid-template-columns: repeat(auto-fill, minmax(min(21rem, 100%), 1fr));
      align-items: start;
    }
    .role {
      display: grid;
      gap: var(--space-3);
    }
    .party {
      display: flex;
      gap: var(--space-2);
      align-items: center;

      app-party {
        flex: 1;
      }
    }
  `,
})
export class CreateCampaignNameDateComponent {
  private readonly dialogs = inject(DialogService);

  readonly draft = model.required<CampaignDraft>();

  protected readonly dates = dates;
  protected readonly template = computed(() => this.draft().campaignTemplate);
  protected readonly isEdit = computed(() => !!this.draft().stored);
  /**
   * Relies on the numeric order of `AnalystType`. For an import, `PRIVILEGE_OWNER` and the types
   * with lower values are left out; otherwise, each value above 0 is offered.
   */
  protected readonly analystTypes = computed(() =>
    Object.values(AnalystType)
      .filter((type) => type > (isImport(this.template()) ? AnalystType.PRIVILEGE_OWNER : 0))
      .map((type) => ({ value: type, text: analystTypeNames[type] })),
  );
  protected readonly roles = computed(() => {
    const roles = [this.roleSettings('auditor', 'Auditor')];
    if (this.template().useReviewers) roles.push(this.roleSettings('reviewer', 'Reviewer'));
    return roles;
  });

  constructor() {
    addIcons({ chevronDownOutline, chevronForward, closeOutline });
    preload(loadUsers, loadGroups);
  }

  /**
   * Reads signals, so `roles` is computed again when the draft changes. A party in `parties` takes
   * precedence over the stored ID and domain. `kind` is "Group" for every type except a specific
   * user, so it doesn't show that a group is needed; `isMissing` does. For example,
   * `SPECIFIC_GROUP` without an ID gives "Group" and true.
   */
  private roleSettings(role: AnalystRole, label: string) {
    const template = this.template();
    const type = effectiveAnalystType(this.draft(), role);
    const isUser = type === AnalystType.SPECIFIC_USER;
    const id = template[`${role}UserId`];
    // For the auditor and reviewer of an existing campaign, the server returns only ID and domain.
    const stored = id ? { name: id, details: [template[`${role}Domain`] ?? ''] } : undefined;
    return {
      role,
      label,
      type,
      kind: isUser ? 'User' : 'Group',
      party: this.draft().parties[role] ?? stored,
      isMissing: !id && (isUser || type === AnalystType.SPECIFIC_GROUP),
    };
  }

  protected edit(changes: Parameters<typeof changeTemplate>[0]) {
    this.draft.update(changeTemplate(changes));
  }

  /**
   * An empty or null date is ignored, so the draft keeps its previous one.
   */
  protected setDate(field: keyof NewCampaign, date?: string | null) {
    if (date) this.draft.update(changeCampaign({ [field]: date }));
  }

  protected async goStraightToModal({ detail, target }: SelectCustomEvent, role: AnalystRole) {
    const type = detail.value as AnalystType;
    // Must come before the dialog is opened, because `presentUserModal` reads the type from the
    // draft.
    this.draft.update(changeAnalyst(role, type));
    if (type !== AnalystType.SPECIFIC_GROUP && type !== AnalystType.SPECIFIC_USER) return;
    // Wait until the select's list has closed. Otherwise, the dialog would later return the focus
    // to that list, which no longer exists.
    await new Promise((closed) => target.addEventListener('ionDismiss', closed, { once: true }));
    await this.presentUserModal(role);
  }

  /**
   * Opens a dialog for selecting the auditor or reviewer. Nobody may have both roles, so the dialog
   * omits the user or group that already has the other one.
   */
  protected async presentUserModal(role: AnalystRole) {
    const other: AnalystRole = role === 'auditor' ? 'reviewer' : 'auditor';
    // Only parties of the same type can coincide. If the auditor is a specific user and the
    // reviewer a specific group, nothing is excluded.
    const [type, otherType] = [role, other].map((each) => effectiveAnalystType(this.draft(), each));
    const template = this.template();
    const otherParty = { id: template[`${other}UserId`], domain: template[`${other}Domain`] };
    // The GUID is known only for a party in `parties`. For a stored one, the list stays empty, so
    // the dialog also gets the ID and domain in `otherParty`.
    const guid = this.draft().parties[other]?.guid;
    const selectorInputs =
      type === otherType ? { guidsToExclude: guid ? [guid] : [], otherParty } : {};
    const party =
      type === AnalystType.SPECIFIC_USER
        ? await this.openSelector('Select a user', loadUsers, selectorInputs, userToParty)
        : await this.openSelector('Select a group', loadGroups, selectorInputs, groupToParty);
    // Without a result from the dialog, the previous party is kept.
    if (party) this.draft.update(changeParty(role, party));
  }

  /**
   * `Found` is inferred from `partyOf` and isn't checked against the dialog that `load` returns.
   * Callers must therefore pair each loader with the matching converter.
   */
  private async openSelector<Found>(
    name: string,
    load: () => Promise<Type<unknown>>,
    others: object,
    partyOf: (found: Found) => Party,
  ) {
    const found = await this.dialogs.ask<Found>(name, load, others);
    return found && partyOf(found);
  }

  /**
   * Also applies to a group, because `changeParty` gets only the role here.
   */
  protected unselectUser(role: AnalystRole) {
    this.draft.update(changeParty(role));
  }
}
