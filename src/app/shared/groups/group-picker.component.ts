import { Component, computed, input, model } from '@angular/core';
import type { ManagedGroup } from '../../core/api/groups/group-record';
import { toDateString } from '../../core/formats/dates';
import { ListEndComponent } from '../list/list-end.component';
import type { PagedList } from '../list/paged-list';
import { GroupMembershipListComponent } from './group-membership-list.component';

/** The list with this group at its end, or without it where it was there. */
export function toggledGroup(groups: readonly ManagedGroup[], group: ManagedGroup) {
  const others = groups.filter(({ groupGUID }) => groupGUID !== group.groupGUID);
  return others.length < groups.length ? others : [...groups, group];
}

/**
 * The rows of a list of groups, such as `availableGroups`, in all its faces, for the content of a page. What is
 * chosen outlasts a search, and shows marked whenever it is listed.
 */
@Component({
  selector: 'app-group-picker',
  imports: [GroupMembershipListComponent, ListEndComponent],
  template: `
    <app-group-membership-list
      [groupMembershipList]="marked()"
      [fromPage]="fromPage()"
      [isEditable]="isEditable()"
      [writeDate]="toDateString"
      [nested]="nested()"
      [membershipsLoading]="isStarting()"
      (selectGroupEvent)="toggle(list().rows()[$event])"
    />
    @if (empty()) {
      <app-list-end rowNoun="groups" [list]="list()" [empty]="empty()" [isWaiting]="isStarting()" />
    }
  `,
})
export class GroupPickerComponent {
  readonly list = input.required<PagedList<ManagedGroup>>();
  /** What it says when there are no groups. Left out in an `app-list-page`, which ends the list itself. */
  readonly empty = input('');
  /** In the order in which they were chosen. The records carry no marks. */
  readonly chosen = model<ManagedGroup[]>([]);
  /** Shows placeholders before the list itself loads: while a search is being typed. */
  readonly isWaiting = input(false);
  /** Without it nothing can be chosen, and a tap opens the group as `fromPage` and `nested` say. */
  readonly isEditable = input(true);
  readonly fromPage = input('modify');
  readonly nested = input('false');

  protected readonly toDateString = toDateString;
  protected readonly isStarting = computed(
    () => this.isWaiting() || this.list().isLoadingFirstPage(),
  );
  protected readonly marked = computed(() => {
    const guids = new Set(this.chosen().map(({ groupGUID }) => groupGUID));
    return this.list()
      .rows()
      .map((group) => ({ ...group, showGroup: true, isSelected: guids.has(group.groupGUID) }));
  });

  protected toggle(group: ManagedGroup) {
    this.chosen.update((chosen) => toggledGroup(chosen, group));
  }
}
