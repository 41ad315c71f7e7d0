import type { MenuEntry } from './menu-items';
import { ModuleId } from './module-ids';

interface Module {
  text: string;
  /** File name in /assets/images/svg/main-menu/. */
  icon: string;
  /** First URL segment of the module's pages. */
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
  /**
   * Returns the first URL segment of the pages of an entry's module, such as "gss" for groups.
   * Returns undefined if the entry has no module, or if this build doesn't contain the module.
   */
  getPrefix: ({ moduleId }: MenuEntry) =>
    moduleId === undefined ? undefined : modules[moduleId]?.prefix,
  /**
   * Returns the second URL segment of the pages where users verify their identity before a menu
   * entry opens.
   */
  getVerificationSegment: ({ subModule, url }: MenuEntry) => subModule ?? url,
  /**
   * Returns whether a help-desk agent uses the entry to assist a caller. If so, the caller must
   * verify their identity, not the agent.
   */
  isForCaller: ({ moduleId, subModule }: MenuEntry) =>
    moduleId === ModuleId.HELP_DESK && !!subModule,

  /**
   * Returns the URL that opens when the user selects a menu entry. If the entry requires MFA, this
   * is the page where the user verifies their identity. If the entry is for help-desk agents, this
   * is the page where they select the caller, who is verified afterward.
   */
  getFirstPage(entry: MenuEntry): string {
    const prefix = ModuleCatalog.getPrefix(entry);
    const segments =
      entry.isMFARequired && prefix && !ModuleCatalog.isForCaller(entry)
        ? [prefix, ModuleCatalog.getVerificationSegment(entry), 'mfa-selector']
        : [prefix, prefix && entry.subModule, entry.url];
    return `/${segments.filter(Boolean).join('/')}`;
  },
  /**
   * Returns the URL of the entry's own first page, even if the entry requires MFA. The drafts of
   * the entry are stored under this URL. They are deleted when the user opens the entry from a menu
   * again.
   */
  getDraftUrl: (entry: MenuEntry) => ModuleCatalog.getFirstPage({ ...entry, isMFARequired: false }),
};
