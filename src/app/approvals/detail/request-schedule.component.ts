import { Component, computed, effect, inject, input, output } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { ApproverService } from '../../core/api/approver/approver.service';
import { pageResource } from '../../core/http/page-resource';
import { RequestType } from '../../core/constants/request-types';
import { QuillonDatepickerComponent } from '../../shared/dates/quillon-datepicker.component';
import { scheduleDraft } from '../schedule-drafts';
import {
  decisionDates,
  validateSchedule,
  scheduleLabel,
  scheduleFromSummary,
  withDate,
  withOption,
  type Schedule,
  type ScheduleOption,
} from './schedule';

/**
 * Shows when an account action takes effect: on the requested date, unless the approver selects
 * another one.
 */
@Component({
  selector: 'app-request-schedule',
  imports: [QuillonDatepickerComponent],
  templateUrl: './request-schedule.component.html',
  styles: `
    .groups {
      display: grid;
      gap: var(--space-3);
    }
    @container (min-width: 680px) {
      h2 {
        line-height: var(--control);
      }
    }
  `,
})
export class RequestScheduleComponent {
  private readonly approverService = inject(ApproverService);

  readonly request = input.required<{ id: number; type: number }>();
  /**
   * Whether the request was opened in the "Admin" mode of the list, in which workflow
   * administrators work on the requests of other users.
   */
  readonly isAdminMode = input.required<boolean>();
  /** Emits undefined if the request takes effect immediately. */
  readonly effectiveDateChange = output<string | undefined>();

  /**
   * Requested schedule, or an empty one if loading fails. Loading continues after the user leaves
   * the page, because a confirmed decision may be waiting for the result.
   */
  private loadedSchedule: Promise<Schedule> = Promise.resolve({});
  protected readonly summary = pageResource({
    params: () => this.request().id,
    load: (id) => {
      const schedule = this.getLcmActionData(id);
      this.loadedSchedule = schedule.catch(() => ({}));
      return schedule;
    },
    hidesErrorDialog: true,
  });
  private readonly draft = scheduleDraft(this.request, () => this.summary.value() ?? {});
  protected readonly schedule = this.draft.schedule;
  protected readonly label = computed(() => scheduleLabel(this.request().type));
  protected readonly isDeletion = computed(
    () => this.request().type === RequestType.DELETE_ACCOUNT,
  );

  constructor() {
    effect(() => {
      const { selectedDisableOption: option, enableDisableDateTime: date } = this.schedule();
      if (option) this.effectiveDateChange.emit(option === 'now' ? undefined : date);
    });
  }

  /**
   * Waits for the requested schedule, and returns the dates to send with a decision. If an approval
   * isn't possible with these dates, returns an error message instead. Other decisions don't
   * require valid dates.
   */
  async getDecisionDates(isApproval: boolean) {
    const { type } = this.request();
    const isLoaded = Object.keys(this.schedule()).length > 0;
    const schedule = isLoaded ? this.schedule() : await this.loadedSchedule;
    const now = new Date();
    return (
      (isApproval && validateSchedule(schedule, type, now)) || decisionDates(schedule, type, now)
    );
  }

  private async getLcmActionData(id: number) {
    const call = this.approverService.getEnableDisableDeleteActionSummary(id, this.isAdminMode());
    const rows = await firstValueFrom(call);
    const summary = rows.find((row) => row.typeRequestAction1 || row.typeRequestAction2);
    return scheduleFromSummary(summary, new Date());
  }

  protected choose(option: ScheduleOption) {
    this.draft.change(withOption(this.schedule(), option));
  }

  /**
   * Sets the effective date. The page also calls this when the user changes the date under
   * "Duration".
   */
  chooseDate(date: string | null | undefined) {
    if (date) this.draft.change(withDate(this.schedule(), date));
  }

  protected chooseDeleteOption(selectedDeleteOption: ScheduleOption) {
    this.draft.change({ selectedDeleteOption });
  }

  protected chooseDeleteDate(deleteDateTime: string | null | undefined) {
    if (!deleteDateTime) return;
    this.draft.change({
      selectedDeleteOption: 'dateTime',
      deleteDateTime,
      ownDeleteDateTime: undefined,
    });
  }
}
