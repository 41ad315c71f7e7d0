import { HttpErrorResponse } from '@angular/common/http';
import { Component, inject, signal } from '@angular/core';
import { ActivatedRoute, Router } from '@angular/router';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonItem } from '@ionic/angular/ion-item';
import { IonLabel } from '@ionic/angular/ion-label';
import { IonList } from '@ionic/angular/ion-list';
import { IonSkeletonText } from '@ionic/angular/ion-skeleton-text';
import { addIcons } from 'ionicons';
import { shieldOutline } from 'ionicons/icons';
import { Subscription } from 'rxjs';
import type { MfaReply, MfaSessionResult } from '../../core/api/mfa-session';
import { PmService } from '../../core/api/pm/pm.service';
import { onBack, whileOnScreen } from '../../core/events/on-screen';
import { UtilityService } from '../../core/feedback/utility.service';
import { isReply } from '../../core/http/outcome';
import { AppMessages } from '../../core/vocabulary/app-messages';
import type { PickListItem } from '../../core/vocabulary/pick-list-items';
import { ReturnCode } from '../../core/vocabulary/return-codes';
import { PmHeaderComponent } from '../../shared/headers/pm-header.component';
import { LoadFailedComponent } from '../../shared/list/load-failed.component';
import { PasswordStepsComponent } from '../../shared/passwords/password-steps.component';
import { methodsOf } from './methods';
import { MfaMethodsComponent } from './mfa-methods.component';
import { pageRoads, type Goal } from './page-roads';

/** Where people choose how they prove who they are, before a page that asks for it. */
@Component({
  selector: 'app-mfa-selector',
  imports: [
    IonButton,
    IonContent,
    IonHeader,
    IonIcon,
    IonItem,
    IonLabel,
    IonList,
    IonSkeletonText,
    LoadFailedComponent,
    MfaMethodsComponent,
    PmHeaderComponent,
    PasswordStepsComponent,
  ],
  templateUrl: './mfa-selector.page.html',
  styles: `
    .buttons {
      display: flex;
      gap: var(--space-2);
      justify-content: flex-end;
      padding: var(--space-4);
    }
    .round {
      width: 24px;
      height: 24px;
      border-radius: 50%;
    }
    @container (min-width: 680px) {
      .buttons {
        padding-inline: 0;
      }
    }
  `,
})
export class MfaSelectorPage {
  private readonly pm = inject(PmService);
  private readonly roadOf = pageRoads();
  private readonly route = inject(ActivatedRoute);
  private readonly router = inject(Router);
  private readonly utility = inject(UtilityService);

  protected readonly goal = signal<Goal | undefined>(undefined);
  protected readonly state = signal<'loading' | 'ready' | 'failed'>('loading');
  protected readonly failure = signal('');
  protected readonly mfaItems = signal<PickListItem[]>([]);
  protected readonly selectedMfaItem = signal<PickListItem | undefined>(undefined);

  private loading = Subscription.EMPTY;

  constructor() {
    addIcons({ shieldOutline });
    onBack(() => this.backPage());
    whileOnScreen(() => {
      const opening = this.route.queryParams.subscribe(() => this.open());
      opening.add(() => this.loading.unsubscribe());
      return opening;
    });
  }

  private open() {
    const found = this.roadOf(this.route.snapshot.params);
    const elsewhere = found ? found.road.begin(found.entry) : 'mainmenu';
    if (!found || elsewhere) return this.go(`/${elsewhere}`, true);
    this.goal.set(found);
    return this.load();
  }

  protected load() {
    this.state.set('loading');
    this.mfaItems.set([]);
    this.selectedMfaItem.set(undefined);
    this.loading.unsubscribe();
    this.loading = this.goal()!
      .road.methods()
      .subscribe({
        next: (result) => this.parsePickList(result),
        error: (error: unknown) => this.fail(error),
      });
  }

  private parsePickList(result: MfaSessionResult) {
    // A failed help-desk call arrives as its text.
    const reply = isReply(result) ? result.innerResponse : undefined;
    const { road } = this.goal()!;
    const elsewhere = isReply(result) && road.elsewhere?.(result);
    if (elsewhere) return this.go(`/${elsewhere}`, true);
    if (this.isNotEnrolled(reply)) return this.showEnrollmentAlert();
    this.failure.set((isReply(result) && result.message) || AppMessages.SOMETHING_WENT_WRONG);
    if (!reply || reply.returnCode !== ReturnCode.SUCCESS || reply.success === false) {
      return this.state.set('failed');
    }
    road.keep(reply);
    if (!Object.keys(reply.authenticationPickList ?? {}).length) return this.showEnrollmentAlert();

    const items = methodsOf(reply.authenticationPickList);
    this.pm.uniqueAuth = items.length === 1;
    this.selectedMfaItem.set(items[0]);
    if (items.length === 1) return this.onContinue();
    this.mfaItems.set(items);
    this.state.set('ready');
  }

  private isNotEnrolled(reply: MfaReply | undefined) {
    const codes: unknown[] = [ReturnCode.USER_NOT_ENROLLED, ReturnCode.USER_NOT_FOUND];
    return codes.includes(reply?.returnCode);
  }

  private fail(error: unknown) {
    this.failure.set(AppMessages.SOMETHING_WENT_WRONG);
    this.state.set('failed');
    const status = error instanceof HttpErrorResponse ? error.status : 0;
    const body: unknown = error instanceof HttpErrorResponse ? error.error : undefined;
    const reply = (isReply(body) ? body : {}) as MfaReply & { error?: string; Message?: string };
    if (status === 404 && reply.returnCode === ReturnCode.USER_NOT_FOUND) {
      return this.showEnrollmentAlert();
    }
    const text =
      (status === 403 && reply.error) ||
      (status === 400 && reply.Message) ||
      this.goal()!.road.notOpened;
    if (text && this.utility.internetConnected()) this.displayAlertWithBackPage(text);
  }

  private displayAlertWithBackPage(message: string) {
    const buttons = [{ text: 'OK', handler: () => this.backPage() }];
    void this.utility.displayGenericAlert({ type: 'error', message, buttons });
  }

  private showEnrollmentAlert() {
    void this.utility.displayGenericAlert({
      type: 'warning',
      message: 'It seems that you are not enrolled to Password Management. You will be redirected.',
      buttons: [{ text: 'Ok', handler: () => this.go('/pm/enrollment') }],
    });
  }

  /** A single method opens by itself, and stepping back must not open it again. */
  protected onContinue() {
    const method = this.selectedMfaItem();
    if (method) this.go(`${this.goal()!.address}/mfa-solver/${method.id}`, this.pm.uniqueAuth);
  }

  protected onCancel() {
    this.go(`/${this.goal()?.road.home() ?? 'mainmenu'}`);
  }

  private backPage() {
    this.go(`/${this.goal()?.road.back() ?? 'mainmenu'}`);
  }

  private go(address: string, replaceUrl = false) {
    // The next page needs to know also after a reload.
    const state = { uniqueAuth: this.pm.uniqueAuth };
    void this.router.navigateByUrl(address, { replaceUrl, state });
  }
}
