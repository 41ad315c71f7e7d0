import { Component, computed, inject, linkedSignal, signal } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonInput } from '@ionic/angular/ion-input';
import { IonTextarea } from '@ionic/angular/ion-textarea';
import { addIcons } from 'ionicons';
import { chevronDownOutline } from 'ionicons/icons';
import { DialogService } from '../../core/feedback/dialog.service';
import { UtilityService } from '../../core/feedback/utility.service';
import { toIsoString } from '../../core/formats/dates';
import { QuillonDatepickerComponent } from '../../shared/dates/quillon-datepicker.component';
import { PageActionsComponent } from '../../shared/forms/page-actions.component';
import { accountOf } from '../../shared/people/person-name';
import { addressAfterOptions } from '../flow-addresses';
import { FlowHeaderComponent } from '../flow-header.component';
import { LifecycleFlow } from '../lifecycle-flow';
import { isBefore, lastMoment, momentAfter, NO_SPAN, spanUntil, type Span } from './action-dates';
import { deleteReasons, optionsOf, problemOf, type Reason } from './action-options';
import { UserActionReasonModal } from './user-action-reason.modal';

/** How long a number stays as it was typed. At once, "60" would become an hour before it can become "600". */
const PAUSE = 1000;

/** The options of an action: why, when, until when, and the justification of a request. */
@Component({
  selector: 'app-user-action',
  imports: [
    FlowHeaderComponent,
    IonContent,
    IonFooter,
    IonIcon,
    IonInput,
    IonTextarea,
    PageActionsComponent,
    QuillonDatepickerComponent,
  ],
  templateUrl: './user-action.page.html',
})
export class UserActionPage {
  private readonly dialogs = inject(DialogService);
  private readonly utility = inject(UtilityService);
  protected readonly flow = new LifecycleFlow();
  private readonly subModule = this.flow.entry.subModule ?? '';

  protected readonly options = optionsOf(this.subModule);
  protected readonly isRequest = computed(() => !this.flow.target().isAdmin);
  protected readonly spanFields = [
    { unit: 'days', label: 'Days to move', placeholder: 'Days' },
    { unit: 'hours', label: 'Hours to move', placeholder: 'Hours' },
    { unit: 'minutes', label: 'Minutes to move', placeholder: 'Min' },
  ] as const;

  protected readonly selectedReason = signal<Reason | undefined>(undefined);
  protected readonly optionSelected = signal<'now' | 'schedule' | 'daysNumber'>('now');
  protected readonly mainDate = signal('');
  protected readonly secondDate = signal('');
  protected readonly justification = signal('');
  /** What the fields hold, and what they will read once the person pauses. */
  protected readonly typedSpan = signal<Record<keyof Span, number | string>>(NO_SPAN);
  private span = NO_SPAN;
  private pause?: ReturnType<typeof setTimeout>;

  private readonly now = signal(new Date());
  protected readonly minDateTime = computed(() => toIsoString(this.now()));
  protected readonly maxDateTime = computed(() => toIsoString(lastMoment(this.now())));

  private readonly chosen = computed(() => ({
    reasonId: this.selectedReason()?.id,
    mainSchDateTime: this.mainDate(),
    secSchDateTime: this.secondDate(),
    justification: this.justification(),
  }));
  /** It goes with the next change. */
  protected readonly errorMessage = linkedSignal({ source: this.chosen, computation: () => '' });

  constructor() {
    addIcons({ chevronDownOutline });
  }

  ionViewWillEnter() {
    const { reasonId, justification } = this.flow.target();
    this.selectedReason.set(deleteReasons.find(({ id }) => id === reasonId));
    this.justification.set(justification);
    this.chooseNow();
    this.secondDate.set('');
    this.errorMessage.set('');
  }

  protected readClock() {
    this.now.set(new Date());
  }

  protected async chooseReason() {
    const reason = await this.dialogs.ask<Reason>(
      'Reason for acting',
      () => Promise.resolve(UserActionReasonModal),
      { selectedReason: this.selectedReason() },
      { cssClass: 'fit' },
    );
    if (reason) this.selectedReason.set(reason);
  }

  protected chooseNow() {
    this.optionSelected.set('now');
    this.mainDate.set('');
    this.showSpan(NO_SPAN);
  }

  protected chooseLater(option: 'schedule' | 'daysNumber') {
    this.optionSelected.set(option);
    if (!this.mainDate()) this.setMainDate(toIsoString(new Date()));
  }

  protected pickMainDate(date: string) {
    this.setMainDate(date);
    if (isBefore(this.secondDate(), date)) this.secondDate.set(date);
  }

  private setMainDate(date: string) {
    this.mainDate.set(date);
    this.showSpan(spanUntil(date, new Date()));
  }

  protected typeSpan(unit: keyof Span, text: string) {
    this.optionSelected.set('daysNumber');
    this.typedSpan.update((typed) => ({ ...typed, [unit]: text }));
    const { days, hours, minutes } = this.typedSpan();
    const { date, span } = momentAfter(
      { days: +days, hours: +hours, minutes: +minutes },
      new Date(),
    );
    this.mainDate.set(date);
    this.span = span;
    clearTimeout(this.pause);
    // An emptied field is about to get another number.
    if (text) this.pause = setTimeout(() => this.showSpan(), PAUSE);
  }

  protected showSpan(span = this.span) {
    clearTimeout(this.pause);
    this.span = span;
    this.typedSpan.set(span);
  }

  protected chooseSecondDate() {
    if (this.secondDate()) return;
    const now = toIsoString(new Date());
    this.secondDate.set(isBefore(now, this.mainDate()) ? this.mainDate() : now);
  }

  protected async goToActionExecution() {
    const chosen = this.chosen();
    this.errorMessage.set(
      problemOf(this.subModule, { ...this.flow.target(), ...chosen }, new Date()),
    );
    if (this.errorMessage()) return;
    this.flow.keep(chosen);
    if (this.subModule === 'delete' && !(await this.flow.sending.run(() => this.warn()))) return;
    await this.flow.goOn(addressAfterOptions(this.flow.entry), chosen);
  }

  private async warn() {
    const answer = await this.utility.ask({
      type: 'warning',
      header: accountOf(this.flow.target()),
      message:
        'You are about to permenantly delete this user from the domain and associated systems. This operation can not be undone. Do you want to continue?',
      buttons: [{ text: 'Cancel', role: 'cancel' }, { text: 'Continue' }],
    });
    return answer === 'Continue';
  }
}
