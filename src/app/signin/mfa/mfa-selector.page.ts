import { Location } from '@angular/common';
import { HttpErrorResponse } from '@angular/common/http';
import { Component, inject, linkedSignal, signal } from '@angular/core';
import { ActivatedRoute, Router } from '@angular/router';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonSkeletonText } from '@ionic/angular/ion-skeleton-text';
import { addIcons } from 'ionicons';
import { shieldOutline } from 'ionicons/icons';
import { map, tap } from 'rxjs';
import type { MfaReply, MfaSessionResult } from '../../core/api/mfa-session';
import { isNotEnrolled } from '../../core/api/not-enrolled';
import { PmService } from '../../core/api/pm/pm.service';
import { isBackOrForward } from '../../core/events/history-steps';
import { onBackButton, whileOnScreen } from '../../core/events/on-screen';
import { UtilityService } from '../../core/feedback/utility.service';
import { pageResource } from '../../core/http/page-resource';
import { isObject } from '../../core/http/outcome';
import type { PickListItem } from '../../core/constants/pick-list-items';
import { ReturnCode } from '../../core/constants/return-codes';
import { PageActionsComponent } from '../../shared/forms/page-actions.component';
import { PmHeaderComponent } from '../../shared/headers/pm-header.component';
import { LoadFailedComponent } from '../../shared/list/load-failed.component';
import { PasswordStepsComponent } from '../../shared/passwords/password-steps.component';
import { AutomaticRepeats } from './automatic-repeats';
import { availableMethods } from './methods';
import { MfaMethodsComponent } from './mfa-methods.component';
import { MfaProgressComponent } from './mfa-progress.component';
import { MfaService } from './mfa.service';
import { createFlowLookup, type FlowTarget } from './flow-lookup';
import type { PageFlow } from './flow';
import { errorBodyOf, GENERIC_SERVER_TEXT } from './step-results';

const NOT_ENROLLED = 'It seems that you are not enrolled to Password Management.';

/** Thrown if the response contains no methods. The message is the server's reason, if any. */
class NoMethodsError extends Error {}

/**
 * Lets users select an authentication method before they open a page that requires identity
 * verification.
 */
@Component({
  selector: 'app-mfa-selector',
  imports: [
    IonContent,
    IonFooter,
    IonHeader,
    IonIcon,
    IonSkeletonText,
    LoadFailedComponent,
    MfaMethodsComponent,
    MfaProgressComponent,
    PageActionsComponent,
    PmHeaderComponent,
    PasswordStepsComponent,
  ],
  templateUrl: './mfa-selector.page.html',
  styles: `
    .option {
      border-color: var(--line);
    }
    .round {
      width: 20px;
      height: 20px;
      margin: var(--space-3);
      border-radius: 50%;
    }
  `,
})
export class MfaSelectorPage {
  private readonly location = inject(Location);
  private readonly mfa = inject(MfaService);
  private readonly pm = inject(PmService);
  private readonly repeats = inject(AutomaticRepeats);
  private readonly findFlow = createFlowLookup();
  private readonly route = inject(ActivatedRoute);
  private readonly router = inject(Router);
  private readonly utility = inject(UtilityService);

  protected readonly flowTarget = signal<FlowTarget | undefined>(undefined);
  /** Authentication methods that the user can select. */
  protected readonly mfaItems = pageResource({
    params: this.flowTarget,
    load: ({ flow }) =>
      flow.methods().pipe(
        tap({ error: (error: unknown) => this.showLoadError(flow, error) }),
        map((result) => this.parsePickList(flow, result)),
      ),
    failureText: (error) =>
      error instanceof NoMethodsError ? error.message : serverMessageOf(errorBodyOf(error)),
    hidesErrorDialog: true,
  });
  protected readonly selectedMfaItem = linkedSignal(() => this.mfaItems.value()?.at(0));

  constructor() {
    addIcons({ shieldOutline });
    onBackButton(() => this.backPage());
    whileOnScreen(() => this.route.queryParams.subscribe(() => this.open()));
  }

  private open() {
    const state = this.location.getState() as { isHandedBack?: boolean } | null;
    // The browser keeps this state, so ignore it if the user has come back later.
    if (!state?.isHandedBack || isBackOrForward(this.router)) this.forgetPreviousMethod();
    const target = this.findFlow(this.route.snapshot.params);
    if (typeof target === 'string') this.redirectTo(target);
    else this.flowTarget.set(target);
  }

