import { NgTemplateOutlet } from '@angular/common';
import {
  Component,
  computed,
  ElementRef,
  inject,
  input,
  linkedSignal,
  signal,
} from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonInput } from '@ionic/angular/ion-input';
import { IonSelect } from '@ionic/angular/ion-select';
import { IonSelectOption } from '@ionic/angular/ion-select-option';
import { addIcons } from 'ionicons';
import { caretDownOutline, chevronDownOutline, closeOutline, filterOutline } from 'ionicons/icons';
import { map, tap } from 'rxjs';
import {
  ReportExportType,
  ReportFilterType,
  ReportService,
  type ReportCategory,
  type ReportFilter,
  type ReportItem,
} from '../../core/api/reports/report.service';
import type { UserRow } from '../../core/api/users/user-record';
import { DialogService } from '../../core/feedback/dialog.service';
import { showError } from '../../core/feedback/show-error';
import { UtilityService } from '../../core/feedback/utility.service';
import { pictureUrl } from '../../core/formats/data-url';
import { pageResource } from '../../core/http/page-resource';
import { NoResponse, parseOutcome } from '../../core/http/outcome';
import { pageAction } from '../../core/http/page-action';
import { MessageConstants } from '../../core/constants/message-constants';
import { QuillonDatepickerComponent } from '../../shared/dates/quillon-datepicker.component';
import {
  NumberFieldComponent,
  focusInvalidNumberField,
} from '../../shared/forms/number-field.component';
import { PickListComponent } from '../../shared/forms/pick-list.component';
import { LoadFailedComponent } from '../../shared/list/load-failed.component';
import { AvatarComponent } from '../../shared/people/avatar.component';
import { PeopleDialogs } from '../../shared/people/people-dialogs.service';
import { nameOf } from '../../shared/people/person-name';
import { ReportConstants } from '../report-constants';
import { isTokenRefused, reportDialog } from '../report-dialog';
import { ReportFrameComponent } from '../report-frame.component';
import { createDomainSelection } from './domain-choice';
import {
  haveValidRanges,
  dateOptions,
  rangeDates,
  defaultValues,
  firstMissingFilter,
  inDisplayOrder,
  isSetByDateOption,
  ofType,
  periodEndOf,
  toReportRequest,
  withoutHiddenDates,
  type FilterValues,
} from './filter-values';

const formats = [
  { text: 'Generate PDF', exportType: ReportExportType.PDF },
  { text: 'Generate Excel (XLSX)', exportType: ReportExportType.EXCEL },
  { text: 'Generate CSV', exportType: ReportExportType.CSV },
];

/**
 * Dialog for setting the filters of a report and generating it. Returns true if the user wants to
 * see the list of finished reports.
 */
@Component({
  selector: 'app-report-filter',
  imports: [
    AvatarComponent,
    IonButton,
    IonIcon,
    IonInput,
    IonSelect,
    IonSelectOption,
    LoadFailedComponent,
    NgTemplateOutlet,
    NumberFieldComponent,
    PickListComponent,
    QuillonDatepickerComponent,
    ReportFrameComponent,
  ],
  templateUrl: './report-filter.page.html',
  styleUrl: '../reports.scss',
})
export class ReportFilterPage {
  private readonly dialogs = inject(DialogService);
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly people = inject(PeopleDialogs);
  private readonly reportService = inject(ReportService);
  private readonly utility = inject(UtilityService);
  private readonly sending = pageAction(() => this.report().name);
  protected readonly dialog = reportDialog();

  readonly report = input.required<ReportItem>();
  readonly category = input.required<ReportCategory>();

  protected readonly Type = ReportFilterType;
  protected readonly dateOptions = dateOptions;
  protected readonly requiredMsg = '( this field is required)';
  protected readonly nameOf = nameOf;
  protected readonly periodEndOf = periodEndOf;
  protected readonly pictureUrl = pictureUrl;

