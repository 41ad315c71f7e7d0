/*
 * Displays the imports that users have created, and opens the selected one in the mapping page.
 * The list loads its rows through the campaign service, and their names are computed from all
 * loaded rows together. If loading fails, the user sees an error and is taken back to the campaign
 * dashboard.
 */
import { Component, computed, inject } from '@angular/core';
import { Router } from '@angular/router';
import { IonItem } from '@ionic/angular/ion-item';
import { IonLabel } from '@ionic/angular/ion-label';
import { tap } from 'rxjs';
import { onBackButton } from '../../core/events/on-screen';
import { showError } from '../../core/feedback/show-error';
import { UtilityService } from '../../core/feedback/utility.service';
import { isSessionOver } from '../../core/http/outcome';
import { DraftStore } from '../../core/storage/draft-store';
import { ListPageComponent } from '../../shared/list/list-page.component';
import { ListRowDirective } from '../../shared/list/list-slots.directive';
import { unpagedList } from '../../shared/list/unpaged-list';
import type { AssignmentImport } from '../assignment-import';
import { CAMPAIGN_DASHBOARD, CAMPAIGNS_NOT_LOADED } from '../campaign';
import { CampaignService } from '../campaign.service';
import { uniqueImportNames } from '../distinct-names';

/** Lists the imports. The user can open one to map its columns again. */
@Component({
  selector: 'app-assignment-import-list',
  imports: [IonItem, IonLabel, ListPageComponent, ListRowDirective],
  template: `
    <app-list-page emptyText="" [list]="list">
      <div titleBar class="title-bar">
        <hgroup>
          <h1>Campaign Import Mappings</h1>
        </hgroup>
      </div>
      <ion-item *listRow="let row of list" button (click)="selectAssignmentImport(row)">
        <ion-label>
          <h2>{{ nameOf()(row) }}</h2>
          <p>{{ row.description }}</p>
        </ion-label>
      </ion-item>
    </app-list-page>
  `,
})
export class AssignmentImportListPage {
  private readonly campaignService = inject(CampaignService);
  private readonly drafts = inject(DraftStore);
  private readonly router = inject(Router);
  private readonly utility = inject(UtilityService);

  /**
   * `text` and `nameOf` depend on each other's fields. This works because `nameOf` is read only
   * when the function is called, not while the fields are initialized.
   */
  protected readonly list = unpagedList<true, AssignmentImport>({
    // `tap` only observes the error. It still reaches the list afterwards.
    load: () =>
      this.campaignService
        .getAssignmentImports()
        .pipe(tap({ error: (error) => this.leave(error) })),
    id: ({ id }) => id,
    text: (row): string => [this.nameOf()(row), row.description].join(' '),
  });

  /**
   * Needs all rows, because a name is unique only in comparison with the others. Two imports
   * called "HR" with the IDs 3 and 8 become "HR (3)" and "HR (8)".
   */
  protected readonly nameOf = computed(() => uniqueImportNames(this.list.all()));

  constructor() {
    onBackButton(CAMPAIGN_DASHBOARD);
  }

  protected selectAssignmentImport({ id }: AssignmentImport) {
    // Navigates through the draft store instead of the router, so that the mapping page starts
    // with a new draft.
    void this.drafts.navigateWithNewDraft([`/ag/campaign/assignment-import/create/${id}`]);
  }

  private leave(error: unknown) {
    showError(this.utility, error, CAMPAIGNS_NOT_LOADED);
    // If the session is over, this page doesn't navigate to the dashboard.
    if (!isSessionOver(error)) void this.router.navigateByUrl(CAMPAIGN_DASHBOARD);
  }
}
