/*
 * Lists a group's owners with their number, changes the primary owner, and opens the pages for
 * adding and removing owners. A new primary owner comes either directly from a row or from the
 * selection dialog, and both ways end in `setAsPrimaryOwner`. After a successful save, the loaded
 * rows are adjusted in place instead of being loaded again. The count is taken from unfiltered
 * responses and set to 0 whenever it has to be determined anew.
 */
import { Component, inject, signal } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { addIcons } from 'ionicons';
import { add, closeOutline } from 'ionicons/icons';
import { map, tap } from 'rxjs';
import { GssService } from '../../core/api/groups/gss.service';
import { userReference, type UserRow } from '../../core/api/users/user-record';
import { UtilityService } from '../../core/feedback/utility.service';
import { throwIfRefused } from '../../core/http/outcome';
import { pageAction } from '../../core/http/page-action';
import { UserService } from '../../core/people/user.service';
import { DraftStore } from '../../core/storage/draft-store';
import { MessageConstants } from '../../core/constants/message-constants';
import { onContentsChange } from '../../shared/groups/contents-change';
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
        <button (click)="openPage('add')"><ion-icon name="add" aria-hidden="true" />Add</button>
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
  private readonly utility = inject(UtilityService);
  /**
   * Created in a field initializer, because `primaryOwnerDialog` calls `inject`, which needs the
   * injection context of the construction.
   */
  private readonly choosePrimaryOwner = primaryOwnerDialog();
  private readonly saving = pageAction(() => this.routeGroup.title());

  protected readonly routeGroup = routeGroup();
  protected readonly group = this.routeGroup.group;
  /** Number of all owners, even while search results are displayed. */
  protected readonly count = signal(0);
  protected readonly owners = peopleList((search, pageNumber) =>
    loadOwnersPage(this.gss, this.group().id, search, pageNumber).pipe(
      tap(({ count }) => {
        // 0 stands for unknown here. The first count of an unfiltered response stays until the
        // next reset, so later pages and searches don't change it.
        if (!search.text) this.count.update((known) => known || count);
      }),
    ),
  );

  constructor() {
    addIcons({ add, closeOutline });
    onContentsChange(
      () => this.group().id,
      () => {
        // Reset before reloading, because a count other than 0 would block the new one. After
        // adding two owners to five, the subtitle would still say 5.
        this.count.set(0);
        this.owners.reload();
      },
    );
  }

  ionViewWillEnter() {
    this.count.set(0);
    this.owners.loadIfNotSearched();
  }

  protected async presentOwnerModal() {
    // The dialog offers only the rows that are loaded now. During a search, these are the search
    // results.
    const owner = await this.choosePrimaryOwner(this.owners.rows());
    // There is no owner if the dialog was cancelled or the present primary owner was kept, and
    // then no request is sent.
    if (owner) await this.setAsPrimaryOwner(owner);
  }

  protected async setAsPrimaryOwner(owner: UserRow) {
    // Only the primary owner is passed. `changeOwners` fills in the group's present description
    // and expiration date, because its request always contains them.
    const saved = await this.saving.run(() =>
      changeOwners(this.gss, this.routeGroup, { primaryOwner: userReference(owner) }).pipe(
        map((reply) => throwIfRefused(reply)),
      ),
    );
    // Without a successful save, the rows keep their ordinals, so the list goes on showing the
    // previous primary owner.
    if (!saved) return;

    this.gss.updateGroups = true;
    // The previous primary owner is changed before the new one. In the other order, this filter
    // could also match the new primary owner and set the ordinal back to 2. `filter` returns a
    // separate array, so updating rows inside the loop doesn't disturb the iteration.
    for (const previousPrimary of this.owners.rows().filter(isPrimary)) {
      this.owners.update(previousPrimary, { ordinal: 2 });
    }
    this.owners.update(owner, { ordinal: UserService.PRIMARY_OWNER });
    // The rows are already up to date at this point, so the list behind the message shows the new
    // primary owner.
    await this.saving.showOutcome(MessageConstants.SUCCESS);
  }

  protected openPage(page: 'add' | 'edit') {
    this.gss.selectedGroup = this.group();
    // Starts a new draft, so that people chosen in an earlier visit aren't carried over. The
    // promise is deliberately not awaited, since nothing here depends on the end of the
    // navigation.
    void this.drafts.navigateWithNewDraft([GROUP_LIST, this.group().id, 'owners', page]);
  }
}