  private readonly definitions = pageResource({
    params: () => this.report().id,
    load: (id) => this.getReportFilters(id),
    hidesErrorDialog: true,
  });
  /**
   * The report's filters in the server's order. `reportFilterOpts` contains them in the order in
   * which they are displayed.
   */
  private readonly filters = computed(() => withoutHiddenDates(this.definitions.value() ?? []));
  protected readonly noFilters = computed(() =>
    this.definitions.value()?.length === 0 ? ReportConstants.NO_FILTERS : '',
  );
  /**
   * The report's filters in the order in which they are displayed, with the options of each list
   * ("Opts").
   */
  protected readonly reportFilterOpts = computed(() =>
    inDisplayOrder(this.filters()).map((filter) => ({
      ...filter,
      choices: (filter.options ?? []).map((value) => ({ value, text: value.description ?? '' })),
    })),
  );

  protected readonly selectedDateOpt = signal(this.reportService.selectedDateOpt);
  private readonly dates = computed(() => ofType(this.reportFilterOpts(), ReportFilterType.DATE));
  protected readonly hasDateOption = computed(
    () => this.dates().length > 1 && this.dates().some(isSetByDateOption),
  );
  /**
   * Dates that the user can edit. If an option such as "Last Week" is selected, it sets the start
   * and end dates, so they aren't displayed.
   */
  protected readonly dateRows = computed(() =>
    this.hasDateOption() && this.selectedDateOpt() !== 'Custom'
      ? this.dates().filter((filter) => !isSetByDateOption(filter))
      : this.dates(),
  );

  protected readonly domains = createDomainSelection(this.filters);
  /**
   * Selected user of each filter. The key is the filter's ID.
   *
   * If the domain changes, users of other domains are removed. Requests contain only the user ID,
   * and another user in the new domain may have the same ID.
   */
  protected readonly selectedUsers = linkedSignal<string, Partial<Record<string, UserRow>>>({
    source: this.domains.connectorName,
    computation: (domain, before) =>
      Object.fromEntries(
        Object.entries(before?.value ?? {}).filter(
          ([, user]) => !domain || user?.domain === domain,
        ),
      ),
  });
  private readonly enteredValues = linkedSignal(() =>
    defaultValues(this.filters(), this.reportService.selectedDateOpt, new Date()),
  );
  /**
   * Values to send to the server ("Res" is "results"). The key is the filter's ID. Consists of the
   * entered values, and the selected users, domain and organizational unit.
   */
  protected readonly reportFilterRes = computed(() => {
    const values = { ...this.enteredValues() };
    for (const { id, filterType } of this.filters()) {
      if (filterType === ReportFilterType.DOMAIN) values[id] = this.domains.connectorName();
      if (filterType === ReportFilterType.ORGANIZATION_UNIT) values[id] = this.domains.selectedOU();
      if (filterType === ReportFilterType.USER_ID) values[id] = this.selectedUsers()[id]?.userId;
    }
    return values;
  });

  constructor() {
    addIcons({ caretDownOutline, chevronDownOutline, closeOutline, filterOutline });
  }

  private getReportFilters(reportId: number) {
    return this.reportService.getReportFilters(reportId).pipe(
      map(({ result, message }) => {
        if (Array.isArray(result) && result.length)
          return result.map((filter) => ({
            ...filter,
            description: filter.description || filter.id,
          }));
        void this.dialog.closeWithError(message ?? '');
        return [];
      }),
      tap({ error: (error: unknown) => void this.dialog.closeAsUnavailable(error) }),
    );
  }

  protected textOf({ id }: ReportFilter) {
    const value = this.reportFilterRes()[id];
    return typeof value === 'object' ? value.value : value;
  }

  protected showsRequiredNote(filter: ReportFilter) {
    const { SORT_BY, SORT_BY_ASC, DOMAIN, ORGANIZATION_UNIT, USER_ID } = ReportFilterType;
    const type = filter.filterType;
    if (!filter.isRequired || type === SORT_BY || type === SORT_BY_ASC) return false;
    const isHiddenOnceFilled = type === DOMAIN || type === ORGANIZATION_UNIT || type === USER_ID;
    return !isHiddenOnceFilled || !this.textOf(filter);
  }

