/*
 * Lists a group's members with their number, and opens the pages for adding and removing members.
 * The number first comes from storage and is replaced by the one that arrives with an unfiltered
 * member page. That loaded number is also written back to the group record if it differs. Entering
 * the page or a change of the group's contents discards the loaded number, so the next unfiltered
 * response sets it again.
 */
import { Component, computed, inject, signal } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { addIcons } from 'ionicons';
import { add, closeOutline } from 'ionicons/icons';
import { tap } from 'rxjs';
import { GssService } from '../../core/api/groups/gss.service';
import { OwnerSortOptions } from '../../core/people/group-owner';
import { DraftStore } from '../../core/storage/draft-store';
import { StorageService } from '../../core/storage/storage.service';
import { StorageKeys } from '../../core/constants/storage-keys';
import { onContentsChange } from '../../shared/groups/contents-change';
import { GROUP_LIST } from '../../shared/groups/stored-group';
import { routeGroup } from '../route-group';
import { GroupTitleBarComponent } from '../group-title-bar.component';
import { peopleList } from './people-list';
import { membersPageWithCount } from './people-pages';
import { PeopleScreenComponent } from './people-screen.component';

@Component({
  selector: 'app-members',
  imports: [GroupTitleBarComponent, IonIcon, PeopleScreenComponent],
  template: `
    <app-people-screen searchPlaceholder="Search Members" [people]="members">
      <app-group-title-bar
        titleBar
        [heading]="routeGroup.title()"
        [subtitle]="count() > 0 ? count() + ' Members' : ''"
      />
      <ng-container bottomTabs>
        <button (click)="openPage('add')"><ion-icon name="add" aria-hidden="true" />Add</button>
        <button (click)="openPage('edit')">
          <ion-icon name="close-outline" aria-hidden="true" />Remove
        </button>
      </ng-container>
    </app-people-screen>
  `,
})
export class MembersPage {
  private readonly drafts = inject(DraftStore);
  private readonly gss = inject(GssService);
  private readonly storage = inject(StorageService);

  protected readonly routeGroup = routeGroup();
  protected readonly group = this.routeGroup.group;
  /**
   * Number of members according to the page that opened this one. Displayed until the members have
   * loaded.
   */
  private readonly storedCount = signal(0);
  protected readonly loadedCount = signal<number | undefined>(undefined);
  /**
   * A loaded count of 0 counts as known and wins over the stored one. With 12 stored and 0 loaded,
   * the result is 0, and the subtitle disappears.
   */
  protected readonly count = computed(() => this.loadedCount() ?? this.storedCount());
  protected readonly members = peopleList((search, pageNumber) =>
    membersPageWithCount(this.gss, this.group().id, search, pageNumber).pipe(
      tap(({ count }) => {
        // A search response is skipped, because its count may cover only the matches and would
        // replace the group's total.
        if (!search.text) this.updateMemberCount(count);
      }),
    ),
  );

  constructor() {
    addIcons({ add, closeOutline });
    onContentsChange(
      () => this.group().id,
      () => {
        // Without this reset, `updateMemberCount` would keep the old number when the reloaded
        // members arrive.
        this.loadedCount.set(undefined);
        this.members.reload();
      },
    );
  }

  ionViewWillEnter() {
    // A missing value becomes 0 or NaN. Neither is greater than 0, so the subtitle stays empty
    // until the members load.
    this.storedCount.set(Number(this.storage.localGet(StorageKeys.GROUP_MEMBERS_COUNT)));
    this.loadedCount.set(undefined);
    this.members.sortBy.set(OwnerSortOptions.sortList[0]);
    this.members.loadIfNotSearched();
  }

  private updateMemberCount(count: number) {
    // The first count after a reset stays, so later pages don't change the displayed number.
    this.loadedCount.update((current) => current ?? count);
    // A missing count is treated as -1, and such a record isn't changed. If the record says 12 and
    // the response says 15, the record becomes 15. If both say 15, nothing is written.
    const { memberCount = -1 } = this.group();
    // Update the number in the list of groups too.
    if (![-1, count].includes(memberCount)) this.routeGroup.change({ memberCount: count });
  }

  protected openPage(page: 'add' | 'edit') {
    // Set before navigating, so that the group is in the service by the time the next page is
    // created.
    this.gss.selectedGroup = this.group();
    void this.drafts.navigateWithNewDraft([GROUP_LIST, this.group().id, 'members', page]);
  }
}
