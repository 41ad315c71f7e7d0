import { Component, inject, signal } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { addIcons } from 'ionicons';
import { add, closeOutline } from 'ionicons/icons';
import { map, of, tap, timer, type Observable } from 'rxjs';
import { GssService } from '../../core/api/groups/gss.service';
import { userReference, type UserRow } from '../../core/api/users/user-record';
import { whileOnScreen } from '../../core/events/on-screen';
import { UtilityService } from '../../core/feedback/utility.service';
import { throwIfRefused } from '../../core/http/outcome';
import { pageAction } from '../../core/http/page-action';
import { UserService } from '../../core/people/user.service';
import { DraftStore } from '../../core/storage/draft-store';
import { StorageService } from '../../core/storage/storage.service';
import { MessageConstants } from '../../core/constants/message-constants';
import { StorageKeys } from '../../core/constants/storage-keys';
import { onContentsChange, DIRECTORY_DELAY } from '../../shared/groups/contents-change';
import { GROUP_LIST } from '../../shared/groups/stored-group';
import { routeGroup } from '../route-group';
import { GroupTitleBarComponent } from '../group-title-bar.component';
import { changeOwners } from '../owners-change';
import { primaryOwnerDialog } from './owner-chooser';
import { peopleList } from './people-list';
import { loadOwnersPage } from './people-pages';
import { PeopleScreenComponent } from './people-screen.component';
import { isPrimary } from './primary-owner';

@Component({
  selector: 'app-owners',
  imports: [GroupTitleBarComponent, IonIcon, PeopleScreenComponent],
  template: `
    <app-people-screen
      searchPlaceholder="Search Owners"
      listsOwners
      canSetPrimary
      [people]="owners"
      (setAsPrimary)="setAsPrimaryOwner($event)"
    >
      <app-group-title-bar
        titleBar
        [heading]="routeGroup.title()"
        [subtitle]="count() ? count() + ' Owners' : ''"
      />
      <ng-container bottomTabs>
        <button [disabled]="!ownerGuids()" (click)="openPage('add')">
          <ion-icon name="add" aria-hidden="true" />Add
        </button>
        <button (click)="openPage('edit')">
          <ion-icon name="close-outline" aria-hidden="true" />Remove
        </button>
        <button
          [disabled]="owners.isWaiting() || !owners.rows().length"
          (click)="presentOwnerModal()"
        >
          <ion-icon
            src="assets/images/svg/group-self-service/owners-no-padding.svg"
            aria-hidden="true"
          />Change Primary
        </button>
      </ng-container>
    </app-people-screen>
  `,
})
export class OwnersPage {
  private readonly drafts = inject(DraftStore);
  private readonly gss = inject(GssService);
  private readonly storage = inject(StorageService);
  private readonly utility = inject(UtilityService);
  private readonly choosePrimaryOwner = primaryOwnerDialog();
  private readonly saving = pageAction(() => this.routeGroup.title());

  protected readonly routeGroup = routeGroup();
  protected readonly group = this.routeGroup.group;
  /** Number of all owners, even while search results are displayed. */
  protected readonly count = signal(0);
  /**
   * GUIDs of all owners. These users can't be added again, so the "Add" button is disabled until
   * the GUIDs have loaded.
   */
  protected readonly ownerGuids = signal<string[] | undefined>(undefined);
  protected readonly owners = peopleList((search, pageNumber) =>
    loadOwnersPage(this.gss, this.group().id, search, pageNumber).pipe(
      tap(({ count, guids }) => {
        if (!search.text) this.count.update((known) => known || count);
        // Some servers return only the owners that match the search, so don't replace the complete
        // list.
        if (!search.text || !this.ownerGuids()) this.ownerGuids.set(guids ?? []);
      }),
    ),
  );

  constructor() {
    addIcons({ add, closeOutline });
    onContentsChange(
      () => this.group().id,
      () => {
        this.storage.localRemove(StorageKeys.GROUP_OWNERS_UPDATED);
        this.count.set(0);
        this.owners.reload();
      },
    );
    whileOnScreen(() => {
      const wasChanged = this.storage.localGet(StorageKeys.GROUP_OWNERS_UPDATED);
      this.storage.localRemove(StorageKeys.GROUP_OWNERS_UPDATED);
      this.count.set(0);
      if (wasChanged)
        this.ownerGuids.set(this.storage.localGet(StorageKeys.OWNER_GUIDS_TO_EXCLUDE));
      const directoryDelay: Observable<number> = wasChanged ? timer(DIRECTORY_DELAY) : of(0);
      return directoryDelay.subscribe(() => this.owners.loadIfNotSearched());
    });
  }

  protected async presentOwnerModal() {
    const owner = await this.choosePrimaryOwner(this.owners.rows());
    if (owner) await this.setAsPrimaryOwner(owner);
  }

  protected async setAsPrimaryOwner(owner: UserRow) {
    const saved = await this.saving.run(() =>
      changeOwners(this.gss, this.routeGroup, { primaryOwner: userReference(owner) }).pipe(
        map((reply) => throwIfRefused(reply)),
      ),
    );
    if (!saved) return;

    this.gss.updateGroups = true;
    for (const previousPrimary of this.owners.rows().filter(isPrimary)) {
      this.owners.update(previousPrimary, { ordinal: 2 });
    }
    this.owners.update(owner, { ordinal: UserService.PRIMARY_OWNER });
    await this.saving.showOutcome(MessageConstants.SUCCESS);
  }

  protected openPage(page: 'add' | 'edit') {
    const listed = this.owners.rows().flatMap(({ objectGUID }) => objectGUID || []);
    const guids = this.ownerGuids();
    const knownGuids = guids && [...new Set([...guids, ...listed])];
    this.storage.localSet(StorageKeys.OWNER_GUIDS_TO_EXCLUDE, knownGuids);
    this.gss.selectedGroup = this.group();
    void this.drafts.navigateWithNewDraft([GROUP_LIST, this.group().id, 'owners', page]);
  }
}