  protected set({ id }: ReportFilter, value: FilterValues[string] | null) {
    this.enteredValues.update((values) => ({ ...values, [id]: value ?? '' }));
  }

  protected canClear(filter: ReportFilter) {
    const isPerson = filter.filterType === ReportFilterType.USER_ID;
    return !!this.textOf(filter) && (isPerson || !filter.isRequired);
  }

  protected clear(filter: ReportFilter, { target }: Event) {
    if (filter.filterType === ReportFilterType.USER_ID) this.setUser(filter);
    else this.set(filter, '');
    // The pressed button disappears, so focus the field next to it.
    (target as Element).closest('.emptied')?.querySelector<HTMLElement>('.picks')?.focus();
  }

  protected applyDateOption(option: string) {
    this.reportService.selectedDateOpt = option;
    this.selectedDateOpt.set(option);
    this.applyDates();
  }

  private applyDates() {
    const dates = rangeDates(this.filters(), this.selectedDateOpt(), new Date());
    this.enteredValues.update((values) => ({ ...values, ...dates }));
  }

  protected async chooseUser(filter: ReportFilter) {
    const user = await this.people.chooseUser(this.domains.connectorId());
    if (user) this.setUser(filter, user);
  }

  protected setUser({ id }: ReportFilter, user?: UserRow) {
    this.selectedUsers.update((users) => ({ ...users, [id]: user }));
  }

  private focusableFieldOf({ description }: ReportFilter) {
    const group = `[role=group][aria-label="${CSS.escape(description)}"]`;
    return this.element.querySelector<HTMLElement>(`${group} :is(.picks, input)`);
  }

  protected async generate() {
    // The button can be pressed before the filters have loaded, because the loading overlay blocks
    // clicks but not the keyboard.
    if (!this.filters().length || this.sending.isBusy() || focusInvalidNumberField(this.element))
      return;
    const format = await this.dialogs.showActionSheet('Generate report', formats);
    if (!format) return;
    // The dialog may have been open since yesterday. If an option such as "Today" is selected,
    // update its dates.
    if (this.hasDateOption() && this.selectedDateOpt() !== 'Custom') this.applyDates();
    const request = toReportRequest(this.filters(), this.reportFilterRes());
    const missingFilter = firstMissingFilter(this.filters(), request);
    if (missingFilter) {
      // Focus the field before the error message opens, because the focus returns to it when the
      // message closes.
      this.focusableFieldOf(missingFilter)?.focus();
      return this.utility.displayErrorAlert(`${missingFilter.description} is required.`);
    }
    if (!haveValidRanges(request))
      return this.utility.displayErrorAlert(MessageConstants.DATE_TO_GREAT_THAN_FROM);

    const outcome = await this.sending.run(
      () =>
        this.reportService
          .enqueueReportUpload(this.report().id, request, format.exportType)
          .pipe(map((reply) => parseOutcome(reply))),
      (error, context) =>
        isTokenRefused(error) || error instanceof NoResponse
          ? showError(this.utility, error, '', context)
          : this.dialog.closeWithError(ReportConstants.SOMETHING_WENT_WRONG, error),
    );
    if (outcome?.kind === 'refused') await this.dialog.closeWithError(outcome.text);
    else if (outcome) await this.showQueuedMessage();
  }

  private async showQueuedMessage() {
    const message =
      'Your report is being generated. Check your notifications to access the download link.';
    // If the user has closed the dialog, show only the message. The "Check notifications" button
    // would have no effect, because it works by closing the dialog.
    if (this.dialog.isClosed()) return void this.sending.showOutcome(message);
    const answer = await this.utility.ask({
      type: 'success',
      message,
      buttons: [{ text: 'Close', role: 'cancel' }, { text: 'Check notifications' }],
    });
    if (answer === 'Check notifications') await this.dialog.close(true);
  }
}
