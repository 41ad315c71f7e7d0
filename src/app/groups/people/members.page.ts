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
import { groupInHand } from '../group-in-hand';
import { GroupTitleBarComponent } from '../group-title-bar.component';
import { peopleList } from './people-list';
import { quickMembersPage } from './people-pages';
import { PeopleScreenComponent } from './people-screen.component';

/** A group's members. */
@Component({
  selector: 'app-members',
  imports: [GroupTitleBarComponent, IonIcon, PeopleScreenComponent],
  template: `
    <app-people-screen searchFor="Search Members" [people]="members">
      <app-group-title-bar
        titleBar
        [heading]="inHand.title()"
        [note]="count() > 0 ? count() + ' Members' : ''"
      />
      <ng-container bottomTabs>
        <button
          [disabled]="members.isLoadingFirstPage() && ownCount() === undefined"
          (click)="goToAddTab()"
        >
          <ion-icon name="add" aria-hidden="true" />Add
        </button>
        <button (click)="goToEditMembers()">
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

  protected readonly inHand = groupInHand();
  protected readonly group = this.inHand.group;
  /** What the group's page has counted stands until this one has counted itself. */
  private readonly countBefore = signal(0);
  protected readonly ownCount = signal<number | undefined>(undefined);
  protected readonly count = computed(() => this.ownCount() ?? this.countBefore());
  /** They aren't offered for adding, also while a search shows others. */
  private readonly listed = new Set<string>();
  protected readonly members = peopleList((search, pageNumber) =>
    quickMembersPage(this.gss, this.group().id, search, pageNumber).pipe(
      tap(({ count, rows }) => {
        for (const { objectGUID } of rows) if (objectGUID) this.listed.add(objectGUID);
        if (!search.text) this.note(count);
      }),
    ),
  );

  constructor() {
    addIcons({ add, closeOutline });
    onContentsChange(
      () => this.group().id,
      () => {
        this.forget();
        this.members.reload();
      },
    );
  }

  ionViewWillEnter() {
    this.countBefore.set(Number(this.storage.localGet(StorageKeys.GROUP_MEMBERS_COUNT)));
    this.forget();
    this.members.sortBy.set(OwnerSortOptions.sortList[0]);
    this.members.start();
  }

  private forget() {
    this.ownCount.set(undefined);
    this.listed.clear();
  }

  private note(count: number) {
    this.ownCount.update((known) => known ?? count);
    const { memberCount = -1 } = this.group();
    // The list of groups shows it too.
    if (![-1, count].includes(memberCount)) this.inHand.change({ memberCount: count });
  }

  protected goToAddTab() {
    const listed = [...this.listed];
    this.gss.memberGuidsToExclude = listed;
    this.storage.localSet(StorageKeys.GUIDS_TO_EXCLUDE, listed);
    this.goTo('add');
  }

  protected goToEditMembers() {
    this.gss.groupMembershipUsers = this.members.rows();
    this.goTo('edit');
  }

  private goTo(page: 'add' | 'edit') {
    this.gss.selectedGroup = this.group();
    void this.drafts.navigateWithNewDraft([GROUP_LIST, this.group().id, 'members', page]);
  }
}
