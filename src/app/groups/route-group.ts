import { computed, inject, signal } from '@angular/core';
import { ActivatedRoute, Router, type ActivatedRouteSnapshot } from '@angular/router';
import { titleOf, type ManagedGroup } from '../core/api/groups/group-record';
import { GssService } from '../core/api/groups/gss.service';
import { onBackButton, onScreenChange } from '../core/events/on-screen';
import { StorageService } from '../core/storage/storage.service';
import { StorageKeys } from '../core/constants/storage-keys';
import { goToPreviousPage } from '../shared/forms/previous-page';
import { groupShown, GROUP_LIST, replaceGroup } from '../shared/groups/stored-group';

/** For the route of a page that shows a group. */
export function hasRouteGroup(route: ActivatedRouteSnapshot) {
  const group = groupShown(inject(GssService), inject(StorageService), route);
  return !!group || inject(Router).parseUrl(GROUP_LIST);
}

export type RouteGroup = ReturnType<typeof routeGroup>;

/**
 * The group that a page's address names. It is read anew each time the page comes on screen, and changes only
 * when the record did. The step back leads to the page before, and without one to the group's `list`. Call it while the
 * page is being constructed, behind `hasRouteGroup`.
 */
export function routeGroup(list?: 'owners' | 'members') {
  const route = inject(ActivatedRoute);
  const router = inject(Router);
  const gss = inject(GssService);
  const storage = inject(StorageService);
  const group = signal(groupShown(gss, storage, route.snapshot)!, {
    equal: (one, other) => JSON.stringify(one) === JSON.stringify(other),
  });
  onScreenChange((isOnScreen) => {
    if (isOnScreen) group.update((current) => groupShown(gss, storage, route.snapshot) ?? current);
  });

  function goBack() {
    const id = encodeURIComponent(group().id);
    goToPreviousPage(router, list ? `${GROUP_LIST}/${id}/${list}` : GROUP_LIST);
  }
  onBackButton(goBack);

  /**
   * Whether this group was opened last. After going back it may not be, and the owners, members or nested groups that
   * are stored belong to another group.
   */
  function isSelectedGroup() {
    const lastOpened =
      gss.selectedGroup ?? storage.localGet<ManagedGroup>(StorageKeys.SELECTED_GROUP);
    return lastOpened?.id === group().id;
  }

  return {
    group: group.asReadonly(),
    title: computed(() => titleOf(group())),
    goBack,
    isSelectedGroup,

    /** Notes what the server has changed, wherever this group is kept, and over no other group. */
    change(changes: Partial<ManagedGroup>) {
      const changed = { ...group(), ...changes };
      group.set(changed);
      replaceGroup(gss, storage, changed.id, changed);
    },
  };
}
