import { Component, inject, signal } from '@angular/core';
import { GssService } from '../../core/api/groups/gss.service';
import { StorageService } from '../../core/storage/storage.service';
import { StorageKeys } from '../../core/constants/storage-keys';
import { availableGroups, type GroupSearch } from '../../shared/groups/available-groups';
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
  private readonly gss = inject(GssService);
  private readonly storage = inject(StorageService);

  private readonly routeGroup = routeGroup();
  protected readonly group = this.routeGroup.group;
  private readonly query = signal<GroupSearch | undefined>(undefined);
  protected readonly sortedGroups = sortableGroups(availableGroups(this.query));

  ionViewWillEnter() {
    this.search('');
  }

  protected search(text: string) {
    const { groupType, connectorID: connectorId, groupGUID } = this.group();
    const guidsToExclude = [...this.nestedGuids(), groupGUID];
    this.query.set({ groupType, connectorId, text, guidsToExclude });
  }

  private nestedGuids() {
    if (!this.routeGroup.isLastOpenedGroup()) return [];
    const guids = this.gss.listGroupGuidsToExclude;
    const stored = this.storage.localGet(StorageKeys.GROUP_GUIDS_TO_EXCLUDE, false) ?? '';
    return guids.length ? guids : stored.split(',').filter(Boolean);
  }
}
