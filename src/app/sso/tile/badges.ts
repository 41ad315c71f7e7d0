import { addIcons } from 'ionicons';
import {
  alertCircleOutline,
  banOutline,
  checkmarkCircle,
  close,
  ellipse,
  ellipseOutline,
  shareSocialOutline,
} from 'ionicons/icons';
import type { SsoApp } from '../sso-app';

export const HelpIconKind = {
  INFO: 0,
  SHARED: 1,
  HIDE: 2,
  CLOSE: 3,
  OPEN: 4,
  PRIVATE: 5,
  CHECKED: 6,
  UNCHECKED: 7,
  LICENSE: 8,
  AUTOLAUNCH: 9,
} as const;

export interface Badge {
  enum: number;
  message: string;
  /** Position on the tile, as "row / column". For example, "1 / 3" is at the top right. */
  cell: string;
  /** Name of the icon. If the icon has no name, `src` contains its URL. */
  icon?: string;
  src?: string;
  color?: 'success' | 'primary';
  isShown: (app: SsoApp, isEditMode: boolean) => boolean | undefined;
}

/** All badges, in the order of `HelpIconKind`. */
export const helpPopover: readonly Badge[] = [
  {
    enum: HelpIconKind.INFO,
    message: 'No credentials',
    cell: '1 / 3',
    icon: 'alert-circle-outline',
    isShown: (app) => !app.CredentialsPopulated,
  },
  {
    enum: HelpIconKind.SHARED,
    message: 'Shared credentials',
    cell: '2 / 1',
    icon: 'share-social-outline',
    isShown: (app) => app.SharedCredentials,
  },
  {
    enum: HelpIconKind.HIDE,
    message: 'Hidden app',
    cell: '2 / 2',
    icon: 'ban-outline',
    isShown: (app) => app.Hidden,
  },
  {
    enum: HelpIconKind.CLOSE,
    message: 'Close app',
    cell: '1 / 1',
    icon: 'close',
    isShown: (app, isEditMode) => !isEditMode && app.visited,
  },
  {
    enum: HelpIconKind.OPEN,
    message: 'Opened app',
    cell: '1 / 3',
    icon: 'ellipse',
    color: 'success',
    isShown: (app) => app.CredentialsPopulated === true && app.visited,
  },
  {
    enum: HelpIconKind.PRIVATE,
    message: 'Personal app',
    cell: '2 / 3',
    src: 'assets/images/edit-page/tile/account-tile.svg',
    isShown: (app, isEditMode) => !isEditMode && app.isPersonalApp && !app.CredentialsPopulated,
  },
  {
    enum: HelpIconKind.CHECKED,
    message: 'Selected app',
    cell: '3 / 3',
    icon: 'checkmark-circle',
    color: 'primary',
    isShown: (app, isEditMode) => isEditMode && app.checked,
  },
  {
    enum: HelpIconKind.UNCHECKED,
    message: 'Click to select',
    cell: '3 / 3',
    icon: 'ellipse-outline',
    isShown: (app, isEditMode) => isEditMode && !app.checked,
  },
  {
    enum: HelpIconKind.LICENSE,
    message: 'Licensed app',
    cell: '3 / 1',
    src: 'assets/images/edit-page/license.svg',
    isShown: (app, isEditMode) => isEditMode && app.ShowCostEnabled,
  },
  {
    enum: HelpIconKind.AUTOLAUNCH,
    message: 'Auto launch',
    cell: '1 / 2',
    src: 'assets/images/svg/add-menu/auto-launch.svg',
    isShown: (app) => app.AutoSignOnEnabled,
  },
];

addIcons({
  alertCircleOutline,
  banOutline,
  checkmarkCircle,
  close,
  ellipse,
  ellipseOutline,
  shareSocialOutline,
});
