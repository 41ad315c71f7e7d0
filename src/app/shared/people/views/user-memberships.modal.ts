/*
 * Loads the groups of a user and derives the visible list in two steps: `groupMemberships`
 * prepares and sorts the loaded groups, then `found` narrows them by the search text. The sort
 * order lives in two signals, `tmpSortBy` for the option being chosen and `sortBy` for the one in
 * force, and `applySort` copies the first to the second. Choosing an option therefore doesn't move
 * the list until it is applied.
 */
import { Component, computed, inject, input, signal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonItem } from '@ionic/angular/ion-item';
import { IonModalToken } from '@ionic/angular/ion-modal-token';
import { IonRadio } from '@ionic/angular/ion-radio';
import { IonRadioGroup } from '@ionic/angular/ion-radio-group';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { GssService } from '../../../core/api/groups/gss.service';
import { pageResource } from '../../../core/http/page-resource';
import { ModulesHeaderComponent } from '../../headers/modules-header.component';
import { LoadFailedComponent } from '../../list/load-failed.component';
import { ScrollToHideDirective } from '../../list/scroll-to-hide.directive';
import { SearchFieldComponent } from '../../list/search-field.component';
import { GroupMembershipListComponent } from '../../groups/group-membership-list.component';
import {
  groupParamNames,
  imageOfGroup,
  sortMemberships,
  userMemberships,
  type GroupParam,
} from './user-memberships';
import { DialogFrameComponent } from '../../forms/dialog-frame.component';

/** Lists the groups of a user, which can be searched and sorted. */
@Component({
  selector: 'app-user-memberships',
  imports: [
    DialogFrameComponent,
    GroupMembershipListComponent,
    IonButton,

    IonContent,
    IonHeader,
    IonIcon,
    IonItem,
    IonRadio,
    IonRadioGroup,

    IonToolbar,
    LoadFailedComponent,
    ModulesHeaderComponent,
    ScrollToHideDirective,
    SearchFieldComponent,
  ],
  templateUrl: './user-memberships.modal.html',
  // The buttons use the color of this dialog's own header, not of the module below the dialog.
  host: { 'data-module': 'general' },
  styles: `
    hgroup {
      flex: 1;
      min-width: 0;
      padding-top: var(--space-2);
      overflow-wrap: anywhere;
    }
    h1 {
      font-size: min(var(--text-xl), 6.5vw);
      text-wrap: balance;
    }
    .is-active {
      --background: var(--fill);
    }
  `,
})
export class UserMembershipsModal {
  private readonly gss = inject(GssService);
  protected readonly dialog = inject(IonModalToken);

  readonly connectorId = input(1);
  readonly userId = input.required<string>();
  /** Name and account of the user. */
  readonly name = input('');

  /**
   * The search text and the sort order aren't among the parameters, because both work on the list
   * that has already been loaded.
   */
  protected readonly memberships = pageResource({
    params: () => ({ connectorId: this.connectorId(), userId: this.userId() }),
    load: (params) => this.gss.getUserMemberships(params.connectorId, params.userId),
  });

  /**
   * Templates can reach only members of the class, so the imported constant is exposed here.
   */
  protected readonly groupParamNames = groupParamNames;
  protected readonly searchInput = signal('');
  /** Undefined while the groups are in the order in which the server returned them. */
  private readonly sortBy = signal<GroupParam | undefined>(undefined);
  /**
   * Nothing in this class sets `sortBy` back to undefined, so once a sort has been applied this
   * stays true for as long as the dialog exists.
   */
  protected readonly areMembershipsSorted = computed(() => !!this.sortBy());
  /**
   * Holds a whole option, not just its field name, and starts with "Group Type". Applying without
   * choosing therefore sorts by group type.
   */
  protected readonly tmpSortBy = signal<GroupParam>(groupParamNames[0]);
  protected readonly isSortEnabled = signal(false);

  /**
   * Works on copies, so the loaded groups keep their content and order. `sortMemberships` returns
   * a new array and counts a missing member number as 0: groups with 5, no and 2 members come out
   * as none, 2, 5. Before loading, the list is empty.
   */
  protected readonly groupMemberships = computed(() => {
    const groups = this.memberships.value()?.membershipList;
    const shown = (groups ?? []).map((group) => ({
      ...group,
      showGroup: true,
      image: imageOfGroup(group),
    }));
    const sortBy = this.sortBy();
    return sortBy ? sortMemberships(shown, sortBy) : shown;
  });
  /**
   * Separate from the sorting, so that typing filters the cached result of `groupMemberships`
   * without sorting again. An empty search text is contained in any text, so it keeps the whole
   * list.
   */
  protected readonly found = computed(() =>
    userMemberships(this.groupMemberships(), this.searchInput()),
  );

  /**
   * Puts the pending option in force, which recomputes the list, and then switches the sort mode
   * off.
   */
  protected applySort() {
    this.sortBy.set(this.tmpSortBy());
    this.isSortEnabled.set(false);
  }
}
