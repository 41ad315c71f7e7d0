import type { MenuEntry } from './menu-items';
import { ModuleId } from './module-ids';

interface Module {
  text: string;
  /** A file under /assets/images/svg/main-menu/. */
  icon: string;
  /** The first segment of the module's addresses. */
  prefix: string;
}

const modules: Record<ModuleId, Module> = {
  [ModuleId.SINGLE_SIGN_ON]: { text: 'My Apps', icon: 'sso.svg', prefix: 'sso' },
  [ModuleId.APPROVER]: {
    text: 'Workflow Approver',
    icon: 'approve-request.svg',
    prefix: 'approver',
  },
  [ModuleId.ACCESS_GOVERNANCE]: {
    text: 'Access Governance',
    icon: 'review-campaigns.svg',
    prefix: 'ag',
  },
  [ModuleId.GROUP_SELF_SERVICE]: { text: 'Group Management', icon: 'gm.svg', prefix: 'gss' },
  [ModuleId.PASSWORD_MANAGEMENT]: {
    text: 'Password Management',
    icon: 'change-password.svg',
    prefix: 'pm',
  },
  [ModuleId.HELP_DESK]: { text: 'Help Desk', icon: 'assisted_reset.svg', prefix: 'hd' },
  [ModuleId.LEAVEWELL]: { text: 'Leavewell', icon: 'lw.svg', prefix: 'lcm' },
  [ModuleId.LIFECYCLE_MANAGEMENT]: {
    text: 'Lifecycle Management',
    icon: 'request-access.svg',
    prefix: 'lcm',
  },
  [ModuleId.REPORTING]: { text: 'Reports', icon: 'reports.svg', prefix: 'reports' },
  [ModuleId.BRAMBLE]: { text: 'Bramble', icon: 'bramble.svg', prefix: 'bramble' },
};

export const ModuleCatalog = {
  modules,
  /** Undefined for an entry without a module, or with one that this build doesn't have. */
  getPrefix: ({ moduleId }: MenuEntry) =>
    moduleId === undefined ? undefined : modules[moduleId]?.prefix,
  /** The second segment of the addresses at which people prove who they are for an entry. */
  getProofSegment: ({ subModule, url }: MenuEntry) => subModule ?? url,
  /** Whether a help-desk agent uses the entry for a caller, who then verifies their identity instead of the agent. */
  isForCaller: ({ moduleId, subModule }: MenuEntry) =>
    moduleId === ModuleId.HELP_DESK && !!subModule,

  /** The address that an entry opens. An agent selects the caller first, whose verification follows from that. */
  getFirstPage(entry: MenuEntry): string {
    const prefix = ModuleCatalog.getPrefix(entry);
    const segments =
      entry.isMFARequired && prefix && !ModuleCatalog.isForCaller(entry)
        ? [prefix, ModuleCatalog.getProofSegment(entry), 'mfa-selector']
        : [prefix, prefix && entry.subModule, entry.url];
    return `/${segments.filter(Boolean).join('/')}`;
  },
  /** The same without a proof. Under this is kept what somebody chooses for the entry, until a menu opens it anew. */
  getAction: (entry: MenuEntry) => ModuleCatalog.getFirstPage({ ...entry, isMFARequired: false }),
};
