import { computed, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { fromEvent } from 'rxjs';
import { GssService } from '../../core/api/groups/gss.service';
import { onBackButton, onScreenChange } from '../../core/events/on-screen';
import { pageAction } from '../../core/http/page-action';
import { peopleList } from '../people/people-list';
import { candidatesPage } from '../people/people-pages';
import type { CompleteGroupProperties } from './group-properties';
import { GroupDraft, type GroupStep } from './group-draft';

/** What the steps behind the first have in common. Call it while the page is being constructed. */
export function wizardStepProperties(previous: GroupStep) {
  const draft = inject(GroupDraft);
  const properties = signal(draft.properties()!);
  onScreenChange(
    (isOnScreen) => isOnScreen && properties.update((current) => draft.properties() ?? current),
  );
  onBackButton(() => void draft.goToPage(previous));
  return properties.asReadonly();
}

/** A step in which people or groups are chosen. Its title counts them, and they are kept whatever leads away. */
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
    // A group that was given up, or made, leaves nothing.
    if (wasOnScreen && draft.properties()) store(selected());
  };
  onScreenChange((isOnScreen) => {
    storeSelection();
    wasOnScreen = isOnScreen;
    if (wasOnScreen) selected.set(read());
  });
  // Phones drop tabs that are out of sight, and a reload hides the page too.
  fromEvent(document, 'visibilitychange').pipe(takeUntilDestroyed()).subscribe(storeSelection);
  const title = computed(() =>
    selected().length ? `${selected().length} Selected` : properties().groupNameWithPrefix,
  );
  const leaving = pageAction();
  /** The next page reads what is stored before this one hears that it is left. */
  const goTo = (step: GroupStep) =>
    void leaving.run(() => {
      store(selected());
      return draft.goToPage(step);
    });
  return { properties, chosen: selected, title, goTo };
}

/** The people of the container in which the group is to lie. */
export function usersInContainer(properties: () => CompleteGroupProperties) {
  const gss = inject(GssService);
  return peopleList((...asked) => {
    const { selectedConnector, selectedOU } = properties();
    const { connectorID: connectorId } = selectedConnector;
    return candidatesPage(gss, { connectorId, container: selectedOU.distinguishedName }, ...asked);
  });
}
