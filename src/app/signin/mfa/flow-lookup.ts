import { inject, Injector } from '@angular/core';
import { AuthService } from '../../core/session/auth.service';
import { menuEntryOf } from '../../core/session/menu-entry-of';
import type { MenuEntry } from '../../core/constants/menu-items';
import { ModuleCatalog } from '../../core/constants/modules';
import { HelpDeskFlow } from './flows/help-desk.flow';
import { LockedOutFlow } from './flows/locked-out.flow';
import { SignedInFlow } from './flows/signed-in.flow';
import type { PageFlow } from './flow';

/** What people prove who they are for, and how. */
export interface FlowTarget {
  entry: MenuEntry;
  flow: PageFlow;
  /** Where the pages of the proof lie. */
  address: string;
}

/**
 * Finds the menu entry of an address, and the road on which people prove who they are for it. Where that can't be,
 * gives the address to go to instead.
 */
export function createFlowLookup() {
  const auth = inject(AuthService);
  const injector = inject(Injector);
  return ({
    module,
    'sub-module': subModule,
  }: Partial<Record<string, string>>): FlowTarget | string => {
    const known = menuEntryOf(auth, module ?? '', subModule ?? '');
    if (!known) return 'mainmenu';
    // The pages behind the proof must know of it, also when the menu has not said so, and after a reload.
    const entry = { ...known, isMFARequired: true };
    auth.selectedMenuEntry.set(entry);
    const ownFlow = auth.loggedIn() ? SignedInFlow : LockedOutFlow;
    const isForHelpDeskCaller = ModuleCatalog.isForCaller(entry);
    const flow: PageFlow = injector.get<PageFlow>(isForHelpDeskCaller ? HelpDeskFlow : ownFlow);
    return flow.begin(entry) ?? { entry, flow, address: `/${module}/${subModule}` };
  };
}
