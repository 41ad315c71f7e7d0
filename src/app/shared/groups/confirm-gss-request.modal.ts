import { Component, computed, inject, input } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonInput } from '@ionic/angular/ion-input';
import { IonItem } from '@ionic/angular/ion-item';
import { IonLabel } from '@ionic/angular/ion-label';
import { IonList } from '@ionic/angular/ion-list';
import { IonModalToken } from '@ionic/angular/ion-modal-token';
import { IonTextarea } from '@ionic/angular/ion-textarea';
import { addIcons } from 'ionicons';
import { hourglassOutline } from 'ionicons/icons';
import { GroupEventType, titleOf, type ManagedGroup } from '../../core/api/groups/group-record';
import type { GroupRequestData } from '../../core/api/groups/gss-changes';
import { GssService } from '../../core/api/groups/gss.service';
import { UtilityService } from '../../core/feedback/utility.service';
import { isNeverDate, minDate, toIsoString, toMediumDate } from '../../core/formats/dates';
import { pageResource } from '../../core/http/page-resource';
import { pageAction } from '../../core/http/page-action';
import { savedDraft } from '../../core/storage/draft-store';
import { QuillonDatepickerComponent } from '../dates/quillon-datepicker.component';
import { DialogFrameComponent } from '../forms/dialog-frame.component';
import { WorkflowChoice } from '../requests/deciding/workflow-choice';
import {
  groupChangesKey,
  changeTitles,
  daysAhead,
  isValidExpiration,
  groupNames,
} from './confirm-change';

/** ID of the connector whose rules for expiration dates apply to the groups of all connectors. */
const MAIN_SYSTEM_ID = 1;

/**
 * Dialog for the justification, the new name or the expiration date of a group change. The dialog
 * returns the input to its opener, which sends the change.
 */
@Component({
  selector: 'app-confirm-gss-request-modal',
  imports: [
    DialogFrameComponent,
    IonContent,
    IonIcon,
    IonInput,
    IonItem,
    IonLabel,
    IonList,
    IonTextarea,
    QuillonDatepickerComponent,
  ],
  templateUrl: './confirm-gss-request.modal.html',
  styles: `
    .when {
      display: flex;
      gap: var(--space-1);
      align-items: center;

      ion-icon {
        font-size: 1rem;
      }
    }
    ion-label {
      overflow-wrap: anywhere;
    }
  `,
})
export class ConfirmGssRequestModal {
  protected readonly dialog = inject(IonModalToken);
  private readonly gss = inject(GssService);
  private readonly utility = inject(UtilityService);
  private readonly workflow = inject(WorkflowChoice);

  readonly type = input.required<GroupEventType>();
  readonly requestData = input<GroupRequestData>({
    justification: '',
    asAdmin: false,
    name: '',
    expirationDate: '',
    ownerGuids: [],
    memberGuids: [],
  });
  readonly selectedGroups = input<ManagedGroup[]>([]);
  /**
   * Whether administrators have already been asked if the change is sent as a request. If not, this
   * dialog asks.
   */
  readonly isAnswered = input(false);

  /** Stores the input, so that the next dialog restores it if the server refuses the change. */
  private readonly draft = savedDraft(() => groupChangesKey(this.selectedGroups()));
  /**
   * Edited fields, stored separately for each `kind` of change, because each kind has other fields.
   */
  private readonly edits = this.draft.field(
    'fields',
    (): Record<string, Partial<GroupRequestData>> => ({}),
  );
  private readonly kind = computed(() => `${this.type()} ${this.requestData().asAdmin}`);
  protected readonly data = computed(() => ({
    ...this.requestData(),
    ...this.edits()[this.kind()],
  }));
  protected readonly heading = computed(() => changeTitles[this.type()] ?? '');
  protected readonly isRename = computed(() => this.type() === GroupEventType.RENAME_GROUP);
  protected readonly isExpiration = computed(
    () => this.type() === GroupEventType.CHANGE_GROUP_EXPIRATION,
  );
  protected readonly confirming = pageAction();

  private readonly lifeSpan = pageResource({
    params: () => (this.isExpiration() ? MAIN_SYSTEM_ID : undefined),
    load: (connectorId) => this.gss.GetGroupLifeSpanDetails(connectorId),
    hidesErrorDialog: true,
  });
  protected readonly titleOf = titleOf;
  protected readonly min = toIsoString(new Date());
  protected readonly max = computed(() => {
    const days = this.lifeSpan.value()?.grMaxDaysExpiration;
    return typeof days === 'number' ? toIsoString(daysAhead(days)) : undefined;
  });
  protected readonly allowsNever = computed(
    () => this.lifeSpan.value()?.grAllowGroupWithNoExpireDate === true,
  );

  constructor() {
    addIcons({ hourglassOutline });
  }

  protected edit(field: 'justification' | 'name' | 'expirationDate', text?: string | null) {
    const kind = this.kind();
    this.edits.update((edits) => ({ ...edits, [kind]: { ...edits[kind], [field]: text ?? '' } }));
  }

  protected cancel() {
    this.draft.clear();
    return this.dialog.dismiss();
  }

  protected expirationOf({ expirationDateTime: text }: ManagedGroup) {
    return isNeverDate(text) ? 'Never' : toMediumDate(text);
  }

  protected confirm() {
    return this.confirming.run(async () => {
      const sent = () => ({ ...this.data(), name: this.data().name?.trim() });
      if (this.isRename() && sent().name === this.selectedGroups()[0]?.name) {
        return this.utility.displayErrorAlert(
          'The group already has this name. Enter a different one.',
        );
      }
      if (this.isExpiration()) {
        const { expirationDate } = this.data();
        if (!isValidExpiration(expirationDate, this.allowsNever(), new Date())) {
          return this.utility.displayErrorAlert(
            'The expiration date must be set for a future date.',
          );
        }
        // Some records store "never" as a date in 1970. The server would treat that date as a real
        // expiration date, so send `minDate()` instead.
        if (isNeverDate(expirationDate)) this.edit('expirationDate', minDate());
      }
      if (this.isAnswered()) return this.dialog.dismiss(sent());
      const asAdmin = await this.workflow.askAsAdmin(groupNames(this.selectedGroups()));
      return asAdmin !== undefined && this.dialog.dismiss({ ...sent(), asAdmin });
    });
  }
}
