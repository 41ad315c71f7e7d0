import { Component, computed, inject, signal } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonInput } from '@ionic/angular/ion-input';
import { map, tap } from 'rxjs';
import type { MfaSessionResult } from '../../core/api/mfa-session';
import { HdService } from '../../core/api/users/hd.service';
import { onPageLeave } from '../../core/events/on-screen';
import { pageResource } from '../../core/http/page-resource';
import { requireSuccessfulResponse } from '../../core/http/outcome';
import { pageAction } from '../../core/http/page-action';
import { AppMessages } from '../../core/constants/app-messages';
import { ReturnCode } from '../../core/constants/return-codes';
import { PageActionsComponent } from '../../shared/forms/page-actions.component';
import { AssistedActionService } from '../../shared/help-desk/assisted-action.service';
import { LoadFailedComponent } from '../../shared/list/load-failed.component';
import { AssistedHeaderComponent } from '../assisted-header.component';
import { helpDeskPage } from '../assisted-page';
import { TargetService } from '../../shared/help-desk/target.service';

/**
 * Verifies the identity of a caller who has no authentication methods. The agent asks the caller
 * for data that the directory contains.
 */
@Component({
  selector: 'app-alternative-auth',
  imports: [
    AssistedHeaderComponent,
    IonContent,
    IonFooter,
    IonInput,
    LoadFailedComponent,
    PageActionsComponent,
  ],
  template: `
    <ion-content>
      <app-assisted-header [page]="page" />
      <form #form class="card form" (submit)="onContinue(); $event.preventDefault()">
        <div>
          <h2>This user is not enrolled.</h2>
          <p>You must verify the user's AD data field(s) before you can manage their account.</p>
        </div>
        <h3>Verify the User's Identity:</h3>
        <div class="pair" [attr.aria-busy]="session.isLoading()">
          @for (label of labels(); track $index) {
            <fieldset>
              @if (label) {
                <legend><span>Active Dir. Data:</span> {{ label }}:</legend>
              }
              <ion-input
                label="Active Dir. Value:"
                labelPlacement="stacked"
                autocomplete="off"
                [value]="answers[$index]() ?? ''"
                (ionInput)="answers[$index].set($event.detail.value ?? '')"
              />
            </fieldset>
          }
        </div>
        @if (session.failure(); as failure) {
          <app-load-failed class="below" [text]="failure" (retry)="session.reload()" />
        }
      </form>
    </ion-content>
    <ion-footer>
      <app-page-actions
        [form]="form"
        [disabled]="session.isLoading() || page.isBusy() || startingAction.isBusy()"
        [message]="page.error()"
        (cancelled)="page.backToMainMenu()"
      />
    </ion-footer>
  `,
  styles: `
    h3,
    legend {
      font-size: var(--text-m);
    }
    legend span {
      color: var(--ink-soft);
      font-weight: 400;
    }
  `,
})
export class AlternativeAuthPage {
  private readonly action = inject(AssistedActionService);
  private readonly hd = inject(HdService);
  private readonly targets = inject(TargetService);
  private readonly subModule = inject(ActivatedRoute).snapshot.paramMap.get('sub-module') ?? '';

  protected readonly page = helpDeskPage(this.subModule);
  protected readonly startingAction = pageAction();
  protected readonly session = pageResource({
    params: this.page.visibleTarget,
    load: ({ domain, userId, userGuid }) =>
      this.hd.getHDAuthSession(domain, userId, userGuid).pipe(
        map(requireSuccessfulResponse),
        tap((reply) => (this.hd.hdSessionId = reply.fullyAuthedWorkaroundToken ?? '')),
        this.page.delayFailure,
      ),
    hidesErrorDialog: true,
  });
  /**
   * Labels of the answer fields. The first field is displayed even if the server sends no label for
   * it.
   */
  protected readonly labels = computed(() => {
    const reply = this.session.value();
    const secondLabel = reply?.helpDeskADVerificationField2;
    return [reply?.helpDeskADVerificationField1, ...(secondLabel ? [secondLabel] : [])];
  });
  /**
   * The caller's answers for the one or two verification fields. Undefined until the agent enters
   * something, so that the request omits unused fields.
   */
  protected readonly answers = [1, 2].map(() => signal<string | undefined>(undefined));

  constructor() {
    onPageLeave(() => {
      this.page.cancel();
      this.startingAction.cancel();
      for (const answer of this.answers) answer.set(undefined);
    });
  }

  protected async onContinue() {
    if (this.startingAction.isBusy()) return;
    const reply = await this.page.send(
      ({ domain, userId, userGuid }) =>
        this.hd.postAlternativeStep({
          ...{ domain, userId, userGuid },
          HelpDeskADVerificationField1Answer: this.answers[0](),
          HelpDeskADVerificationField2Answer: this.answers[1](),
        }),
      verificationError,
    );
    const target = this.page.target();
    if (!reply || !target) return;
    this.targets.storeSession(target, reply.fullyAuthedWorkaroundToken);
    const refusal = await this.startingAction.run(() => this.action.start(this.subModule, target));
    this.page.error.set(refusal ?? '');
  }
}

function verificationError({ returnCode, innerResponse, message }: MfaSessionResult) {
  if (returnCode === ReturnCode.SUCCESS) return undefined;
  if (returnCode === ReturnCode.ACCESS_DENIED) return 'One of the answers are not correct.';
  return innerResponse?.resultMessage || message || AppMessages.SOMETHING_WENT_WRONG;
}
