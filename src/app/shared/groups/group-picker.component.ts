import { Component, computed, input, model } from '@angular/core';
import type { ManagedGroup } from '../../core/api/groups/group-record';
import { toDateString } from '../../core/formats/dates';
import { ListEndComponent } from '../list/list-end.component';
import type { PagedList } from '../list/paged-list';
import { GroupMembershipListComponent } from './group-membership-list.component';

/** Removes the group if the list contains it. Otherwise, adds it at the end. */
export function toggledGroup(groups: readonly ManagedGroup[], group: ManagedGroup) {
  const others = groups.filter(({ groupGUID }) => groupGUID !== group.groupGUID);
  return others.length < groups.length ? others : [...groups, group];
}

/**
 * Shows a list of groups in which users can select several, including its loading, empty and error
 * states. Selected groups stay selected while the user searches for others.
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
    @if (emptyText()) {
      <app-list-end
        rowNoun="groups"
        [list]="list()"
        [emptyText]="emptyText()"
        [isWaiting]="isStarting()"
      />
    }
  `,
})
export class GroupPickerComponent {
  readonly list = input.required<PagedList<ManagedGroup>>();
  /** Message for an empty list. Omit it in an `app-list-page`, which shows that message itself. */
  readonly emptyText = input('');
  /** Selected groups, in the order in which the user selected them. */
  readonly chosen = model<ManagedGroup[]>([]);
  /** Shows placeholders while the user is typing a search, before the list starts to load. */
  readonly isWaiting = input(false);
  /**
   * Whether users can select groups. If not, `fromPage` and `nested` determine what a tap on a
   * group opens.
   */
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
