/*
 * Lets the user decide when the accounts of the flow's target expire: at once, after a span, on a
 * date or never. The number fields and the calendar both store their result through
 * `setExpiration` as one date text in the flow's draft, and the displayed days and hours are
 * calculated back from that text unless typed numbers take precedence. Continuing checks the
 * choice, builds the request body from the flow's target and finishes the flow only if the request
 * was accepted.
 */
import { Component, computed, ElementRef, inject, signal } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { catchError } from 'rxjs';
import { UtilityService } from '../../core/feedback/utility.service';
import { toIsoString } from '../../core/formats/dates';
import { refuseBadRequest } from '../../core/http/outcome';
import { AppMessages } from '../../core/constants/app-messages';
import { QuillonDatepickerComponent } from '../../shared/dates/quillon-datepicker.component';
import {
  NumberFieldComponent,
  focusInvalidNumberField,
} from '../../shared/forms/number-field.component';
import { PageActionsComponent } from '../../shared/forms/page-actions.component';
import { FlowHeaderComponent } from '../flow-header.component';
import { LifecycleFlow } from '../lifecycle-flow';
import { AccountExpirationService } from './account-expiration.service';
import {
  dateAfter,
  monthAfter,
  parseDaysAndHours,
  daysAndHoursUntil,
  truncateToMinute,
  type DaysAndHours,
} from './expiration-date';

const ExpirationOption = {
  now: 'Expire now',
  days: 'Days/hours to expire',
  date: 'Date and time of expiration',
  never: 'Never expire',
} as const;
/**
 * Union of the texts, not of the keys: the draft holds 'Never expire', not `never`. Changing a
 * text therefore also changes the value that is stored and compared.
 */
type ExpirationOption = (typeof ExpirationOption)[keyof typeof ExpirationOption];

/** Returns the first date that the calendar offers. */
const earliestDate = () => toIsoString(monthAfter(new Date()));

/**
 * Page for setting when a user's accounts on the selected systems expire. The number fields and the
 * calendar show the same date.
 */
@Component({
  selector: 'app-account-expiration',
  imports: [
    FlowHeaderComponent,
    IonContent,
    IonFooter,
    NumberFieldComponent,
    PageActionsComponent,
    QuillonDatepickerComponent,
  ],
  templateUrl: './account-expiration.page.html',
  styles: `
    .options {
      grid-template-columns: minmax(0, 1fr);
    }
    .span {
      flex: 1;
      min-width: 0;

      > p {
        padding-top: var(--space-3);
      }
    }
  `,
})
export class AccountExpirationPage {
  private readonly accountExpirationService = inject(AccountExpirationService);
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly utility = inject(UtilityService);

  protected readonly flow = new LifecycleFlow();
  protected readonly options = ExpirationOption;
  protected readonly selectedOption = this.flow.draft.field<ExpirationOption>(
    'option',
    () => ExpirationOption.date,
  );
  protected readonly minDateTime = signal(earliestDate());
  /**
   * Expiration date for the options `days` and `date`. It stays the same while another option is
   * selected.
   */
  protected readonly selectedDateString = this.flow.draft.field('expiration', () =>
    this.minDateTime(),
  );
  private readonly selectedDate = computed(() => new Date(this.selectedDateString()));
  /**
   * Numbers as the user typed them. While set, they hide the calculated span, so that a field
   * doesn't change during typing.
   */
  private readonly enteredDaysAndHours = signal<
    Record<keyof DaysAndHours, number | string> | undefined
  >(undefined);
  protected readonly daysToMove = computed(
    () => this.enteredDaysAndHours() ?? daysAndHoursUntil(new Date(), this.selectedDate()),
  );

  /**
   * Ionic can keep the page alive between visits, so the initial value of `minDateTime` may be old
   * by the time the page is displayed again.
   */
  ionViewWillEnter() {
    this.minDateTime.set(earliestDate());
  }

  protected enterDaysAndHours(typed: Partial<Record<keyof DaysAndHours, string>>) {
    // Puts the edited field over the numbers displayed so far. If 1 day and 18 hours are displayed
    // and the user types 3 days, the span is 3 days and 18 hours.
    const span = { ...this.daysToMove(), ...typed };
    this.enteredDaysAndHours.set(span);
    // Only the stored date uses the parsed numbers; the signal above keeps the typed texts. An
    // empty text counts as 0 here.
    this.setExpiration(
      ExpirationOption.days,
      dateAfter(new Date(), parseDaysAndHours(span.days, span.hours)),
    );
  }

  /**
   * Discards the typed numbers, so that the fields show the time until the selected date again. For
   * example, 30 hours become 1 day and 6 hours.
   */
  protected normalizeDaysAndHours() {
    this.enteredDaysAndHours.set(undefined);
  }

  protected chooseDate(date: string | null | undefined) {
    // Must also happen before a new date is stored, because typed numbers would otherwise keep
    // hiding the span until that date.
    this.normalizeDaysAndHours();
    if (date) this.setExpiration(ExpirationOption.date, truncateToMinute(new Date(date)));
  }

  /**
   * Sets the option together with the date, so that editing the numbers or the calendar also
   * selects the option that they belong to.
   */
  private setExpiration(option: ExpirationOption, date: Date) {
    this.selectedOption.set(option);
    this.selectedDateString.set(toIsoString(date));
  }

  protected async goToActionExecution() {
    const option = this.selectedOption();
    // Without seconds, like the stored dates. A span of 0 days and 0 hours entered in this minute
    // is then equal to `now`, and the check below refuses it.
    const now = truncateToMinute(new Date());
    // Has to come before the typed numbers are discarded. Afterwards the fields would show the
    // calculated span, and the invalid entry would be gone.
    if (option === ExpirationOption.days && focusInvalidNumberField(this.element)) return;
    this.normalizeDaysAndHours();
    const isLater = option === ExpirationOption.days || option === ExpirationOption.date;
    // The date may have passed since the user selected it.
    if (isLater && this.selectedDate() <= now) {
      return this.utility.displayErrorAlert(AppMessages.YOU_CAN_SELECT_ONLY_FUTURE_DATETIME);
    }
    const { domain, userId, isAdmin, justification, mainSchDateTime, connectors } =
      this.flow.target();
    // For `never`, the stored date is sent as well, and `expires` tells that it doesn't count. For
    // `now`, the date is the current minute, whatever the draft contains.
    const body = {
      expirationDate:
        option === ExpirationOption.now ? toIsoString(now) : this.selectedDateString(),
      expires: option !== ExpirationOption.never,
      isAdmin,
      justification: isAdmin ? 'Executed as workflow admininistrator.' : justification,
      updateTime: mainSchDateTime,
      connectorsIds: connectors,
    };
    const isAccepted = await this.flow.send(
      () =>
        this.accountExpirationService
          .changeAccountExpiration(domain, userId, body)
          .pipe(catchError(refuseBadRequest)),
      isAdmin ? 'Account expiration failed to changed' : 'Change account expiration request failed',
    );
    // Ends here without acceptance, so that the success message appears only for an accepted
    // change.
    if (!isAccepted) return;
    await this.flow.finish(
      isAdmin ? 'Account expiration changed' : 'Change account expiration request submitted',
    );
  }
}
