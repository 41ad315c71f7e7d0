import { Component, computed, inject, signal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonIcon } from '@ionic/angular/ion-icon';
import { addIcons } from 'ionicons';
import { checkmark, close } from 'ionicons/icons';
import { map, tap } from 'rxjs';
import type { UserActionRequest } from '../../core/api/users/account-actions';
import { LcmService } from '../../core/api/users/lcm.service';
import type { AccountRecord, ConnectorsReply } from '../../core/api/users/user-record';
import { onLeave } from '../../core/events/on-screen';
import { tellFailure } from '../../core/feedback/tell-failure';
import { UtilityService } from '../../core/feedback/utility.service';
import { loaded } from '../../core/http/loaded';
import { failureText, neededReply, outcomeOf, Refusal } from '../../core/http/outcome';
import { AuthService } from '../../core/session/auth.service';
import { PageActionsComponent } from '../../shared/forms/page-actions.component';
import { LoadFailedComponent } from '../../shared/list/load-failed.component';
import { selection, type Selection } from '../../shared/list/selection';
import { addressOf } from '../flow-addresses';
import { FlowHeaderComponent } from '../flow-header.component';
import { LifecycleFlow } from '../lifecycle-flow';

const successes = {
  enable: { header: 'Done.', done: 'Back in action!' },
  disable: { header: 'Success.', done: 'So long for now!' },
  delete: { header: 'Congrats.', done: 'Hasta la vista baby!' },
};
type Action = keyof typeof successes;

/** The systems that an action is for. Enabling, disabling and deleting end here. */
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
  private readonly utility = inject(UtilityService);
  protected readonly flow = new LifecycleFlow();
  protected readonly baseUrl = this.auth.baseUrl;

  protected readonly systems = loaded({
    params: this.flow.person,
    load: (person) =>
      this.lcm.getConnectors(person).pipe(
        map(systemsOf),
        tap((rows) => this.choice.set(rows)),
      ),
    isQuiet: true,
  });
  protected readonly connectors = computed((): AccountRecord[] => this.systems.value() ?? []);
  protected readonly choice: Selection<AccountRecord> = selection(
    () => this.connectors(),
    ({ connectorId }) => connectorId,
  );
  protected readonly isSystemStatus = signal(false);
  protected readonly errorMessage = signal('');
  private isLeft = false;

  constructor() {
    addIcons({ checkmark, close });
    onLeave(() => (this.isLeft = true));
  }

  ionViewWillEnter() {
    this.isLeft = false;
    this.errorMessage.set('');
  }

  protected async goToActionExecution() {
    const rows = this.choice.chosen();
    if (!rows.length) return;
    const { entry } = this.flow;
    if (entry.subModule === 'account-expiration') {
      await this.flow.goOn(addressOf(entry), { connectors: rows.map((row) => row.connectorId) });
      return;
    }
    const isEnding = entry.subModule === 'disable' || entry.subModule === 'delete';
    const connectors = rows.map((row) => row.connectorName);
    await this.act(isEnding ? (entry.subModule as Action) : 'enable', {
      ...this.flow.target(),
      connectors,
    });
  }

  private async act(action: Action, target: UserActionRequest) {
    this.errorMessage.set('');
    const call = `${action}Account${target.isAdmin ? 'Without' : 'With'}Request` as const;
    const outcome = await this.flow.sending.run(
      () => this.lcm[call](target).pipe(map((reply) => outcomeOf(reply))),
      (error) => this.fail(error),
    );
    if (!outcome) return;
    if (outcome.kind === 'refused') return this.fail(new Refusal(outcome.text));

    const { header, done } = successes[action];
    const message = target.isAdmin
      ? done
      : `The ${action} user request was successfully submitted.`;
    // However it is closed: the page must not stay and offer the same again.
    await this.flow.sending.run(() => this.utility.ask({ type: 'success', header, message }));
    if (this.auth.loggedIn()) await this.flow.goToMainMenu();
  }

  /** Somebody who went back while it was on its way would take the account for ended. */
  private fail(error: unknown) {
    if (this.isLeft) tellFailure(this.utility, error);
    else this.errorMessage.set(failureText(error));
  }
}

function systemsOf({ response }: ConnectorsReply) {
  return neededReply(response?.systemConnectors).filter(({ connectorId }) => connectorId);
}
