import { effect, inject, Service, signal, untracked } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { BehaviorSubject } from 'rxjs';
import { logoutSignal } from '../core/events/logout-signal';
import { onLogout } from '../core/events/on-logout';
import { RecordChanges } from '../core/events/record-changes';
import type { SearchFieldComponent } from '../shared/list/search-field.component';

/** State shared by the pages for the user's applications. */
@Service()
export class SsoAppsService {
  /** Emits true when a page has changed the user's applications. */
  readonly appsUpdate = new BehaviorSubject(false);
  /** Search text, shared by the dashboard and the edit page. */
  readonly searchUpdate = signal('');
  /**
   * Returns an `AbortSignal` that aborts when the user signs out. Work that continues after its
   * page is destroyed needs this signal, because the page no longer detects a logout.
   */
  readonly untilLogout = logoutSignal();

  constructor() {
    inject(RecordChanges)
      .outcomeUnknown.pipe(takeUntilDestroyed())
      .subscribe(() => this.OnAppsUpdated());
    onLogout(() => this.OnSearchUpdated(''));
  }

  OnAppsUpdated() {
    this.appsUpdate.next(true);
  }

  OnSearchUpdated(text: string) {
    this.searchUpdate.set(text);
  }
}

/**
 * Keeps the page's search field in sync with the shared search text. Must be called in an injection
 * context.
 */
export function showSharedSearch(field: () => SearchFieldComponent | undefined) {
  const { searchUpdate } = inject(SsoAppsService);
  effect(() => {
    const [shown, text] = [field(), searchUpdate()];
    untracked(() => shown?.text() !== text && shown?.reset(text));
  });
}
