import { Component, computed, inject, viewChild, type ElementRef } from '@angular/core';
import { ActivatedRoute, Router } from '@angular/router';
import { IonButton } from '@ionic/angular/ion-button';
import { IonIcon } from '@ionic/angular/ion-icon';
import { addIcons } from 'ionicons';
import { add, closeOutline, createOutline, peopleOutline, personOutline } from 'ionicons/icons';
import { titleOf, type ManagedGroup } from '../../core/api/groups/group-record';
import type { UserRow } from '../../core/api/users/user-record';
import { onBackButton } from '../../core/events/on-screen';
import { preload } from '../../core/events/preload';
import { DialogService } from '../../core/feedback/dialog.service';
import { DraftStore, savedDraft } from '../../core/storage/draft-store';
import { groupChangesKey, loadConfirmation, groupNames } from '../../shared/groups/confirm-change';
import { GroupFiltersDto, NO_GROUPS, NO_MATCH } from '../../shared/groups/group-filters';
import { GroupPickerComponent, toggledGroup } from '../../shared/groups/group-picker.component';
import { GROUP_LIST } from '../../shared/groups/stored-group';
import { HorizontalSelectedGroupListComponent } from '../../shared/groups/horizontal-selected-group-list.component';
import { ListPageComponent } from '../../shared/list/list-page.component';
import type { PagedList } from '../../shared/list/paged-list';
import { SearchFieldComponent } from '../../shared/list/search-field.component';
import { HorizontalSelectedUserListComponent } from '../../shared/people/choose/horizontal-selected-user-list.component';
import { UserRowsComponent, withoutUser } from '../../shared/people/choose/user-rows.component';
import { GssGroupListComponent } from '../list/gss-group-list.component';
import { managedGroups, modifyGroupFilters } from '../list/managed-groups';
import { bulkActions, type ActionType, type Tab } from './bulk-actions';
import { BulkChanges } from './bulk-changes';
import { BulkLists } from './bulk-lists';

const tabs = [
  { tab: 'owners', text: 'Owners', icon: personOutline },
  { tab: 'members', text: 'Members', icon: peopleOutline },
  {
    tab: 'memberships',
    text: 'Groups',
    icon: 'assets/images/svg/group-self-service/nested-group.svg',
  },
] as const;

/**
 * Page that applies one change to several groups. The user first selects the groups. If the change
 * needs it, the user then selects users or nested groups.
 */
@Component({
  selector: 'app-edit-groups',
  imports: [
    GroupPickerComponent,
    GssGroupListComponent,
    HorizontalSelectedGroupListComponent,
    HorizontalSelectedUserListComponent,
    IonButton,
    IonIcon,
    ListPageComponent,
    SearchFieldComponent,
    UserRowsComponent,
  ],
  templateUrl: './edit-groups.page.html',
  styles: `
    p {
      margin: 0;
    }
  `,
})
export class EditGroupsPage {
  private readonly dialogs = inject(DialogService);
  private readonly router = inject(Router);
  private readonly drafts = inject(DraftStore);
  private readonly searchField = viewChild.required(SearchFieldComponent);
  private readonly title = viewChild.required<ElementRef<HTMLElement>>('title');
  private readonly bulkChanges = new BulkChanges((groups) => this.deselectGroups(groups));
  protected readonly lists = new BulkLists();

  protected readonly action = bulkActions[inject(ActivatedRoute).snapshot.url.at(-1)!.path];
  protected readonly isEditAction = this.action === bulkActions['edit'];
  protected readonly tabs = tabs;

  private readonly draft = savedDraft();
  /** Search and filters of the groups. "Edit" starts with those of the list that opened it. */
  private readonly filters = this.draft.field(
    'filters',
    this.isEditAction ? modifyGroupFilters() : () => new GroupFiltersDto(),
    { memoryOnly: true },
  );
  private readonly groups = managedGroups(this.filters);
  protected readonly tab = this.draft.field<Tab>('tab', () => 'groups');
  protected readonly actionType = this.draft.field<ActionType>('actionType', () => '');
  protected readonly selectedGroups = this.draft.field('groups', (): ManagedGroup[] => []);
  protected readonly selectedMemberships = this.draft.field('nested', (): ManagedGroup[] => []);
  /** Stored only in memory, because the users' photos may exceed the storage limit. */
  protected readonly selectedUsers = this.draft.field('people', (): UserRow[] => [], {
    memoryOnly: true,
  });

  protected readonly list = computed(() => {
    if (this.tab() === 'groups') return this.groups.list as PagedList<unknown>;
    const list = this.tab() === 'memberships' ? this.lists.memberships() : this.lists.users;
    return list as PagedList<unknown>;
  });
  protected readonly isLoading = computed(
    () => this.searchField().isTyping() || this.list().isLoadingFirstPage(),
  );
  /**
   * Whether the list of groups is filtered. Users set the filter on the "Modify Group" page, which
   * opens this page.
   */
  protected readonly isFiltered = computed(
    () => this.tab() === 'groups' && this.groups.search().isFiltered,
  );
  protected readonly texts = computed(() => {
    if (this.tab() === 'groups') {
      const { body, isFiltered } = this.groups.search();
      const empty = body.searchString || isFiltered ? NO_MATCH : NO_GROUPS;
      return { search: 'Search Groups', empty };
    }
    return this.tab() === 'memberships'
      ? {
          search: 'Search Group Memberships',
          empty: 'Sorry, there were no group memberships found.',
        }
      : { search: 'Search Users', empty: 'Sorry, there were no users found.' };
  });

