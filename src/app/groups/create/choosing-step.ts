import { computed, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { fromEvent } from 'rxjs';
import { GssService } from '../../core/api/groups/gss.service';
import { onBackButton, onScreenChange } from '../../core/events/on-screen';
import { pageAction } from '../../core/http/page-action';
import { peopleList } from '../people/people-list';
import { loadCandidatesPage } from '../people/people-pages';
import type { CompleteGroupProperties } from './group-properties';
import { GroupDraft, type GroupStep } from './group-draft';

/**
 * Returns the properties of the new group, for the wizard's steps after the first one. The Back
 * button opens the step `previous`. Call this function while the page is being constructed.
 */
export function wizardStepProperties(previous: GroupStep) {
  const draft = inject(GroupDraft);
  const properties = signal(draft.properties()!);
  onScreenChange(
    (isOnScreen) => isOnScreen && properties.update((current) => draft.properties() ?? current),
  );
  onBackButton(() => void draft.goToPage(previous));
  return properties.asReadonly();
}

/**
 * Returns the selection of a wizard step in which users select owners, members or nested groups.
 * The selection is stored whenever the user leaves the page. The title contains the number of
 * selected items.
 */
export function selectionStep<SelectedItem>(
  previous: GroupStep,
  read: () => SelectedItem[],
  store: (chosen: SelectedItem[]) => void,
) {
  const draft = inject(GroupDraft);
  const properties = wizardStepProperties(previous);
  const selected = signal<SelectedItem[]>([]);
  let wasOnScreen = false;
  const storeSelection = () => {
    // If the draft has no properties, the group was created or canceled, and its draft was deleted.
    // Don't store the selection again.
    if (wasOnScreen && draft.properties()) store(selected());
  };
  onScreenChange((isOnScreen) => {
    storeSelection();
    wasOnScreen = isOnScreen;
    if (wasOnScreen) selected.set(read());
  });
  // Also store the selection when the browser tab is hidden, because phones may discard such tabs.
  // A reload hides the page too.
  fromEvent(document, 'visibilitychange').pipe(takeUntilDestroyed()).subscribe(storeSelection);
  const title = computed(() =>
    selected().length ? `${selected().length} Selected` : properties().groupNameWithPrefix,
  );
  const navigation = pageAction();
  /**
   * Opens another step. Stores the selection first, because the next page reads it before this page
   * is notified that the user has left.
   */
  const goTo = (step: GroupStep) =>
    void navigation.run(() => {
      store(selected());
      return draft.goToPage(step);
    });
  return { properties, chosen: selected, title, goTo };
}

/** Lists the users of the container in which the group will be created. */
export function usersInContainer(properties: () => CompleteGroupProperties) {
  const gss = inject(GssService);
  return peopleList((...asked) => {
    const { selectedConnector, selectedOU } = properties();
    const { connectorID: connectorId } = selectedConnector;
    return loadCandidatesPage(
      gss,
      { connectorId, container: selectedOU.distinguishedName },
      ...asked,
    );
  });
}
