/*
 * Loads campaign counts and permissions separately, so one can fail without the other, and offers
 * rows that lead to the campaign and import pages. Each successful answer replaces the displayed
 * counts, and a failed one leaves them as they are. If the failure carries no message from the
 * server, the page goes back to the main menu, unless the session has ended. Choosing a status
 * stores it for the list page before that page is opened.
 */
import { Component, inject, linkedSignal } from '@angular/core';
import { Router } from '@angular/router';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonItem } from '@ionic/angular/ion-item';
import { IonLabel } from '@ionic/angular/ion-label';
import { IonList } from '@ionic/angular/ion-list';
import { IonSkeletonText } from '@ionic/angular/ion-skeleton-text';
import { addIcons } from 'ionicons';
import { addCircle, calendar, closeCircle, list, lockClosed, pauseCircle } from 'ionicons/icons';
import { map, tap } from 'rxjs';
import { onBackButton } from '../core/events/on-screen';
import { pageResource } from '../core/http/page-resource';
import { isSessionOver, Refusal } from '../core/http/outcome';
import { DraftStore } from '../core/storage/draft-store';
import { StorageService } from '../core/storage/storage.service';
import { StorageKeys } from '../core/constants/storage-keys';
import { LoadFailedComponent } from '../shared/list/load-failed.component';
import { CAMPAIGNS_NOT_AVAILABLE, campaignStatusNames, CampaignStatus } from './campaign';
import { CampaignService } from './campaign.service';
import { failWithServerMessage } from './fail-with-server-message';

type Counts = Map<CampaignStatus, number>;

/**
 * Returns the server's error message. If the server didn't send one, the message says that the
 * campaign module isn't available.
 */
const errorTextOf = (error: unknown) =>
  error instanceof Refusal ? error.message : CAMPAIGNS_NOT_AVAILABLE;

const statusRow = (status: CampaignStatus, icon: string, color: string) => ({
  status,
  label: campaignStatusNames[status],
  icon,
  color,
});

/**
 * Shows how many campaigns have each status, and has buttons for creating campaigns and imports.
 */
@Component({
  selector: 'app-campaign-dashboard',
  imports: [IonContent, IonIcon, IonItem, IonLabel, IonList, IonSkeletonText, LoadFailedComponent],
  templateUrl: './campaign-dashboard.page.html',
  styles: `
    /* Prevents the placeholder from being higher than the heading that replaces it. */
    .section ion-skeleton-text {
      display: inline-block;
      margin: 0;
      vertical-align: middle;
    }
    .tally ion-skeleton-text {
      width: 1.5rem;
    }
  `,
})
export class CampaignDashboardPage {
  private readonly campaignService = inject(CampaignService);
  private readonly router = inject(Router);
  private readonly storage = inject(StorageService);
  private readonly drafts = inject(DraftStore);

  /**
   * Buttons that are labeled only "Create" or "List". Screen readers also read `what`, because
   * users may not hear the heading above the button.
   */
  protected readonly creationSections = [
    {
      title: 'Campaign Import Mappings',
      rows: [
        {
          label: 'Create',
          what: 'import mapping',
          icon: 'add-circle',
          color: 'success',
          page: 'assignment-import/create',
        },
        {
          label: 'List',
          what: 'import mappings',
          icon: 'list',
          color: 'medium',
          page: 'assignment-import',
        },
      ],
    },
    {
      title: 'Create and Schedule Campaigns',
      rows: [
        { label: 'Create', what: 'campaign', icon: 'add-circle', color: 'success', page: 'create' },
      ],
    },
  ];
  protected readonly statusSections = [
    {
      title: 'Manage Campaign',
      rows: [
        statusRow(CampaignStatus.SCHEDULED, 'calendar', 'primary'),
        statusRow(CampaignStatus.IN_PROCESS, 'add-circle', 'success'),
        statusRow(CampaignStatus.PAUSED, 'pause-circle', 'warning'),
        statusRow(CampaignStatus.CANCELLED, 'close-circle', 'danger'),
        statusRow(CampaignStatus.SNAPSHOT_FAILED, 'close-circle', 'danger'),
      ],
    },
    {
      title: 'Finalized Campaign',
      rows: [statusRow(CampaignStatus.CLOSED, 'lock-closed', 'medium')],
    },
  ];

  /**
   * Fails without a dialog, unlike the counts below, whose error text is displayed to the user.
   */
  protected readonly permissions = pageResource({
    load: () => this.campaignService.getCampaignPermissions(),
    hidesErrorDialog: true,
  });
  /**
   * The order of the operators matters: `tap` comes last so that it sees the error as
   * `failWithServerMessage` passes it on. If a status occurred twice in the answer, the later
   * count would win in the map.
   */
  protected readonly counts = pageResource({
    load: () =>
      this.campaignService.getCampaignCount(false).pipe(
        map((counts) => new Map(counts.map((each) => [each.campaignStatus, each.count]))),
        failWithServerMessage('message'),
        tap({ error: (error) => this.leaveIfUnavailable(error) }),
      ),
    failureText: errorTextOf,
  });
  /**
   * Number of campaigns in each status. If they can't be reloaded, the previous numbers are
   * displayed.
   */
  protected readonly displayedCounts = linkedSignal<Counts | undefined, Counts>({
    source: this.counts.value,
    // If there is no loaded value, the previous map stays: with 48 closed campaigns before a
    // failed reload, the row still says 48. A new map replaces the old one completely, so a status
    // that it lacks loses its number. The empty map is used only until the first load succeeds.
    computation: (counts, before) => counts ?? before?.value ?? new Map(),
  });

  constructor() {
    // Registers the icons under names such as `add-circle`, which the sections above use. An icon
    // for a new row must be added here too, or the row is displayed without it.
    addIcons({ addCircle, calendar, closeCircle, list, lockClosed, pauseCircle });
    onBackButton('/mainmenu');
  }

  /**
   * Compares the text, so a `Refusal` with its own message keeps the page open. An ended session
   * is excluded, because it says nothing about whether the module is available.
   */
  private leaveIfUnavailable(error: unknown) {
    if (errorTextOf(error) === CAMPAIGNS_NOT_AVAILABLE && !isSessionOver(error))
      void this.router.navigateByUrl('/mainmenu');
  }

  protected open(page: string) {
    void this.drafts.navigateWithNewDraft([`/ag/campaign/${page}`]);
  }

  /**
   * The status must be stored before the navigation, because the list page reads it while it's
   * being created and each time it's entered.
   */
  protected showCampaigns(status: CampaignStatus) {
    this.storage.localSet(StorageKeys.SELECTED_CAMPAIGN_STATUS, String(status));
    this.open('list');
  }
}
