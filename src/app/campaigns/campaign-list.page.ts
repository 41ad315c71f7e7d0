/*
 * Reads the chosen status from storage, loads the matching campaigns as rows, and then searches
 * and sorts them on the client. The heading and the text for an empty list are derived from the
 * status signal, which is read from storage again whenever the page is entered. If loading fails,
 * the page reports the error and goes back, unless the session has ended.
 */
import { Component, computed, inject, signal, viewChild } from '@angular/core';
import { Router } from '@angular/router';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonItem } from '@ionic/angular/ion-item';
import { addIcons } from 'ionicons';
import { chevronForward } from 'ionicons/icons';
import { map, tap } from 'rxjs';
import { onBackButton } from '../core/events/on-screen';
import { showError } from '../core/feedback/show-error';
import { UtilityService } from '../core/feedback/utility.service';
import { isSessionOver } from '../core/http/outcome';
import { StorageService } from '../core/storage/storage.service';
import { StorageKeys } from '../core/constants/storage-keys';
import { goToPreviousPage } from '../shared/forms/previous-page';
import { ListPageComponent } from '../shared/list/list-page.component';
import { ListRowDirective } from '../shared/list/list-slots.directive';
import { savedSearch } from '../shared/list/saved-search';
import { SearchFieldComponent } from '../shared/list/search-field.component';
import { SortButtonComponent } from '../shared/list/sort-button.component';
import { unpagedList } from '../shared/list/unpaged-list';
import {
  CAMPAIGN_DASHBOARD,
  CAMPAIGNS_NOT_LOADED,
  campaignStatusNames,
  CampaignStatus,
} from './campaign';
import { filterAndSort, campaignSorts, toRow, type CampaignRow } from './campaign-rows';
import { CampaignService } from './campaign.service';

/**
 * Lists the campaigns with the status that the user selected on the dashboard. Without a selected
 * status, it lists all campaigns.
 */
@Component({
  selector: 'app-campaign-list',
  imports: [
    IonIcon,
    IonItem,
    ListPageComponent,
    ListRowDirective,
    SearchFieldComponent,
    SortButtonComponent,
  ],
  templateUrl: './campaign-list.page.html',
})
export class CampaignListPage {
  private readonly campaignService = inject(CampaignService);
  private readonly router = inject(Router);
  private readonly storage = inject(StorageService);
  private readonly utility = inject(UtilityService);
  private readonly searchField = viewChild.required(SearchFieldComponent);

  protected readonly sorts = campaignSorts;
  protected readonly sort = signal(campaignSorts[0]);
  protected readonly searchText = savedSearch(this.searchField);
  /**
   * `storedStatus` uses `storage`, so this field must stay below that one.
   */
  private readonly status = signal(this.storedStatus());
  protected readonly heading = computed(() => {
    const status = this.status();
    // Compares with undefined because 0 is a valid status, the one of scheduled campaigns.
    return status === undefined ? 'Campaigns' : `${campaignStatusNames[status]} Campaigns`;
  });

  protected readonly list = unpagedList({
    load: () =>
      this.campaignService.getCampaigns(this.status()).pipe(
        map((campaigns) => campaigns.map(toRow)),
        tap({ error: (error) => this.leaveAfterError(error) }),
      ),
    id: ({ id }) => id,
    text: ({ name, owner }) => [name, owner].join(' '),
    // Works on rows that are already loaded, so a new search or sort order needs no request.
    arrange: (rows) => filterAndSort(rows, this.searchText(), this.sort()),
  });
  /**
   * Looks at all loaded rows to tell two cases apart. If 3 campaigns are loaded and the search
   * matches none, the first text appears. If none are loaded for the closed status, the text is
   * "You have no Closed Campaigns at this moment."
   */
  protected readonly empty = computed(() =>
    this.list.all().length
      ? 'No results match your search.'
      : `You have no ${this.heading()} at this moment.`,
  );

  constructor() {
    addIcons({ chevronForward });
    onBackButton(() => this.backPage());
  }

  /**
   * Ionic can keep this page alive while another one is on top, so the constructor doesn't run on
   * each visit. Without this step, a status chosen later would be missed.
   */
  ionViewWillEnter() {
    this.status.set(this.storedStatus());
  }

  private storedStatus() {
    const stored = this.storage.localGet<number>(StorageKeys.SELECTED_CAMPAIGN_STATUS);
    // A missing or unknown value matches no status and gives undefined, which stands for all
    // campaigns.
    return Object.values(CampaignStatus).find((status) => status === stored);
  }

  private leaveAfterError(error: unknown) {
    showError(this.utility, error, CAMPAIGNS_NOT_LOADED);
    if (!isSessionOver(error)) this.backPage();
  }

  protected open({ id }: CampaignRow) {
    void this.router.navigateByUrl(`/ag/campaign/detail/${id}/dashboard`);
  }

  private backPage() {
    goToPreviousPage(this.router, CAMPAIGN_DASHBOARD);
  }
}
