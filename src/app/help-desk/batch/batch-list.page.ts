/*
 * Loads the user's jobs once and then filters and sorts them in the browser. The search field and
 * the sort button write to two signals, which `arrange` reads to build the visible rows from the
 * loaded jobs. The change counter of `BprService` is the list's query, so a change made on another
 * page, such as an upload or a deletion, makes the list load again. Selecting a row opens that
 * job, and "Add" opens the page that creates one.
 */
import { Component, computed, inject, signal } from '@angular/core';
import { Router, RouterLink } from '@angular/router';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonItem } from '@ionic/angular/ion-item';
import { IonLabel } from '@ionic/angular/ion-label';
import { IonRouterLink } from '@ionic/angular/ion-router-link';
import { addIcons } from 'ionicons';
import { addOutline } from 'ionicons/icons';
import { map } from 'rxjs';
import { onBackButton } from '../../core/events/on-screen';
import { UtilityService } from '../../core/feedback/utility.service';
import { toDateString } from '../../core/formats/dates';
import { AuthService } from '../../core/session/auth.service';
import { menuEntryOf } from '../../core/session/menu-entry-of';
import { PmHeaderComponent } from '../../shared/headers/pm-header.component';
import { ListPageComponent } from '../../shared/list/list-page.component';
import { ListRowDirective } from '../../shared/list/list-slots.directive';
import { SearchFieldComponent } from '../../shared/list/search-field.component';
import { SortButtonComponent } from '../../shared/list/sort-button.component';
import { showListError } from '../../shared/list/show-list-error';
import { unpagedList } from '../../shared/list/unpaged-list';
import { batchJobList, JOB_LIST, sortTypeArray, type BatchJob, type JobSort } from './batch-job';
import { BprService } from './bpr.service';
import { JobStatusComponent } from './job-status.component';

/** Lists the batch password reset jobs of the signed-in user. */
@Component({
  selector: 'app-batch-list',
  imports: [
    IonIcon,
    IonItem,
    IonLabel,
    IonRouterLink,
    JobStatusComponent,
    ListPageComponent,
    ListRowDirective,
    PmHeaderComponent,
    RouterLink,
    SearchFieldComponent,
    SortButtonComponent,
  ],
  template: `
    <app-list-page [list]="list" [emptyText]="empty()" [rowHeight]="114" [placeholderCount]="3">
      <app-pm-header titleBar [menuEntry]="menuEntry" />
      <app-search-field
        tools
        placeholder="Search jobs"
        [debounceTime]="0"
        (searched)="searchInput.set($event)"
      />
      <app-sort-button
        tools
        [options]="sortTypeArray"
        [selected]="sortBy()"
        (sorted)="sortBy.set($event)"
      />
      <ion-item *listRow="let job of list" [routerLink]="[jobListUrl, job.jobId]">
        <ion-label>
          <div>
            <h2>{{ job.jobName }}</h2>
            <p>{{ toDateString(job.createdUtc) }}</p>
            <p>Users: {{ job.numUsersLoaded }}</p>
          </div>
          <app-job-status [job]="job" />
        </ion-label>
      </ion-item>
      <button bottomTabs type="button" (click)="router.navigate([jobListUrl, 'create'])">
        <ion-icon name="add-outline" aria-hidden="true" />Add
      </button>
    </app-list-page>
  `,
  styles: `
    app-pm-header {
      display: block;
      margin-inline: calc(-1 * var(--space-2));

      /* Aligns the header with the search field below. */
      @media (min-width: 768px) {
        margin-inline: 0;
      }
    }
    ion-label.ios {
      display: flex;
      flex-wrap: wrap;
      gap: var(--space-1) var(--space-3);
      align-items: center;
      overflow-wrap: anywhere;

      > div {
        flex: 1 1 18rem;
      }
    }
  `,
})
export class BatchListPage {
  private readonly bpr = inject(BprService);
  private readonly utility = inject(UtilityService);
  protected readonly router = inject(Router);

  protected readonly menuEntry = menuEntryOf(inject(AuthService), 'hd', 'batch-password-reset');
  /**
   * This field and the next two repeat imported names, because the template can only reach members
   * of the class.
   */
  protected readonly jobListUrl = JOB_LIST;
  protected readonly sortTypeArray = sortTypeArray;
  protected readonly toDateString = toDateString;

  protected readonly searchInput = signal('');
  /**
   * Holds a whole entry of `sortTypeArray`, because the sort button works with entries, while
   * `arrange` uses only its `value`. The first entry is the creation date, so the newest jobs come
   * first at the start.
   */
  protected readonly sortBy = signal<JobSort>(sortTypeArray[0]);
  protected readonly list = unpagedList<number, BatchJob>({
    query: this.bpr.changes,
    // Reads neither the search text nor the sort order, so neither is sent to the server. A
    // missing or null `jobList` counts as an empty list.
    load: () =>
      this.bpr.getJobsOwnedByUser().pipe(
        map(({ jobList }) => jobList ?? []),
        showListError(this.utility),
      ),
    id: ({ jobId }) => jobId,
    text: ({ jobName }) => jobName,
    // Works on the full set of loaded jobs, so clearing the search text brings the hidden ones
    // back without a request.
    arrange: (jobs) => batchJobList(jobs, this.searchInput(), this.sortBy().value),
  });
  /**
   * Tells two cases apart by the loaded jobs, not the visible ones. With 5 jobs and a search that
   * matches none, the search is named as the reason. With 0 jobs, the text says that there are
   * none.
   */
  protected readonly empty = computed(() =>
    this.list.all().length
      ? 'No results match your search.'
      : "You don't have batch password resets available at this moment.",
  );

  constructor() {
    // Registers the icon under the name `add-outline`, which the template uses. Without this, the
    // button would have no icon from the bundle.
    addIcons({ addOutline });
    onBackButton('/mainmenu');
  }
}
