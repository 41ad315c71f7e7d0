import { inject, signal } from '@angular/core';
import { ActivatedRoute, Router, type ActivatedRouteSnapshot } from '@angular/router';
import { wasOpenedBefore } from '../events/history-steps';
import { onScreenChange } from '../events/on-screen';
import type { RecordKeys } from '../constants/storage-keys';
import { StorageService } from './storage.service';

interface Rules<Value> {
  /**
   * Page that opens if the record is missing: the list, or the page where the user selects a
   * record.
   */
  backTo: string | ((route: ActivatedRouteSnapshot) => string);
  /**
   * Returns the ID of the stored record. Set this if the page's address contains an ID. If the two
   * IDs differ, the stored record is ignored.
   */
  id?: (value: Value) => string | number | undefined;
  /** Name of the route parameter that contains the ID. The default is "id". */
  param?: string;
  /**
   * Further values that distinguish records with the same ID. Each key is the name of a route
   * parameter. If a route doesn't have this parameter, the value is ignored.
   */
  extraParams?: Record<string, (value: Value) => string | number | undefined>;
  /**
   * Returns the time at which the user selected the record. Set this if the page's address doesn't
   * contain an ID. If the page was opened before that time, it was opened for another record, so
   * the stored record is ignored. The same applies if the user opens the page by its address.
   */
  pickedAt?: (value: Value) => number | undefined;
}

/**
 * Returns a `canActivate` guard for pages that need these query parameters. If one of them is
 * missing, `backTo` opens instead.
 */
export function queryGuard(backTo: string, ...names: string[]) {
  return ({ queryParamMap: query }: ActivatedRouteSnapshot) =>
    names.every((name) => query.get(name)) || inject(Router).parseUrl(backTo);
}

/**
 * Defines a record that one page stores and the next page shows. Users can type or bookmark an
 * address, or open it in a second tab. The stored record may therefore be missing, or belong to
 * another address.
 *
 * Declare the record once, next to its type.
 */
export function storedRecord<Value extends object>(
  key: (typeof RecordKeys)[keyof typeof RecordKeys],
  { backTo, id, param = 'id', extraParams = {}, pickedAt }: Rules<Value>,
) {
  function readMatching(storage: StorageService, route: ActivatedRouteSnapshot) {
    const value = storage.localGet<Value>(key);
    if (typeof value !== 'object') return undefined;
    const rules = Object.entries(extraParams).filter(([name]) => route.paramMap.has(name));
    if (id) rules.push([param, id]);
    try {
      const isMatch = rules.every(
        ([name, idOf]) => String(idOf(value) ?? '') === route.paramMap.get(name),
      );
      return isMatch ? value : undefined;
    } catch {
      // Ignore a record that another version of the application has stored in a different format.
      return undefined;
    }
  }
  function read(route: ActivatedRouteSnapshot) {
    const value = readMatching(inject(StorageService), route);
    const time = value && pickedAt?.(value);
    return time && wasOpenedBefore(time, inject(Router)) ? undefined : value;
  }

  return {
    /**
     * Returns the record, or undefined if no record is stored for this address. Use this instead of
     * `guard` in guards that can also get the record from elsewhere.
     */
    read,

    guard: (route: ActivatedRouteSnapshot) =>
      !!read(route) || inject(Router).parseUrl(typeof backTo === 'string' ? backTo : backTo(route)),

    /**
     * Returns the record as a signal, for the page behind the guard. The record is read again each
     * time the page appears. The signal changes only if the record has changed.
     *
     * Must be called in an injection context.
     */
    injectRecord() {
      const storage = inject(StorageService);
      const route = inject(ActivatedRoute);
      const value = signal(readMatching(storage, route.snapshot), {
        equal: (one, other) => JSON.stringify(one) === JSON.stringify(other),
      });
      onScreenChange(
        (isOnScreen) => isOnScreen && value.set(readMatching(storage, route.snapshot)),
      );
      return value.asReadonly();
    },

    /**
     * Returns a function that reads a field and deletes it from the stored record. Use this for
     * one-time instructions, such as opening a dialog, which must not be repeated when the user
     * reloads the page or returns to it.
     *
     * Must be called in an injection context.
     */
    takeOnce<Name extends keyof Value>(name: Name) {
      const storage = inject(StorageService);
      const route = inject(ActivatedRoute);
      return (): Value[Name] | undefined => {
        const value = readMatching(storage, route.snapshot);
        if (value?.[name] !== undefined) storage.localSet(key, { ...value, [name]: undefined });
        return value?.[name];
      };
    },
  };
}
