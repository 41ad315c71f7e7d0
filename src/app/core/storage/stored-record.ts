import { inject, signal } from '@angular/core';
import { ActivatedRoute, Router, type ActivatedRouteSnapshot } from '@angular/router';
import { wasOpenedBefore } from '../events/history-steps';
import { onScreenChange } from '../events/on-screen';
import type { RecordKeys } from '../constants/storage-keys';
import { StorageService } from './storage.service';

interface Rules<Value> {
  /** Where people go who come without it: the list, or the page that chooses. */
  backTo: string | ((route: ActivatedRouteSnapshot) => string);
  /** For pages whose address names the record. One with another id counts as none. */
  id?: (value: Value) => string | number | undefined;
  /** The name of that id in the route's path; "id" unless given. */
  param?: string;
  /** For records that may share that id: what else tells them apart, by its name in a longer path. */
  extraParams?: Record<string, (value: Value) => string | number | undefined>;
  /** For records that no address names: when this one was picked. Pages that were opened before were about another. */
  pickedAt?: (value: Value) => number | undefined;
}

/** For the `canActivate` of a page that reads these from its address. Who comes without them goes back. */
export function queryGuard(backTo: string, ...names: string[]) {
  return ({ queryParamMap: query }: ActivatedRouteSnapshot) =>
    names.every((name) => query.get(name)) || inject(Router).parseUrl(backTo);
}

/**
 * A record that one page stores and the next one shows. An address can be typed, kept or opened in a second
 * tab, so what is stored may be missing or about something else. Declare it once, beside the record's type.
 */
export function storedRecord<Value extends object>(
  key: (typeof RecordKeys)[keyof typeof RecordKeys],
  { backTo, id, param = 'id', extraParams = {}, pickedAt }: Rules<Value>,
) {
  function take(storage: StorageService, route: ActivatedRouteSnapshot) {
    const value = storage.localGet<Value>(key);
    if (typeof value !== 'object') return undefined;
    const rules = Object.entries(extraParams).filter(([name]) => route.paramMap.has(name));
    if (id) rules.push([param, id]);
    try {
      const isMeant = rules.every(
        ([name, idOf]) => String(idOf(value) ?? '') === route.paramMap.get(name),
      );
      return isMeant ? value : undefined;
    } catch {
      // Not of the shape that this version stores.
      return undefined;
    }
  }
  function read(route: ActivatedRouteSnapshot) {
    const value = take(inject(StorageService), route);
    const time = value && pickedAt?.(value);
    return time && wasOpenedBefore(time, inject(Router)) ? undefined : value;
  }

  return {
    /** Undefined when there is none for this address. For guards that have more than one place to look. */
    read,

    /** For the route's `canActivate`. */
    guard: (route: ActivatedRouteSnapshot) =>
      !!read(route) || inject(Router).parseUrl(typeof backTo === 'string' ? backTo : backTo(route)),

    /**
     * For the page behind the guard, while it is being constructed. It is read anew each time the page comes on
     * screen, and changes only when the record did.
     */
    injectRecord() {
      const storage = inject(StorageService);
      const route = inject(ActivatedRoute);
      const value = signal(take(storage, route.snapshot), {
        equal: (one, other) => JSON.stringify(one) === JSON.stringify(other),
      });
      onScreenChange((isOnScreen) => isOnScreen && value.set(take(storage, route.snapshot)));
      return value.asReadonly();
    },

    /**
     * For a part that counts once, such as a dialog to open at once. What this gives takes it out, so that neither
     * a reload nor coming back finds it again. Call it while the page is being constructed.
     */
    takeOnce<Name extends keyof Value>(name: Name) {
      const storage = inject(StorageService);
      const route = inject(ActivatedRoute);
      return (): Value[Name] | undefined => {
        const value = take(storage, route.snapshot);
        if (value?.[name] !== undefined) storage.localSet(key, { ...value, [name]: undefined });
        return value?.[name];
      };
    },
  };
}
