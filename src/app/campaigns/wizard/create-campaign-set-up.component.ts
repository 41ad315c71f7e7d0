import { Component, computed, DestroyRef, inject, model, signal } from '@angular/core';
import { IonCheckbox } from '@ionic/angular/ion-checkbox';
import { IonItem } from '@ionic/angular/ion-item';
import { IonSelect } from '@ionic/angular/ion-select';
import { IonSelectOption } from '@ionic/angular/ion-select-option';
import { IonToggle } from '@ionic/angular/ion-toggle';
import { addIcons } from 'ionicons';
import { chevronDownOutline } from 'ionicons/icons';
import { map, tap } from 'rxjs';
import { showError } from '../../core/feedback/show-error';
import { UtilityService } from '../../core/feedback/utility.service';
import { pageResource } from '../../core/http/page-resource';
import { FileFieldComponent } from '../../shared/files/file-field.component';
import { PickListComponent } from '../../shared/forms/pick-list.component';
import { LoadFailedComponent } from '../../shared/list/load-failed.component';
import type { AssignmentImport } from '../assignment-import';
import { CampaignPseudoType } from '../campaign';
import { CampaignService } from '../campaign.service';
import { uniqueImportNames } from '../distinct-names';
import { readImportFile } from '../import/import-file';
import { failWithServerMessage } from '../fail-with-server-message';
import { isImport, type CampaignDraft } from './campaign-draft';
import {
  decisionFlags,
  isReviewerDecision,
  withFlag,
  type DecisionFlag,
  type DecisionTypeEntry,
} from './decision-types';
import { changeAllowReviewer, changeCampaign, changeTemplate, changeType } from './draft-changes';

const switches = [
  {
    field: 'evidenceAllowed',
    text: 'Evidence Allowed',
    change: (evidenceAllowed: boolean) => changeTemplate({ evidenceAllowed }),
  },
  {
    field: 'multiSelectAllowed',
    text: 'Multi Select Allowed',
    change: (multiSelectAllowed: boolean) => changeTemplate({ multiSelectAllowed }),
  },
  { field: 'useReviewers', text: 'Use Reviewers', change: changeAllowReviewer },
  {
    field: 'autoRevokeUndecided',
    text: 'Auto revoke undecided items on Campaign',
    change: (autoRevokeUndecided: boolean) => changeTemplate({ autoRevokeUndecided }),
  },
  {
    field: 'showPrivilegesAssigned',
    text: 'Show privileges Assigned by Roles for Acknowledge',
    change: (showPrivilegesAssigned: boolean) => changeTemplate({ showPrivilegesAssigned }),
  },
  {
    field: 'allowEmptyValuesInRequiredAGProperties',
    text: 'Allow empty values on assignments import',
    change: (allow: boolean) => changeTemplate({ allowEmptyValuesInRequiredAGProperties: allow }),
  },
] as const;

/** First wizard step, with the campaign's type, settings and decision types. */
@Component({
  selector: 'app-create-campaign-set-up',
  imports: [
    FileFieldComponent,
    IonCheckbox,
    IonItem,
    IonSelect,
    IonSelectOption,
    IonToggle,
    LoadFailedComponent,
    PickListComponent,
  ],
  templateUrl: './create-campaign-set-up.component.html',
})
export class CreateCampaignSetUpComponent {
  private readonly campaignService = inject(CampaignService);
  private readonly utility = inject(UtilityService);

  readonly draft = model.required<CampaignDraft>();

  protected readonly switches = switches;
  protected readonly template = computed(() => this.draft().campaignTemplate);
  private readonly isEdit = computed(() => !!this.draft().stored);
  /**
   * Whether the user must select an import mapping and a file. They can't be changed later, so they
   * are only displayed for a new campaign.
   */
  protected readonly needsImport = computed(() => isImport(this.template()) && !this.isEdit());

