/*
 * Shows the workflows that a user approves, and lets them be searched, filtered, sorted, exported
 * and removed. The person and the search text form the query that loads the list, while the kind
 * and the sorting are applied to the loaded rows. Two views of the same data exist side by side:
 * the displayed rows, and the filtered workflows in their original order, on which selection,
 * export and removal work. Ticks and edit mode are kept in the draft of the flow. A removal runs
 * through the flow, which sends it and finishes with a message.
 */
import { Component, computed, effect, inject, viewChild } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonItem } from '@ionic/angular/ion-item';
import { catchError, tap } from 'rxjs';
import { WpService, type WorkflowParticipationItem } from '../../core/api/users/wp.service';
import { preload } from '../../core/events/preload';
import { ExportService } from '../../core/export/export.service';
import { DialogService } from '../../core/feedback/dialog.service';
import { showError } from '../../core/feedback/show-error';
import { UtilityService } from '../../core/feedback/utility.service';
import { refuseBadRequest, Refusal } from '../../core/http/outcome';
import { RoutableItemType } from '../../core/constants/request-types';
import { AlphabeticSortListPipe } from '../../shared/forms/alphabetic-sort-list.pipe';
import { ListPageComponent } from '../../shared/list/list-page.component';
import { ListRowDirective } from '../../shared/list/list-slots.directive';
import { SearchFieldComponent } from '../../shared/list/search-field.component';
import { selection } from '../../shared/list/selection';
import { unpagedList } from '../../shared/list/unpaged-list';
import { accountOf } from '../../shared/people/person-name';
import { LifecycleFlow } from '../lifecycle-flow';
import { exportWorkflows, withCheckedState } from './workflow-export';
import type { WorkflowKind } from './workflow-filter.modal';

/**
 * One loader serves both the preloading and the opening of the dialog, so the module is fetched
 * once and is a separate chunk until then.
 */
const loadFilter = () => import('./workflow-filter.modal').then((m) => m.WorkflowFilterModal);

/**
 * Labels and fields in the order in which `detailLines` shows them. The name is missing here
 * because the list adds it separately.
 */
const details: [label: string, field: keyof WorkflowParticipationItem][] = [
  ['Approver Domain', 'approverDomain'],
  ['Approver User', 'approverUser'],
  ['Item Type', 'itemTypeText'],
  ['Description', 'description'],
  ['Resource', 'resourceName'],
  ['Route Order', 'routeOrder'],
  ['Number of Approvers', 'numberOfApprovers'],
];

/**
 * List of the workflows in which a user is an approver. Users can export the list, or remove the
 * approver from workflows.
 */
@Component({
  selector: 'app-workflow-participation',
  imports: [IonButton, IonIcon, IonItem, ListPageComponent, ListRowDirective, SearchFieldComponent],
  templateUrl: './workflow-participation.page.html',
  styleUrl: '../ticked-row.scss',
})
export class WorkflowParticipationPage {
  private readonly dialogs = inject(DialogService);
  private readonly exports = inject(ExportService);
  private readonly utility = inject(UtilityService);
  private readonly wp = inject(WpService);
  private readonly searchField = viewChild.required(SearchFieldComponent);

  protected readonly flow = new LifecycleFlow();
  protected readonly account = computed(() => accountOf(this.flow.person()));
  /** Buttons that switch the layout of the rows. */
  protected readonly views = [
    { name: 'List', icon: 'assets/images/svg/views-icons/list-view.svg' },
    { name: 'Details', icon: 'assets/images/svg/views-icons/details-view.svg' },
  ];
  protected readonly view = this.flow.resetForEachPerson(() => 'List');
  protected readonly search = this.flow.resetForEachPerson(() => '');
  protected readonly kind = this.flow.resetForEachPerson<WorkflowKind>(() => 'all');
  protected readonly sorted = this.flow.resetForEachPerson(() => false);
  protected readonly isEditOn = this.flow.draft.field('isEditOn', () => false);