  /**
   * Opens another page. Clears `flowTarget` first, so that this page doesn't load any methods or
   * show an empty list.
   */
  private redirectTo(address: string) {
    this.flowTarget.set(undefined);
    this.navigate(`/${address}`, true);
  }

  private forgetPreviousMethod() {
    this.repeats.reset();
    this.mfa.progress.set('');
  }

  protected tryAgain() {
    this.forgetPreviousMethod();
    this.mfaItems.reload();
  }

  /**
   * Returns the user's authentication methods from the server's response, which calls them "pick
   * list". If there is only one method, opens its page.
   */
  private parsePickList(flow: PageFlow, result: MfaSessionResult) {
    // A failed help-desk request returns its error message as a string instead of an object.
    if (!isObject(result)) throw new NoMethodsError();
    const reply = result.innerResponse;
    const elsewhere = flow.alternativeUrl?.(result);
    if (elsewhere) {
      this.redirectTo(elsewhere);
      return [];
    }
    const isAccepted = reply?.returnCode === ReturnCode.SUCCESS && reply.success !== false;
    if (isAccepted) flow.saveSession(reply);
    if (
      isAccepted ? !Object.keys(reply.authenticationPickList ?? {}).length : isNotEnrolled(reply)
    ) {
      void this.showEnrollmentAlert(flow);
      throw new NoMethodsError(flow.notEnrolledMessage?.() ?? NOT_ENROLLED);
    }
    if (!isAccepted) throw new NoMethodsError(serverMessageOf(reply) || (result.message ?? ''));

    const items = availableMethods(reply.authenticationPickList);
    this.pm.uniqueAuth = items.length === 1;
    if (this.pm.uniqueAuth) this.openSolver(items[0]);
    return items;
  }

  private showLoadError(flow: PageFlow, error: unknown) {
    const status = error instanceof HttpErrorResponse ? error.status : 0;
    const body = errorBodyOf(error);
    if (status === 404 && body.returnCode === ReturnCode.USER_NOT_FOUND) {
      return void this.showEnrollmentAlert(flow);
    }
    const serverText = (status === 403 && body.error) || (status === 400 && body.Message);
    const text = typeof serverText === 'string' && serverText ? serverText : flow.noSessionMessage;
    if (text && this.utility.internetConnected()) void this.displayAlertWithBackPage(text);
  }

  private async displayAlertWithBackPage(message: string) {
    if (await this.utility.ask({ type: 'error', message })) this.backPage();
  }

  private async showEnrollmentAlert(flow: PageFlow) {
    // Only the signed-in user can enroll on the enrollment page. The flows for other users return a
    // message to show instead.
    const text = flow.notEnrolledMessage?.();
    if (text) return this.displayAlertWithBackPage(text);
    const message = `${NOT_ENROLLED} You will be redirected.`;
    if (await this.utility.ask({ type: 'warning', message, buttons: [{ text: 'Ok' }] })) {
      this.navigate('/pm/enrollment');
    }
  }

  protected onContinue() {
    const method = this.selectedMfaItem();
    if (!method) return;
    this.forgetPreviousMethod();
    this.openSolver(method);
  }

  /**
   * Opens the page of a method. If there is only one method, its page opens automatically and
   * replaces this page in the browser history. Otherwise, going back would open the method again at
   * once.
   */
  private openSolver({ id }: PickListItem) {
    this.navigate(`${this.flowTarget()!.address}/mfa-solver/${id}`, this.pm.uniqueAuth);
  }

  protected onCancel() {
    this.navigate(`/${this.flowTarget()?.flow.homeUrl() ?? 'mainmenu'}`);
  }

  private backPage() {
    this.navigate(`/${this.flowTarget()?.flow.backUrl() ?? 'mainmenu'}`);
  }

  private navigate(address: string, replaceUrl = false) {
    // Store `uniqueAuth` in the browser history, because the next page also needs it after a
    // reload.
    const state = { uniqueAuth: this.pm.uniqueAuth };
    void this.router.navigateByUrl(address, { replaceUrl, state });
  }
}

/** Returns the server's reason for a refusal. Empty if the server gave none. */
function serverMessageOf(reply: MfaReply | undefined) {
  const resultMessage = reply?.resultMessage;
  return typeof resultMessage === 'string' && resultMessage !== GENERIC_SERVER_TEXT
    ? resultMessage
    : '';
}
