import { Component, computed, inject, linkedSignal, signal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonIcon } from '@ionic/angular/ion-icon';
import { addIcons } from 'ionicons';
import { checkmark, close } from 'ionicons/icons';
import { map } from 'rxjs';
import type { UserActionRequest } from '../../core/api/users/account-actions';
import { LcmService } from '../../core/api/users/lcm.service';
import type { AccountRecord } from '../../core/api/users/user-record';
import { pageResource } from '../../core/http/page-resource';
import { throwIfRefused } from '../../core/http/outcome';
import { AuthService } from '../../core/session/auth.service';
import { PageActionsComponent } from '../../shared/forms/page-actions.component';
import { LoadFailedComponent } from '../../shared/list/load-failed.component';
import { selection } from '../../shared/list/selection';
import { lifecycleUrl } from '../flow-addresses';
import { FlowHeaderComponent } from '../flow-header.component';
import { LifecycleFlow } from '../lifecycle-flow';
import { actionSummary } from './action-summary';

const successMessages = {
  enable: { header: 'Done.', done: 'Back in action!' },
  disable: { header: 'Success.', done: 'So long for now!' },
  delete: { header: 'Congrats.', done: 'Hasta la vista baby!' },
};
type Action = keyof typeof successMessages;

/** Returns the action that this page carries out, or undefined if another page follows. */
function actionOf(subModule: string | undefined): Action | undefined {
  if (subModule === 'account-expiration') return undefined;
  return subModule === 'disable' || subModule === 'delete' ? subModule : 'enable';
}

const idOf = ({ connectorId }: AccountRecord) => connectorId;
const UNNAMED_SYSTEM_MESSAGE = 'One of the selected systems has no name. Deselect it to continue.';

/**
 * Page for selecting the systems that an action applies to. It is the last page when enabling,
 * disabling or deleting accounts.
 */
@Component({
  selector: 'app-user-selection-for',
  imports: [
    FlowHeaderComponent,
    IonButton,
    IonContent,
    IonFooter,
    IonIcon,
    LoadFailedComponent,
    PageActionsComponent,
  ],
  templateUrl: './user-selection-for.page.html',
  styleUrl: './user-selection-for.page.scss',
})
export class UserSelectionForPage {
  private readonly auth = inject(AuthService);
  private readonly lcm = inject(LcmService);
  protected readonly flow = new LifecycleFlow();
  protected readonly baseUrl = this.auth.baseUrl;

  protected readonly systems = pageResource({
    params: this.flow.person,
    load: (person) =>
      this.lcm
        .getConnectors(person)
        .pipe(map(({ response }) => response!.systemConnectors.filter(idOf))),
    hidesErrorDialog: true,
  });
  protected readonly connectors = computed((): AccountRecord[] => this.systems.value() ?? []);
  /** All systems are selected by default. */
  protected readonly selectedSystems = selection(
    this.connectors,
    idOf,
    this.flow.draft.field('systems', () => this.connectors().map(idOf)),
  );
  private readonly action = actionOf(this.flow.menuEntry.subModule);
  protected readonly summary = computed(() =>
    this.action && this.selectedSystems.count()
      ? actionSummary(this.action, this.flow.target(), this.selectedSystems.count())
      : '',
  );
  protected readonly isSystemStatus = signal(false);
  protected readonly errorMessage = linkedSignal({
    source: this.selectedSystems.count,
    computation: () => '',
  });

  constructor() {
    addIcons({ checkmark, close });
  }

  ionViewWillEnter() {
    this.errorMessage.set('');
  }

  protected async goToActionExecution() {
    const rows = this.selectedSystems.selected();
    if (!rows.length) return this.errorMessage.set('Select a system.');
    if (!this.action) {
      await this.flow.goToNextStep(lifecycleUrl(this.flow.menuEntry), {
        connectors: rows.map((row) => row.connectorId),
      });
      return;
    }
    const connectors = rows.map((row) => row.connectorName);
    // The server identifies systems by their names, and would silently skip systems without one.
    if (!connectors.every(Boolean)) return this.errorMessage.set(UNNAMED_SYSTEM_MESSAGE);
    await this.changeAccounts(this.action, { ...this.flow.target(), connectors });
  }

  private sendChange(action: Action, target: UserActionRequest) {
    const { lcm } = this;
    const calls = target.isAdmin
      ? {
          enable: () => lcm.enableAccountWithoutRequest(target),
          disable: () => lcm.disableAccountWithoutRequest(target),
          delete: () => lcm.deleteAccountWithoutRequest(target),
        }
      : {
          enable: () => lcm.enableAccountWithRequest(target),
          disable: () => lcm.disableAccountWithRequest(target),
          delete: () => lcm.deleteAccountWithRequest(target),
        };
    return calls[action]();
  }

  private async changeAccounts(action: Action, target: UserActionRequest) {
    this.errorMessage.set('');
    // `send` accepts responses without a code. For these requests, such a response doesn't confirm
    // the change, so reject it before `send` receives it.
    const isAccepted = await this.flow.send(
      () => this.sendChange(action, target).pipe(map((reply) => throwIfRefused(reply))),
      undefined,
      { showFailure: (text) => this.errorMessage.set(text) },
    );
    if (!isAccepted) return;
    const { header, done } = successMessages[action];
    await this.flow.finish(
      target.isAdmin ? done : `The ${action} user request was successfully submitted.`,
      { header },
    );
  }
}
