import { inject, signal } from '@angular/core';
import { ActivatedRoute, Router, type ActivatedRouteSnapshot } from '@angular/router';
import type { ManagedGroup } from '../core/api/groups/group-record';
import { GssService } from '../core/api/groups/gss.service';
import { onScreenChange } from '../core/events/on-screen';
import { StorageService } from '../core/storage/storage.service';
import { groupNamed, groupShown, GROUP_LIST, replaceGroup } from '../shared/groups/handed-group';

/** Addresses inside the wizard name no group. */
function find(gss: GssService, storage: StorageService, route: ActivatedRouteSnapshot) {
  const id = route.paramMap.get('id');
  return id === null ? groupShown(gss, storage, route) : groupNamed(gss, storage, id);
}

/** For the route of a page that calls `groupInHand`. */
export function hasGroupInHand(route: ActivatedRouteSnapshot) {
  const group = find(inject(GssService), inject(StorageService), route);
  return !!group || inject(Router).parseUrl(GROUP_LIST);
}

/** For the group's own page, which shows what was handed over whatever its address says. */
export function hasGroupToShow(route: ActivatedRouteSnapshot) {
  const group = groupShown(inject(GssService), inject(StorageService), route);
  return !!group || inject(Router).parseUrl(GROUP_LIST);
}

export type GroupInHand = ReturnType<typeof groupInHand>;

/**
 * The group that a page's address names. It is read anew each time the page comes on screen, and changes only
 * when the record did. Call it while the page is being constructed, behind `hasGroupInHand`.
 */
export function groupInHand(route = inject(ActivatedRoute)) {
  const gss = inject(GssService);
  const storage = inject(StorageService);
  const group = signal(find(gss, storage, route.snapshot)!, {
    equal: (one, other) => JSON.stringify(one) === JSON.stringify(other),
  });
  onScreenChange((isOnScreen) => {
    if (isOnScreen) group.update((known) => find(gss, storage, route.snapshot) ?? known);
  });

  return {
    group: group.asReadonly(),

    /** Notes what the server has changed, wherever this group is kept, and over no other group. */
    change(changes: Partial<ManagedGroup>) {
      const changed = { ...group(), ...changes };
      group.set(changed);
      replaceGroup(gss, storage, changed.id, changed);
    },
  };
}
