/*
 * Loads a campaign by the ID in the URL and then its assignments, one after the other. The
 * campaign supplies the subtitle and decides whether the button for editing exists, and the
 * assignments fill the list. If the first campaign request fails, the subtitle stays empty and
 * that button stays hidden. Rows and buttons lead to other pages by URL, and editing also starts a
 * new draft.
 */
import { Component, computed, inject, linkedSignal } from '@angular/core';
import { ActivatedRoute, Router } from '@angular/router';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonItem } from '@ionic/angular/ion-item';
import { IonLabel } from '@ionic/angular/ion-label';
import { IonList } from '@ionic/angular/ion-list';
import { addIcons } from 'ionicons';
import { createOutline, documentTextOutline } from 'ionicons/icons';
import { AccessGovernanceService } from '../core/api/governance/access-governance.service';
import type { Assignment } from '../core/api/governance/assignment';
import { onBackButton } from '../core/events/on-screen';
import { UtilityService } from '../core/feedback/utility.service';
import { pageResource } from '../core/http/page-resource';
import { DraftStore } from '../core/storage/draft-store';
import { goToPreviousPage } from '../shared/forms/previous-page';
import { ListPageComponent } from '../shared/list/list-page.component';
import { ListRowDirective } from '../shared/list/list-slots.directive';
import { showListError } from '../shared/list/show-list-error';
import { unpagedList } from '../shared/list/unpaged-list';
import { assignmentTitle } from '../shared/requests/deciding/decision-subject';
import { AssignmentListItemComponent } from '../shared/requests/rows/assignment-list-item.component';
import { CAMPAIGN_DASHBOARD, CampaignStatus, campaignWizardUrl, type Campaign } from './campaign';
import { CampaignService } from './campaign.service';

/**
 * Typed as `unknown[]` so that `includes` also accepts the undefined status of a campaign that
 * hasn't loaded.
 */
const editableStatuses: unknown[] = [CampaignStatus.SCHEDULED, CampaignStatus.SNAPSHOT_FAILED];

/**
 * Lists the assignments of a campaign, and links to the pages for viewing and editing its settings.
 */
@Component({
  selector: 'app-campaign-detail-dashboard',
  imports: [
    AssignmentListItemComponent,
    IonIcon,
    IonItem,
    IonLabel,
    IonList,
    ListPageComponent,
    ListRowDirective,
  ],
  template: `
    <app-list-page
      emptyText="This campaign has no assignments."
      [list]="assignments"
      [rowHeight]="120"
    >
      <div titleBar class="title-bar">
        <hgroup>
          <h1>Campaign Dashboard</h1>
          <p class="muted">{{ campaign()?.campaignTemplate?.name }}&nbsp;</p>
        </hgroup>
      </div>

      <ion-list class="dense">
        <ion-item button (click)="goToDetail()">
          <ion-icon slot="start" name="document-text-outline" aria-hidden="true" />
          <ion-label>View Campaign Details</ion-label>
        </ion-item>
        @if (canEdit()) {
          <ion-item button (click)="goToEdit()">
            <ion-icon slot="start" name="create-outline" aria-hidden="true" />
            <ion-label>Edit Campaign</ion-label>
          </ion-item>
        }
      </ion-list>
      <h2 class="section">Campaign Assignments:</h2>

      <ion-item *listRow="let assignment of assignments">
        <app-assignment-list-item
          showsEntitlement
          [assignment]="assignment"
          (selected)="openAssignmentDetail($event)"
        />
      </ion-item>
    </app-list-page>
  `,
})
export class CampaignDetailDashboardPage {
  private readonly campaignService = inject(CampaignService);
  private readonly governance = inject(AccessGovernanceService);
  private readonly router = inject(Router);
  private readonly drafts = inject(DraftStore);
  private readonly utility = inject(UtilityService);
  /**
   * Read once, so a page instance stays with one campaign. The `!` relies on the route having an
   * `id` parameter.
   */
  private readonly campaignId = inject(ActivatedRoute).snapshot.paramMap.get('id')!;

  /** Loads the campaign. If this fails, the page still displays the assignments. */
  private readonly loadedCampaign = pageResource({
    load: () => this.campaignService.getCampaign(this.campaignId, false),
    hidesErrorDialog: true,
  });
  /** The loaded campaign. While it's being reloaded, the previous value is displayed. */
  protected readonly campaign = linkedSignal<Campaign | undefined, Campaign | undefined>({
    source: this.loadedCampaign.value,
    // Without the fallback, `canEdit` would turn false during a reload, and the list would jump up
    // and down as the button disappeared and came back.
    computation: (loaded, before) => loaded ?? before?.value,
  });
  /**
   * False until a campaign has loaded. A scheduled campaign or one with a failed snapshot can be
   * edited, but one that is in process, paused, cancelled or closed can't.
   */
  protected readonly canEdit = computed(() =>
    editableStatuses.includes(this.campaign()?.campaignStatus),
  );
  protected readonly assignments = unpagedList({
    // Load the campaign first, because it determines whether the "Edit Campaign" button is
    // displayed. If the button appeared after the assignments, it would push them down, and the
    // user might tap the wrong one.
    query: () => !this.loadedCampaign.isLoading() || undefined,
    // The query above is true once the campaign request has ended and undefined until then. A
    // failed request has ended too, so the assignments load even without the campaign.
    load: () =>
      this.governance.getCampaignAssignments(this.campaignId).pipe(showListError(this.utility)),
    id: ({ id }) => id,
    // `join` turns missing values into empty strings, so an assignment without a user or request
    // gets a shorter text instead of one with the word "undefined" in it.
    text: (row) =>
      [assignmentTitle(row), row.user?.name, row.request?.requestingUserDisplayName].join(' '),
  });

  constructor() {
    addIcons({ createOutline, documentTextOutline });
    // With a function instead of a path, the target is chosen only when the user goes back.
    onBackButton(() => goToPreviousPage(this.router, CAMPAIGN_DASHBOARD));
  }

  protected goToDetail() {
    void this.router.navigateByUrl(`/ag/campaign/detail/${this.campaignId}`);
  }

  /**
   * Starts the draft under exactly the URL that is opened next, and before the navigation, so the
   * new draft exists when the wizard is created.
   */
  protected goToEdit() {
    this.drafts.startNewDraft(campaignWizardUrl(this.campaignId));
    void this.router.navigateByUrl(campaignWizardUrl(this.campaignId));
  }

  protected openAssignmentDetail({ id }: Assignment) {
    void this.router.navigateByUrl(`/ag/v3/assignments/${id}`);
  }
}
