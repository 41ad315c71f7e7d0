import { inject, Injector } from '@angular/core';
import { AuthService } from '../../core/session/auth.service';
import { menuEntryOf } from '../../core/session/menu-entry-of';
import type { MenuEntry } from '../../core/constants/menu-items';
import { ModuleCatalog } from '../../core/constants/modules';
import { HelpDeskFlow } from './flows/help-desk.flow';
import { LockedOutFlow } from './flows/locked-out.flow';
import { SignedInFlow } from './flows/signed-in.flow';
import type { PageFlow } from './flow';

/** A menu entry that requires identity verification, and the MFA flow for it. */
export interface FlowTarget {
  entry: MenuEntry;
  flow: PageFlow;
  /** Base URL of the verification pages. */
  address: string;
}

/**
 * Returns a function that finds the menu entry and the MFA flow for the parameters of a route. If
 * there is no such entry, or if no user has been selected for it, the function returns the URL to
 * open instead.
 */
export function createFlowLookup() {
  const auth = inject(AuthService);
  const injector = inject(Injector);
  return ({
    module,
    'sub-module': subModule,
  }: Partial<Record<string, string>>): FlowTarget | string => {
    const menuEntry = menuEntryOf(auth, module ?? '', subModule ?? '');
    if (!menuEntry) return 'mainmenu';
    // Set `isMFARequired`, so that this page and the following ones show the "Verify" step, even
    // after a reload. The menu entry itself may have another value.
    const entry = { ...menuEntry, isMFARequired: true };
    auth.selectedMenuEntry.set(entry);
    const ownFlow = auth.loggedIn() ? SignedInFlow : LockedOutFlow;
    const isForHelpDeskCaller = ModuleCatalog.isForCaller(entry);
    const flow: PageFlow = injector.get<PageFlow>(isForHelpDeskCaller ? HelpDeskFlow : ownFlow);
    return flow.begin(entry) ?? { entry, flow, address: `/${module}/${subModule}` };
  };
}
