/*
 * Offers a searchable, sortable list of roles and passes the chosen one on to the next page. The
 * search text and the sort option are signals that form the query of the paged list, so changing
 * either loads it again. The choice lives in the flow's draft until the user continues, and is
 * then written to local storage, where the summary page reads it.
 */
import { Component, inject, signal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonItem } from '@ionic/angular/ion-item';
import { map, tap } from 'rxjs';
import { plainText } from '../../core/formats/plain-text';
import { showError } from '../../core/feedback/show-error';
import { UtilityService } from '../../core/feedback/utility.service';
import { StorageService } from '../../core/storage/storage.service';
import { StorageKeys } from '../../core/constants/storage-keys';
import { ListPageComponent } from '../../shared/list/list-page.component';
import { ListRowDirective } from '../../shared/list/list-slots.directive';
import { pagedList } from '../../shared/list/paged-list';
import { SearchFieldComponent } from '../../shared/list/search-field.component';
import { SortButtonComponent } from '../../shared/list/sort-button.component';
import { lifecycleUrl } from '../flow-addresses';
import { LifecycleFlow } from '../lifecycle-flow';
import type { TransferRole } from './transfer-role';
import { TransferUserService } from './transfer-user.service';

/** Page for selecting the new role of a transferred user. */
@Component({
  selector: 'app-user-role-list',
  imports: [
    IonButton,
    IonIcon,
    IonItem,
    ListPageComponent,
    ListRowDirective,
    SearchFieldComponent,
    SortButtonComponent,
  ],
  templateUrl: './user-role-list.page.html',
  styleUrl: './user-role-list.page.scss',
})
export class UserRoleListPage {
  private readonly storage = inject(StorageService);
  private readonly transfers = inject(TransferUserService);
  private readonly utility = inject(UtilityService);
  private readonly flow = new LifecycleFlow();

  protected readonly sortOptions = [
    { text: 'Display Name', sortByName: true },
    { text: 'Description', sortByName: false },
  ];
  /**
   * Holds one of the objects from sortOptions, so that field has to be initialized first.
   */
  protected readonly selectedSort = signal(this.sortOptions[0]);
  /**
   * Undefined until the user selects a role.
   */
  protected readonly tmpSelectedRole = this.flow.draft.field<TransferRole | undefined>(
    'role',
    () => undefined,
  );
  /** Stored as an object, because a new object reloads the list even if its text is the same. */
  private readonly searchRequest = signal({ text: '' });
  protected readonly availableRoles = pagedList<
    { text: string; sortByName: boolean },
    TransferRole
  >({
    // Reads both signals, which makes the list depend on them.
    query: () => ({ ...this.searchRequest(), sortByName: this.selectedSort().sortByName }),
    // The last argument is fixed, so both sort options are ascending. An error is shown here and
    // still reaches the list.
    load: ({ text, sortByName }, pageNumber) =>
      this.transfers.getRoles(text, pageNumber, sortByName, true).pipe(
        map(({ roles: rows, maxPageNumber }) => ({ rows, maxPageNumber })),
        tap({ error: (error) => showError(this.utility, error) }),
      ),
    id: ({ id }) => id,
    // The description may contain HTML, so it is reduced to plain text before it is joined to the
    // name.
    text: ({ displayName, description }) => [displayName, plainText(description)].join(' '),
  });

  protected search(text: string) {
    this.searchRequest.set({ text });
  }

  /**
   * Compares IDs, because a reloaded list contains new objects for the same roles.
   */
  protected isChosen({ id }: TransferRole) {
    return id === this.tmpSelectedRole()?.id;
  }

  /** Stores the selected role, and opens the next page. */
  protected async goToActionExecution() {
    const role = this.tmpSelectedRole();
    // Also rejects a role with the ID 0, which stands for no role. storedRole() would ignore such
    // a role later.
    if (!role?.id) return this.utility.displayErrorAlert('Please, select a role to continue');
    // Must happen before the navigation, because the summary page reads the role when it is
    // entered.
    this.storage.localSet(StorageKeys.TRANFER_USER_SELECTED_ROLE, role);
    const { menuEntry } = this.flow;
    // A transfer continues to the summary, while other sub-modules follow the redirect address of
    // their menu entry.
    const next = menuEntry.subModule === 'transfer' ? 'summary-action' : menuEntry.redirectUrl;
    await this.flow.goToNextStep(lifecycleUrl(menuEntry, next));
  }
}
