import { effect, inject, Service, signal, untracked } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { BehaviorSubject } from 'rxjs';
import { logoutSignal } from '../core/events/logout-signal';
import { onLogout } from '../core/events/on-logout';
import { RecordChanges } from '../core/events/record-changes';
import type { SearchFieldComponent } from '../shared/list/search-field.component';

/** What the portal's pages tell each other. */
@Service()
export class SsoAppsService {
  /** True whenever a page has changed the person's applications. */
  readonly appsUpdate = new BehaviorSubject(false);
  /** The one search text of the dashboard and the edit page. */
  readonly searchUpdate = signal('');
  /** For work that goes on after its page is gone, which can then hear of no sign-out itself. */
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

/** Keeps a page's search field on the shared text. Call it while the page is being constructed. */
export function showSharedSearch(field: () => SearchFieldComponent | undefined) {
  const { searchUpdate } = inject(SsoAppsService);
  effect(() => {
    const [shown, text] = [field(), searchUpdate()];
    untracked(() => shown?.text() !== text && shown?.reset(text));
  });
}
