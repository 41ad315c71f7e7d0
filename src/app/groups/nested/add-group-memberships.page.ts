/*
 * Offers the groups that can still be nested in the group of the current route. A search from the
 * child component sets the query signal, from which `availableGroups` gets its list, and
 * `sortableGroups` adds the sort order. The query stays undefined until the page is entered.
 */
import { Component, inject, signal } from '@angular/core';
import { availableGroups, type GroupSearch } from '../../shared/groups/available-groups';
import { GroupContents } from '../../shared/groups/detail/group-contents';
import { SortButtonComponent } from '../../shared/list/sort-button.component';
import { routeGroup } from '../route-group';
import { NestedChoiceComponent } from './nested-choice.component';
import { sortableGroups } from './nested-order';

/**
 * Page for adding nested groups. Lists the groups of the same type and connector that aren't nested
 * in the group yet.
 */
@Component({
  selector: 'app-add-group-memberships',
  imports: [NestedChoiceComponent, SortButtonComponent],
  template: `
    <app-nested-choice
      kind="add"
      [group]="group()"
      [list]="sortedGroups.list"
      (searched)="search($event)"
    >
      <app-sort-button
        [options]="sortedGroups.options"
        [selected]="sortedGroups.chosen()"
        (sorted)="sortedGroups.sort($event)"
      />
    </app-nested-choice>
  `,
})
export class AddGroupMembershipsPage {
  private readonly contents = inject(GroupContents);

  protected readonly group = routeGroup().group;
  /**
   * Field initializers run in order, and this one reads both `contents` and `group`, so it must
   * stay below them.
   */
  private nestedGuids = this.loadNestedGuids();
  private readonly query = signal<GroupSearch | undefined>(undefined);
  /**
   * The GUIDs are passed as a function because the field is replaced on each entry. An array
   * passed directly would remain the first one.
   */
  protected readonly sortedGroups = sortableGroups(
    availableGroups(this.query, () => this.nestedGuids),
  );

  /**
   * Ionic can show a kept page again without constructing it. The GUIDs are a plain field that
   * notifies nobody, so they are refreshed before the new query is set.
   */
  ionViewWillEnter() {
    this.nestedGuids = this.loadNestedGuids();
    this.search('');
  }

  protected search(text: string) {
    const { groupType, connectorID: connectorId, groupGUID } = this.group();
    // No group can be a member of itself.
    this.query.set({ groupType, connectorId, text, guidsToExclude: [groupGUID] });
  }

  private loadNestedGuids() {
    return this.contents.guids('memberships', this.group().id);
  }
}
