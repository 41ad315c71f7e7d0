/*
 * Collects what was chosen on the earlier pages, displays it in sections, and exports or submits
 * it. On entry, the choices are copied from the draft and local storage into one signal, which the
 * sections, the export and the requests all read. Submitting saves the target, asks for
 * confirmation, and then takes the rehire or transfer path. Both paths meet in submit(), which
 * finishes the flow after a successful send. Leaving the page cancels an open confirmation and
 * empties the signal.
 */
import { Component, computed, inject, signal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { addIcons } from 'ionicons';
import { chevronForwardOutline, chevronUpOutline } from 'ionicons/icons';
import type { Observable } from 'rxjs';
import { onPageLeave } from '../../core/events/on-screen';
import { ExportService } from '../../core/export/export.service';
import { DialogService } from '../../core/feedback/dialog.service';
import { UtilityService } from '../../core/feedback/utility.service';
import { pageAction } from '../../core/http/page-action';
import { StorageService } from '../../core/storage/storage.service';
import { StorageKeys } from '../../core/constants/storage-keys';
import { PageActionsComponent } from '../../shared/forms/page-actions.component';
import { LcHeaderComponent } from '../../shared/headers/lc-header.component';
import { accountOf } from '../../shared/people/person-name';
import { lifecycleUrl } from '../flow-addresses';
import { LifecycleFlow } from '../lifecycle-flow';
import { rehirePasswordDraft } from '../rehire/password-choice';
import { RehireService, type RehireOuChoice } from '../rehire/rehire.service';
import { storedRole, type TransferRole } from '../transfer/transfer-role';
import { TransferUserService } from '../transfer/transfer-user.service';
import { PrivilegesByTargetRoleModal } from './privileges-by-target-role.modal';
import type { SummaryExportRecord } from './summary-document';
import { summarySections, type EarlierSelections } from './summary-sections';

const SUBMIT_REHIRE_REQUEST = 'Submit request to rehire?';
const SUBMIT_TRANSFER_USER_REQUEST = 'Submit request to transfer user?';
const FAILURE = 'Something went wrong.';

/**
 * Last page of a rehire or transfer. Shows all selected options, and lets the user export and
 * submit them.
 */
@Component({
  selector: 'app-summary-action',
  imports: [
    IonButton,
    IonContent,
    IonFooter,
    IonIcon,
    IonToolbar,
    LcHeaderComponent,
    PageActionsComponent,
  ],
  templateUrl: './summary-action.page.html',
  styles: `
    .block > ion-button {
      justify-self: start;
    }
    dd {
      white-space: pre-line;
    }
  `,
})
export class SummaryActionPage {
  private readonly dialogs = inject(DialogService);
  private readonly exports = inject(ExportService);
  private readonly rehireService = inject(RehireService);
  private readonly storage = inject(StorageService);
  private readonly transfers = inject(TransferUserService);
  private readonly utility = inject(UtilityService);
  private readonly confirming = pageAction();
  protected readonly flow = new LifecycleFlow();

  /**
   * Reads the flow's draft, so flow has to be initialized first.
   */
  private readonly password = rehirePasswordDraft(this.flow.draft);
  private readonly isRehire = this.flow.menuEntry.subModule === 'rehire';
  protected readonly heading = {
    ...this.flow.menuEntry,
    title: `${this.isRehire ? 'Rehire' : 'Transfer'} User Final Result`,
    icon: this.isRehire ? 'rehire-user.svg' : 'transfer-user.svg',
  };
  /**
   * Options from the previous pages. The page reads them once, when it opens, so that the request
   * contains exactly what is displayed.
   */
  private readonly earlierSelections = signal<EarlierSelections>({});
  protected readonly sections = computed(() =>
    summarySections(this.flow.target(), this.isRehire, this.earlierSelections()),
  );
  /**
   * Index of the open section. The first one is open at the start, and undefined means that all
   * are closed.
   */
  protected readonly openSection = this.flow.resetForEachPerson<number | undefined>(() => 0);

  constructor() {
    addIcons({ chevronForwardOutline, chevronUpOutline });
    // The selections are dropped here and read again by ionViewWillEnter(), so a page that is kept
    // alive doesn't show old choices when it is entered again.
    onPageLeave(() => {
      this.confirming.cancel();
      this.earlierSelections.set({});
    });
  }

  ionViewWillEnter() {
    // Sub-modules other than rehire and transfer leave the selections empty, so
    // goToActionExecution() later sends them to the redirect page.
    if (this.isRehire) {
      this.earlierSelections.set({
        password: this.password.value(),
        ou: this.storage.localGet<RehireOuChoice>(StorageKeys.REHIRE_SELECTED_OU),
      });
    } else if (this.flow.menuEntry.subModule === 'transfer') {
      this.earlierSelections.set({ role: storedRole(this.storage) });
    }
  }

  /**
   * At most one section is open. If section 2 is open, pressing it closes it, while pressing
   * section 1 opens that one instead.
   */
  protected openTab(index: number) {
    this.openSection.update((open) => (open === index ? undefined : index));
  }

  /**
   * The keys of the last argument match the inputs of the modal, of which roleId is required.
   */
  protected presentRolePrivilegesModal({ id: roleId, displayName: roleName }: TransferRole) {
    const load = () => Promise.resolve(PrivilegesByTargetRoleModal);
    return this.dialogs.open(roleName, load, { roleId, roleName });
  }

  protected async openExportSheet() {
    // Built before the user chooses a mode, so the export has the values from the moment the
    // button was pressed.
    const records = this.loadExportData();
    const mode = await this.exports.chooseExportMode();
    // Without a mode, nothing is exported.
    if (mode) await (this.isRehire ? this.rehireService : this.transfers).exportData(mode, records);
  }

  /**
   * Returns a single record. The fields that don't apply are empty strings: a transfer has no OU,
   * and a rehire has no role. Empty dates stay empty here, and the document turns them into words.
   */
  private loadExportData(): SummaryExportRecord[] {
    const target = this.flow.target();
    const { ou, role } = this.earlierSelections();
    return [
      {
        targetDomain: target.domain,
        targetId: target.userId,
        mainDate: target.mainSchDateTime,
        secDate: target.secSchDateTime,
        ou: ou?.ouCanonical ?? '',
        justification: target.justification,
        role: role?.displayName ?? '',
      },
    ];
  }

  /** Asks for a confirmation, and then sends the action. */
  protected async goToActionExecution() {
    // Comes before the question, so the target is saved even if the user then cancels.
    this.flow.saveTarget();
    const answer = await this.confirming.run(() =>
      this.utility.ask({
        type: 'warning',
        header: accountOf(this.flow.target()),
        message: this.isRehire ? SUBMIT_REHIRE_REQUEST : SUBMIT_TRANSFER_USER_REQUEST,
        buttons: [{ text: 'Cancel', role: 'cancel' }, { text: 'OK' }],
      }),
    );
    // The answer is compared with the text of the button, so both must change together. Any other
    // result sends nothing.
    if (answer !== 'OK') return;

    const { menuEntry } = this.flow;
    // Without a role, the flow continues to the redirect page and no transfer is requested.
    const { role } = this.earlierSelections();
    if (this.isRehire) await this.submitRehireRequest();
    else if (role) await this.submitTransferUserRequest(role);
    else await this.flow.goToNextStep(lifecycleUrl(menuEntry, menuEntry.redirectUrl));
  }

  private async submitRehireRequest() {
    const { domain, userId, isAdmin, justification } = this.flow.target();
    const { password: passwordAction, ou: ouAction } = this.earlierSelections();
    const body = { isAdmin, justification, ...this.dates(), passwordAction, ouAction };
    // Passed as a function, so the request is not created until the flow calls it.
    const call = () => this.rehireService.submitRehireRequest(domain, userId, body);
    await this.submit(call, StorageKeys.REHIRE_SELECTED_OU);
  }

  /**
   * The role comes from local storage, where its type isn't checked, so an ID stored as "12" is
   * sent as the number 12.
   */
  private async submitTransferUserRequest(role: TransferRole) {
    const { domain, userId, isAdmin, justification } = this.flow.target();
    const body = { roleId: Number(role.id), justification, ...this.dates(), isAdmin };
    const call = () => this.transfers.submitTransferUserRequest(domain, userId, body);
    await this.submit(call, StorageKeys.TRANFER_USER_SELECTED_ROLE);
  }

  /**
   * The flow gets the removal of the stored choice as a callback. If sending doesn't succeed,
   * finish() is skipped and the user stays on the summary.
   */
  private async submit(call: () => Observable<unknown>, storageKey: string) {
    const clearStoredRecord = () => this.storage.localRemove(storageKey);
    if (await this.flow.send(call, FAILURE, { clearStoredRecord }))
      await this.flow.finish('Success', { opensMenuImmediately: true });
  }

  /**
   * Converts the local dates of the target to UTC. For example, 10:00 in a UTC+2 time zone becomes
   * 08:00Z. An empty date becomes null, meaning now for the start and never for the end. A text
   * that isn't a valid date makes toISOString() throw an error.
   */
  private dates() {
    const { mainSchDateTime, secSchDateTime } = this.flow.target();
    const toUtc = (date: string) => (date ? new Date(date).toISOString() : null);
    return { enableDate: toUtc(mainSchDateTime), endDate: toUtc(secSchDateTime) };
  }
}
