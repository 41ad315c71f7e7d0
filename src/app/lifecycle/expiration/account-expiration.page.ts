import { Component, computed, inject } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonInput } from '@ionic/angular/ion-input';
import { catchError } from 'rxjs';
import { toIsoString } from '../../core/formats/dates';
import { refuseBadRequest } from '../../core/http/outcome';
import { QuillonDatepickerComponent } from '../../shared/dates/quillon-datepicker.component';
import { PageActionsComponent } from '../../shared/forms/page-actions.component';
import { FlowHeaderComponent } from '../flow-header.component';
import { LifecycleFlow } from '../lifecycle-flow';
import { visitOf } from '../visit';
import { AccountExpirationService } from './account-expiration.service';
import { dateAfter, monthAfter, spanOfTyped, spanUntil, toMinute } from './expiration-date';

const ExpirationOption = {
  now: 'Expire now',
  days: 'Days/hours to expire',
  date: 'Date and time of expiration',
  never: 'Never expire',
} as const;
type ExpirationOption = (typeof ExpirationOption)[keyof typeof ExpirationOption];

/** When somebody's accounts on the chosen systems expire. The fields and the calendar show one date. */
@Component({
  selector: 'app-account-expiration',
  imports: [
    FlowHeaderComponent,
    IonContent,
    IonFooter,
    IonInput,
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

  protected readonly flow = new LifecycleFlow();
  private readonly visit = visitOf(this.flow);
  protected readonly options = ExpirationOption;
  protected readonly selectedOption = this.visit.fresh<ExpirationOption>(
    () => ExpirationOption.now,
  );
  protected readonly minDateTime = this.visit.fresh(() => toIsoString(monthAfter(new Date())));
  private readonly selectedDate = this.visit.fresh(() => new Date(this.minDateTime()));
  protected readonly selectedDateString = computed(() => toIsoString(this.selectedDate()));
  protected readonly daysToMove = computed(() => spanUntil(new Date(), this.selectedDate()));

  protected chooseNow() {
    this.selectedOption.set(ExpirationOption.now);
    this.selectedDate.set(toMinute(new Date()));
  }

  protected takeSpan(days: IonInput, hours: IonInput) {
    const span = spanOfTyped(days.value, hours.value);
    this.selectedDate.set(dateAfter(new Date(), span));
    // Where the date stays the same, no binding would put "-1" or "24" right.
    days.value = span.days;
    hours.value = span.hours;
  }

  protected takeDate(date: string | null | undefined) {
    if (date) this.selectedDate.set(toMinute(new Date(date)));
  }

  protected async goToActionExecution(days: IonInput, hours: IonInput) {
    // On some phones a tap on a button leaves the focus in the field, which has then told of no change.
    const span = this.daysToMove();
    const isTyped = Number(days.value) !== span.days || Number(hours.value) !== span.hours;
    if (this.selectedOption() === ExpirationOption.days && isTyped) this.takeSpan(days, hours);
    if (this.selectedOption() === ExpirationOption.now) this.chooseNow();
    const { domain, userId, isAdmin, justification, mainSchDateTime, connectors } =
      this.flow.target();
    const body = {
      expirationDate: this.selectedDateString(),
      expires: this.selectedOption() !== ExpirationOption.never,
      isAdmin,
      justification: isAdmin ? 'Executed as workflow admininistrator.' : justification,
      updateTime: mainSchDateTime,
      connectorsIds: connectors,
    };
    const isTaken = await this.flow.send(
      () =>
        this.accountExpirationService
          .changeAccountExpiration(domain, userId, body)
          .pipe(catchError(refuseBadRequest)),
      isAdmin ? 'Account expiration failed to changed' : 'Change account expiration request failed',
    );
    if (!isTaken) return;
    await this.flow.finish(
      isAdmin ? 'Account expiration changed' : 'Change account expiration request submitted',
    );
  }
}
