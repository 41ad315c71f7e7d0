import { computed, inject, signal } from '@angular/core';
import { ActivatedRoute, Router, type ActivatedRouteSnapshot } from '@angular/router';
import { titleOf, type ManagedGroup } from '../core/api/groups/group-record';
import { GssService } from '../core/api/groups/gss.service';
import { onBackButton, onScreenChange } from '../core/events/on-screen';
import { StorageService } from '../core/storage/storage.service';
import { goToPreviousPage } from '../shared/forms/previous-page';
import { groupShown, GROUP_LIST, updateStoredGroup } from '../shared/groups/stored-group';

/** Guard for pages that show a group. Opens the list of groups if the group isn't stored. */
export function hasRouteGroup(route: ActivatedRouteSnapshot) {
  const group = groupShown(inject(GssService), inject(StorageService), route);
  return !!group || inject(Router).parseUrl(GROUP_LIST);
}

export type RouteGroup = ReturnType<typeof routeGroup>;

/**
 * Returns the group that the page's URL refers to. The stored record is read again each time the
 * page opens. `goBack` opens the previous page. If there is no previous page, it opens the group's
 * owners or members (see `list`), or the list of groups.
 *
 * Call this function while the page is being constructed, and protect the route with
 * `hasRouteGroup`.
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

  return {
    group: group.asReadonly(),
    title: computed(() => titleOf(group())),
    goBack,

    /** Applies saved changes to this group on the page, in the list and in the stored records. */
    change(changes: Partial<ManagedGroup>) {
      const changed = { ...group(), ...changes };
      group.set(changed);
      gss.changeListed(changed.id, changes);
      updateStoredGroup(gss, storage, changed.id, changed);
    },
  };
}
