import type { Signal } from '@angular/core';
import { onScreenChange } from '../../core/events/on-screen';
import { savedDraft } from '../../core/storage/draft-store';
import type { SearchFieldComponent } from './search-field.component';

/**
 * Returns the active search text of a list. It stays while the user opens a row or "Edit" and comes
 * back. Menus clear it, as they clear all drafts of the page, and so does a reload.
 *
 * Must be called in an injection context of the page component.
 */
export function savedSearch(searchField: Signal<SearchFieldComponent>) {
  const text = savedDraft().field('search', () => '', { memoryOnly: true });
  // This also cancels a search that hasn't started when the user leaves the page.
  onScreenChange(() => searchField().reset(text()));
  return text;
}