  /** Preconfigured imports, for the campaign type "Pre-configured Apps". */
  private readonly staticAssignmentImports = pageResource({
    params: () => !this.isEdit() || undefined,
    load: () => this.campaignService.getAssignmentImports(true, false),
    hidesErrorDialog: true,
  });
  private readonly isCustom = computed(
    () => this.needsImport() && this.template().campaignType === CampaignPseudoType.CUSTOM_IMPORT,
  );
  /** Imports that users have created, for the campaign type "Custom Import". */
  protected readonly assignmentImports = pageResource({
    params: () => this.isCustom() || undefined,
    load: () =>
      this.campaignService.getAssignmentImports().pipe(
        // List the newest import first. If two have the same name, the newer one is probably a
        // correction.
        map((imports) => imports.toSorted((one, other) => other.id - one.id)),
        failWithServerMessage('message', 'title'),
        tap((imports) => this.selectTransferredImport(imports)),
      ),
  });
  protected readonly mappings = computed(() => {
    const imports = this.isCustom() ? this.assignmentImports : this.staticAssignmentImports;
    const all = imports.value() ?? [];
    const nameOf = uniqueImportNames(all);
    return all.map((each) => ({ value: each.id, text: nameOf(each) }));
  });

  /**
   * Campaign types that the user can select. An import can be added only while a campaign is being
   * created. "Custom Import" is therefore omitted for existing campaigns without an import.
   */
  protected readonly campaignTypes = computed(() => {
    const { stored } = this.draft();
    const hasImport = !stored || isImport(stored);
    return [
      { value: CampaignPseudoType.LCM, text: 'Identity Store (LCM)' },
      ...(this.staticAssignmentImports.value()?.length
        ? [{ value: CampaignPseudoType.STATIC_IMPORT, text: 'Pre-configured Apps' }]
        : []),
      ...(hasImport ? [{ value: CampaignPseudoType.CUSTOM_IMPORT, text: 'Custom Import' }] : []),
    ];
  });

  /**
   * Value for the file field, which displays only the name of the file. The file is empty, because
   * an import from the previous page has no `File` object.
   */
  protected readonly files = computed(() => {
    const name = this.draft().selectedFileName;
    return name ? [new File([], name)] : [];
  });
  private chosenFile?: File;
  readonly isReading = signal(false);

  /**
   * Columns in the table of decision types. The columns for bulk decisions and evidence are omitted
   * if the campaign doesn't allow them.
   */
  protected readonly flags = computed(() => {
    const { evidenceAllowed, multiSelectAllowed } = this.template();
    return decisionFlags.filter(
      ({ flag }) =>
        (flag !== 'isMultiSelect' || multiSelectAllowed) &&
        (flag !== 'isEvidenceRequired' || evidenceAllowed),
    );
  });
  protected readonly decisionTypes = computed(() =>
    this.draft().decisionTypes.filter(
      (entry) => this.template().useReviewers || !isReviewerDecision(entry),
    ),
  );

  constructor() {
    addIcons({ chevronDownOutline });
    inject(DestroyRef).onDestroy(() => (this.chosenFile = undefined));
  }

  protected checkCampaignType(type: CampaignPseudoType) {
    this.draft.update(changeType(type));
  }

  /**
   * Selects the import that the wizard was opened with. If the server doesn't list this import,
   * nothing is selected.
   */
  private selectTransferredImport(imports: readonly AssignmentImport[]) {
    const { assignmentImportId } = this.draft().campaign;
    if (!assignmentImportId) return;
    const found = imports.find(({ id }) => id === assignmentImportId);
    this.selectMapping(found?.id, found && uniqueImportNames(imports)(found));
  }

  protected onAssignmentTemplateChange(id?: number) {
    this.selectMapping(id, this.mappings().find(({ value }) => value === id)?.text);
  }

  private selectMapping(assignmentImportId?: number, assignmentImportName = '') {
    this.draft.update((draft) => ({
      ...changeCampaign({ assignmentImportId })(draft),
      assignmentImportName,
    }));
  }

  /**
   * Reads the selected file. If the user selects another file before the first one has been read,
   * the first one is ignored.
   */
  protected async uploadFile(file?: File) {
    this.chosenFile = file;
    this.setFile(file?.name ?? '');
    this.isReading.set(!!file);
    if (!file) return;
    const content = await readImportFile(file).catch((error: unknown) => error);
    if (this.chosenFile !== file) return;
    this.isReading.set(false);
    if (typeof content === 'string') return this.setFile(file.name, content);
    this.setFile('');
    showError(this.utility, content);
  }

  private setFile(selectedFileName: string, file?: string) {
    this.draft.update((draft) => ({ ...changeCampaign({ file })(draft), selectedFileName }));
  }

  protected toggleFlag(entry: DecisionTypeEntry, flag: DecisionFlag, isOn: boolean) {
    this.draft.update((draft) => ({
      ...draft,
      decisionTypes: draft.decisionTypes.map((each) =>
        each.id === entry.id ? withFlag(each, flag, isOn) : each,
      ),
    }));
  }
}