  /**
   * Loading depends on the query alone. Changing the kind or the sorting rearranges the loaded
   * rows without asking the server.
   */
  protected readonly list = unpagedList({
    // Without a person there is no query. The signals read here make up the request, so another
    // person or search text gives another query.
    query: () => {
      const person = this.flow.person();
      return person && { ...person, isAdmin: this.flow.target().isAdmin, search: this.search() };
    },
    // An empty search text uses the plain list call. A refused request is announced to the user
    // here, and `tap` lets the error travel on to the list. Other errors pass without this
    // message.
    load: ({ domain, userId, isAdmin, search }) =>
      (search
        ? this.wp.searchList(domain, userId, search, isAdmin)
        : this.wp.getList(domain, userId, isAdmin)
      ).pipe(
        catchError(refuseBadRequest),
        tap({ error: (error) => error instanceof Refusal && showError(this.utility, error) }),
      ),
    // The object itself identifies a row, so `remove` has to give the list the original workflows
    // and not copies.
    id: (workflow: WorkflowParticipationItem) => workflow,
    // Uses the lines that the current view shows. In the "List" view, that means the name and the
    // approver user.
    text: (workflow) => [workflow.name, ...this.detailLines(workflow)].join(' '),
    arrange: (all) =>
      this.sorted()
        ? AlphabeticSortListPipe.transformation(this.filterByKind(all), ({ name }) => name)
        : this.filterByKind(all),
  });
  /**
   * The filtered workflows in the server's order, for exports and removals. The displayed rows may
   * be sorted.
   */
  private readonly workflows = computed(() => this.filterByKind(this.list.all()));
  /**
   * The key is the whole content as text, so a workflow that arrives as a new object with equal
   * content has the same key. A copy with `isChecked` has another key and wouldn't be found.
   */
  protected readonly selectedWorkflows = selection(
    this.workflows,
    (workflow) => JSON.stringify(workflow),
    this.flow.draft.field('workflows', () => []),
  );

  constructor() {
    preload(loadFilter);
    // Reading the person makes the effect run again when the person changes. The `search` signal
    // resets on its own, but the field has to be told to reset as well.
    effect(() => {
      this.flow.person();
      this.searchField().reset();
    });
  }

  /**
   * Reads `kind` inside, so the computed values that call it follow the filter. The kind is a key
   * of `RoutableItemType`, whose value is compared with the item type; "all" has no such value and
   * lets everything through.
   */
  private filterByKind(workflows: readonly WorkflowParticipationItem[]) {
    const kind = this.kind();
    return workflows.filter(
      ({ itemType }) => kind === 'all' || itemType === RoutableItemType[kind],
    );
  }

  /**
   * Fields with an empty value get no line. The "Details" view shows the remaining ones, the
   * "List" view just the approver user, as in "Approver User: anna".
   */
  protected detailLines(workflow: WorkflowParticipationItem) {
    return details
      .filter(
        ([, field]) => workflow[field] && (this.view() === 'Details' || field === 'approverUser'),
      )
      .map(([label, field]) => `${label}: ${workflow[field]}`);
  }

  protected async chooseKind() {
    // Passes the unfiltered list, so that the counts in the dialog cover other kinds than the
    // current one too.
    const inputs = { workflows: this.list.all() };
    const kind = await this.dialogs.ask<WorkflowKind>('Filter Search Results', loadFilter, inputs);
    // A cancelled dialog gives nothing and keeps the filter. The view returns to "List" in both
    // cases.
    if (kind) this.kind.set(kind);
    this.view.set('List');
  }

  /**
   * Clears the ticks when switching on as well as off, so each round of editing begins with an
   * empty selection.
   */
  protected setEdit(isOn: boolean) {
    this.isEditOn.set(isOn);
    this.selectedWorkflows.none();
  }

  protected async export() {
    const mode = await this.exports.chooseExportMode();
    // The selection is asked about the original workflow, before the copy with `isChecked` is
    // made. No chosen mode or an empty list means no export.
    const records = this.workflows().map((each) =>
      withCheckedState(each, this.selectedWorkflows.has(each)),
    );
    if (mode && records.length)
      await exportWorkflows(this.exports, mode, this.flow.target(), records);
  }

  protected async remove() {
    // The selection and the target are read before the question, so what is sent matches the
    // number in the message even if the state changes while the dialog is open.
    const chosen = this.selectedWorkflows.selected();
    const { domain, userId, justification, mainSchDateTime, isAdmin } = this.flow.target();
    const answer = await this.utility.ask({
      type: 'warning',
      header: accountOf({ domain, userId }),
      message: `Are you sure you want to remove ${chosen.length} item(s)?`,
      buttons: [{ text: 'Ok' }, { text: 'Cancel', role: 'cancel' }],
    });
    // Closing the dialog in any other way than with "Ok" counts as a refusal.
    if (answer !== 'Ok') return;
    const records = chosen.map((each) => withCheckedState(each, true));
    // A rejected request ends the method below with the ticks and edit mode untouched, so the user
    // can try again.
    const isAccepted = await this.flow.send(
      () =>
        this.wp
          .removeWorkflows(domain, userId, justification, mainSchDateTime, records, isAdmin)
          .pipe(catchError(refuseBadRequest)),
      'Workflow(s) could not be removed',
    );
    if (!isAccepted) return;
    // An administrator's removal takes effect at once, so the rows go. For others it is a request,
    // and the workflows stay listed. The loop uses the originals in `chosen`, because the list
    // knows its rows by object.
    if (isAdmin) for (const each of chosen) this.list.remove(each);
    this.setEdit(false);
    await this.flow.finish(`Workflow(s) ${isAdmin ? 'removed' : 'removal requested'} with success`);
  }
}
