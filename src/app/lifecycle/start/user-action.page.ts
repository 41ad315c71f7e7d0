import { Component, computed, ElementRef, inject, linkedSignal, signal } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonTextarea } from '@ionic/angular/ion-textarea';
import { addIcons } from 'ionicons';
import { chevronDownOutline } from 'ionicons/icons';
import { DialogService } from '../../core/feedback/dialog.service';
import { UtilityService } from '../../core/feedback/utility.service';
import { toIsoString, toMediumMoment } from '../../core/formats/dates';
import { QuillonDatepickerComponent } from '../../shared/dates/quillon-datepicker.component';
import {
  NumberFieldComponent,
  focusInvalidNumberField,
} from '../../shared/forms/number-field.component';
import { PageActionsComponent } from '../../shared/forms/page-actions.component';
import { accountOf } from '../../shared/people/person-name';
import { urlAfterOptions } from '../flow-addresses';
import { FlowHeaderComponent } from '../flow-header.component';
import { LifecycleFlow } from '../lifecycle-flow';
import {
  isBefore,
  latestScheduleDate,
  dateAfterTimeSpan,
  ZERO_TIME_SPAN,
  timeSpanUntil,
  type TimeSpan,
} from './action-dates';
import { deleteReasons, actionOptions, actionError, type Reason } from './action-options';
import { UserActionReasonModal } from './user-action-reason.modal';

/**
 * Milliseconds between the last keystroke and the conversion of the numbers. Without this delay,
 * "60" minutes would become 1 hour before the user can type "600".
 */
const PAUSE = 1000;

/**
 * Used if an option needs a date but the user hasn't selected one. The validation then shows an
 * error, because this date is in the past.
 */
const UNSET_DATE = toIsoString(new Date(0));

/** Page for the options of an action: the reason, the dates, and the justification of a request. */
@Component({
  selector: 'app-user-action',
  imports: [
    FlowHeaderComponent,
    IonContent,
    IonFooter,
    IonIcon,
    IonTextarea,
    NumberFieldComponent,
    PageActionsComponent,
    QuillonDatepickerComponent,
  ],
  templateUrl: './user-action.page.html',
})
export class UserActionPage {
  private readonly dialogs = inject(DialogService);
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly utility = inject(UtilityService);
  protected readonly flow = new LifecycleFlow();
  private readonly subModule = this.flow.menuEntry.subModule ?? '';

  protected readonly options = actionOptions(this.subModule);
  protected readonly isRequest = computed(() => !this.flow.target().isAdmin);
  protected readonly timeSpanFields = [
    { unit: 'days', label: 'Days to move', placeholder: 'Days' },
    { unit: 'hours', label: 'Hours to move', placeholder: 'Hours' },
    { unit: 'minutes', label: 'Minutes to move', placeholder: 'Min' },
  ] as const;

  protected readonly reasonId = this.flow.draft.field('reason', () => this.flow.target().reasonId);
  protected readonly selectedReason = computed(() =>
    deleteReasons.find(({ id }) => id === this.reasonId()),
  );
  /**
   * When to carry out the action: immediately ("now"), at a date ("schedule"), or after a number of
   * days, hours and minutes ("daysNumber").
   */
  protected readonly optionSelected = this.flow.draft.field<'now' | 'schedule' | 'daysNumber'>(
    'when',
    () => 'now',
  );
  /**
   * Date for the options "schedule" and "daysNumber". It stays the same while "now" is selected.
   */
  protected readonly laterDate = this.flow.draft.field('date', () => '');
  protected readonly hasSecondDate = this.flow.draft.field('hasSecondDate', () => false);
  protected readonly secondDate = this.flow.draft.field('secondDate', () => '');
  /**
   * Second date as the user selected it. `secondDate` may be later: an account can't be deleted
   * before it is disabled, so an earlier deletion date is moved to the date of disabling.
   */
  private readonly selectedSecondDate = this.flow.draft.field('ownSecondDate', () => '');
  protected readonly justification = this.flow.draft.field(
    'justification',
    () => this.flow.target().justification,
  );
  /** Days, hours and minutes until the action is carried out, as the user typed them. */
  protected readonly enteredTimeSpan = this.flow.draft.field<
    Record<keyof TimeSpan, number | string>
  >('span', () => ZERO_TIME_SPAN);
  private pause?: ReturnType<typeof setTimeout>;

  private readonly now = signal(new Date());
  protected readonly minDateTime = computed(() => toIsoString(this.now()));
  protected readonly maxDateTime = computed(() => toIsoString(latestScheduleDate(this.now())));

