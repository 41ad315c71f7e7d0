import { ModuleId } from '../../core/constants/module-ids';
import { ModuleCatalog } from '../../core/constants/modules';

interface ModuleHeader {
  /** Logo next to the name: the path of a file under assets/images/svg/. */
  img?: string;
  text: string;
}

const { modules } = ModuleCatalog;

/**
 * Logo and name in the header of each module, by module key. The header colors are in
 * styles/tokens.scss.
 */
export const ModuleHeaders: Record<string, ModuleHeader> = {
  general: { img: 'logos/passgate-logo.svg', text: 'Passgate' },
  mainmenu: { img: 'logos/passgate-logo.svg', text: 'Passgate' },
  auth: { img: 'logos/passgate-logo.svg', text: 'Passgate' },
  sso: { img: 'logos/sso-logo.svg', text: modules[ModuleId.SINGLE_SIGN_ON].text },
  pm: {
    img: 'password-management/logos/pm-logo.svg',
    text: modules[ModuleId.PASSWORD_MANAGEMENT].text,
  },
  hd: { img: 'password-management/logos/pm-logo.svg', text: modules[ModuleId.HELP_DESK].text },
  lcm: {
    img: 'logos/user-management-logo.svg',
    text: modules[ModuleId.LIFECYCLE_MANAGEMENT].text,
  },
  gss: { img: 'logos/gm-logo.svg', text: modules[ModuleId.GROUP_SELF_SERVICE].text },
  approver: { img: 'logos/approve-request-logo.svg', text: modules[ModuleId.APPROVER].text },
  bramble: { img: 'logos/bramble-logo.svg', text: modules[ModuleId.BRAMBLE].text },
  reports: { img: 'logos/reports-logo.svg', text: modules[ModuleId.REPORTING].text },
  campaign: { img: 'logos/campaign-logo.svg', text: 'Campaigns' },
  ag: { img: 'logos/ag-logo.svg', text: modules[ModuleId.ACCESS_GOVERNANCE].text },
  profile: { text: 'Edit Profile' },
  enrollment: { img: 'logos/UE-logo.svg', text: 'Enrollment' },
};