  protected readonly groupRows = computed(() => {
    const ids = new Set(this.selectedGroups().map(({ id }) => id));
    return this.groups.list.rows().map((row) => ({ ...row, isSelected: ids.has(row.id) }));
  });
  /**
   * The selected groups, with their data from the list of groups. `selectedGroups` may contain
   * older data, because only the list is reloaded if a change gets no response.
   */
  private readonly selectedGroupRows = computed(() => {
    const rows = new Map(this.groups.list.rows().map((row) => [row.id, row]));
    return this.selectedGroups().map((group) => rows.get(group.id) ?? group);
  });
  protected readonly selectedGroupNames = computed(() => groupNames(this.selectedGroupRows()));
  // Create a new array, because the component that displays the selection removes groups from its
  // input array.
  protected readonly selectionStrip = computed(() =>
    (this.tab() === 'groups' ? this.selectedGroupRows() : this.selectedMemberships()).map(
      (group) => ({
        ...group,
        name: titleOf(group),
      }),
    ),
  );

  constructor() {
    addIcons({ add, closeOutline, createOutline });
    preload(loadConfirmation);
    onBackButton(
      () => this.goBack(),
      () => this.tab() !== 'groups',
    );
  }

  ionViewWillEnter() {
    this.lists.reset();
    if (this.tab() === 'groups') this.searchField().reset(this.filters().searchString);
    else this.loadTab('');
    this.bulkChanges.loadAdminRights();
  }

  ionViewWillLeave() {
    this.searchField().reset();
  }

  protected search(text: string) {
    if (this.tab() !== 'groups') return this.loadTab(text);
    this.filters.update((filters) => filters.with({ searchString: text }));
  }

  protected clearFilter() {
    this.filters.update(({ searchString, sortBy, sortByAsc }) =>
      new GroupFiltersDto().with({ searchString, sortBy, sortByAsc }),
    );
  }

  protected toggleGroup(group: ManagedGroup) {
    if (this.bulkChanges.isBusy()) return;
    if (this.tab() !== 'groups')
      return this.selectedMemberships.update((all) => toggledGroup(all, group));
    const selected = toggledGroup(this.selectedGroups(), group);
    // Only one group can be renamed at a time, so the new selection replaces the previous one.
    // Users can't always deselect the previous group themselves, because a search may hide it.
    this.selectedGroups.set(this.action.step === 'rename' ? selected.slice(-1) : selected);
    this.drafts.startNewDraft(groupChangesKey(this.selectedGroups()));
  }

  protected unselectUser(user: UserRow) {
    this.selectedUsers.update((users) => withoutUser(users, user));
  }

  protected showNextStep() {
    const { step, next } = this.action;
    if (step) return void this.bulkChanges[step](this.selectedGroupRows());
    if (next) this.openTab(...next);
    // The focused button was removed together with the previous step, so focus the title.
    this.title().nativeElement.focus();
  }

  protected async openActions() {
    const chosen = await this.dialogs.showActionSheet('Actions', [
      { text: 'Change Expiration', step: 'changeExpiration' },
      { text: 'Delete Group', step: 'delete', isDestructive: true },
    ] as const);
    if (chosen) await this.bulkChanges[chosen.step](this.selectedGroupRows());
  }

  protected save() {
    const chosen = { users: this.selectedUsers(), groups: this.selectedMemberships() };
    void this.bulkChanges.save(this.selectedGroupRows(), this.tab(), this.actionType(), chosen);
  }

  protected openTab(tab: Tab, actionType = tab === this.tab() ? this.actionType() : '') {
    this.changeTab(tab, actionType);
    this.searchField().reset();
    this.loadTab('');
  }

  protected toggleActionType(pressed: ActionType) {
    const previous = this.actionType();
    this.changeTab(this.tab(), pressed === previous ? '' : pressed);
    const text = [previous, pressed].includes('add') ? '' : this.searchField().text();
    this.searchField().reset(text);
    this.loadTab(text);
  }

  protected goBack() {
    if (this.tab() === 'groups')
      void this.router.navigateByUrl(this.isEditAction ? GROUP_LIST : '/mainmenu');
    // Go back to the selection of groups.
    else if (!this.isEditAction || !this.actionType()) this.showGroups();
    // Go back to the current owners, members or nested groups, where the user selected "Add" or
    // "Remove".
    else if (this.actionType() === 'add') this.toggleActionType('');
    else this.changeTab(this.tab(), '');
  }

  /**
   * Changes the tab or the type of change. Clears the selected users and groups, because they
   * belong to the previous change.
   */
  private changeTab(tab: Tab, actionType: ActionType) {
    if (tab === this.tab() && actionType === this.actionType()) return;
    this.tab.set(tab);
    this.actionType.set(actionType);
    this.selectedUsers.set([]);
    this.selectedMemberships.set([]);
  }

  /**
   * Removes the changed groups from the selection. Keeps groups that the user has selected after
   * starting the change.
   */
  private deselectGroups(groups: ManagedGroup[]) {
    const ids = new Set(groups.map(({ id }) => id));
    const remaining = this.selectedGroups().filter(({ id }) => !ids.has(id));
    if (remaining.length) this.selectedGroups.set(remaining);
    else this.draft.clear();
  }

  private showGroups() {
    this.changeTab('groups', '');
    this.lists.reset();
    this.searchField().reset(this.filters().searchString);
    this.title().nativeElement.focus();
  }

  private loadTab(text: string) {
    const tab = this.tab();
    if (tab === 'groups') return;
    const isAdding = this.actionType() === 'add';
    this.lists.load({ tab, groups: this.selectedGroups(), isAdding, text });
  }
}