  /**
   * Whether the action has a first date (`laterDate`). A second date is only possible for some
   * actions, such as deletions.
   */
  private readonly hasFirstDate = computed(
    () => this.isRequest() && this.optionSelected() !== 'now',
  );
  private readonly selectedOptions = computed(() => ({
    reasonId: this.reasonId(),
    mainSchDateTime: this.hasFirstDate() ? this.laterDate() || UNSET_DATE : '',
    secSchDateTime: this.hasSecondDate() ? this.secondDate() || UNSET_DATE : '',
    justification: this.isRequest() ? this.justification() : '',
  }));
  /** Cleared when the user changes an option. */
  protected readonly errorMessage = linkedSignal({
    source: this.selectedOptions,
    computation: () => '',
  });

  constructor() {
    addIcons({ chevronDownOutline });
  }

  ionViewWillEnter() {
    this.updateNow();
    this.errorMessage.set('');
  }

  protected updateNow() {
    this.now.set(new Date());
  }

  protected async chooseReason() {
    const reason = await this.dialogs.ask<Reason>(
      'Reason for acting',
      () => Promise.resolve(UserActionReasonModal),
      { selectedReason: this.selectedReason() },
      { cssClass: 'fit' },
    );
    if (reason) this.reasonId.set(reason.id);
  }

  protected pickMainDate(date: string) {
    this.laterDate.set(date);
    clearTimeout(this.pause);
    this.enteredTimeSpan.set(timeSpanUntil(date, new Date()));
    this.chooseWhen('schedule');
  }

  protected chooseWhen(option: 'now' | 'schedule') {
    this.optionSelected.set(option);
    // An account can't be deleted before it is disabled. If the selected deletion date is too
    // early, use the date of disabling. For other actions, an error message asks the user to
    // correct the dates.
    if (this.subModule !== 'delete') return;
    const [selectedDate, date] = [this.selectedSecondDate(), this.laterDate()];
    this.secondDate.set(
      option === 'schedule' && isBefore(selectedDate, date) ? date : selectedDate,
    );
  }

  protected pickSecondDate(date: string) {
    this.hasSecondDate.set(true);
    this.secondDate.set(date);
    this.selectedSecondDate.set(date);
  }

  protected enterTimeSpan(unit: keyof TimeSpan, text: string) {
    this.enteredTimeSpan.update((typed) => ({ ...typed, [unit]: text }));
    this.laterDate.set(this.dateFromTimeSpan().date);
    clearTimeout(this.pause);
    // Don't convert the numbers if the field is empty, because the user is about to type another
    // number.
    if (text) this.pause = setTimeout(() => this.normalizeTimeSpan(), PAUSE);
  }

  /** Converts the numbers in the fields, so that 90 minutes become 1 hour and 30 minutes. */
  protected normalizeTimeSpan() {
    clearTimeout(this.pause);
    const { span } = this.dateFromTimeSpan();
    const typed = this.enteredTimeSpan();
    if (this.timeSpanFields.some(({ unit }) => typed[unit] !== span[unit]))
      this.enteredTimeSpan.set(span);
  }

  private dateFromTimeSpan() {
    const { days, hours, minutes } = this.enteredTimeSpan();
    return dateAfterTimeSpan({ days: +days, hours: +hours, minutes: +minutes }, new Date());
  }

  /** Validates the options, and opens the next page. */
  protected async openNextPage() {
    if (this.optionSelected() === 'daysNumber' && focusInvalidNumberField(this.element)) return;
    // Convert the numbers before the next page opens. A later conversion would count as new input,
    // and the user would have to complete this step again.
    this.normalizeTimeSpan();
    const chosen = this.selectedOptions();
    const action = { ...this.flow.target(), ...chosen };
    this.errorMessage.set(actionError(this.subModule, action, new Date()));
    if (this.errorMessage()) return;
    this.flow.saveTarget(chosen);
    if (
      this.subModule === 'delete' &&
      !(await this.flow.sending.run(() => this.confirmDeletion(chosen)))
    ) {
      return;
    }
    await this.flow.goToNextStep(urlAfterOptions(this.flow.menuEntry), chosen);
  }

  private async confirmDeletion({
    mainSchDateTime,
    secSchDateTime,
  }: ReturnType<typeof this.selectedOptions>) {
    const dateText = (date: string) => (date ? `on ${toMediumMoment(date)}` : 'now');
    const answer = await this.utility.ask({
      type: 'warning',
      header: accountOf(this.flow.target()),
      message: `Disable ${dateText(mainSchDateTime)}, delete ${dateText(secSchDateTime)}.\n\nYou are about to permenantly delete this user from the domain and associated systems. This operation can not be undone. Do you want to continue?`,
      buttons: [{ text: 'Cancel', role: 'cancel' }, { text: 'Continue' }],
    });
    return answer === 'Continue';
  }
}
