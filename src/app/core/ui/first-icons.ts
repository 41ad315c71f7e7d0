// Icons of the first load and of the main menu. An import from `ionicons/icons` would add the icons
// of all pages to the first load.
import add from '../../../../node_modules/ionicons/dist/svg/add-outline.svg' with {
  loader: 'text',
};
import arrowBack from '../../../../node_modules/ionicons/dist/svg/arrow-back-outline.svg' with {
  loader: 'text',
};
import close from '../../../../node_modules/ionicons/dist/svg/close-outline.svg' with {
  loader: 'text',
};
import cloudOffline from '../../../../node_modules/ionicons/dist/svg/cloud-offline-outline.svg' with {
  loader: 'text',
};
import openEye from '../../../../node_modules/ionicons/dist/svg/eye.svg' with { loader: 'text' };
import shutEye from '../../../../node_modules/ionicons/dist/svg/eye-off.svg' with {
  loader: 'text',
};
import house from '../../../../node_modules/ionicons/dist/svg/home.svg' with { loader: 'text' };
import menu from '../../../../node_modules/ionicons/dist/svg/menu-outline.svg' with {
  loader: 'text',
};
import bell from '../../../../node_modules/ionicons/dist/svg/notifications.svg' with {
  loader: 'text',
};

/**
 * Returns an icon with exactly the same text as in `ionicons/icons`. Otherwise, `addIcons` would
 * warn that one name has two different icons.
 */
function icon(source: string) {
  const styled = source
    .replaceAll(' fill="none" stroke="currentColor"', '')
    .replaceAll('stroke-width="32px"', 'class="ionicon-fill-none ionicon-stroke-width"')
    .replaceAll('stroke-width="48px"', '$& class="ionicon-fill-none"');
  return `data:image/svg+xml;utf8,${styled.replaceAll('"', "'")}`;
}

export const addOutline = icon(add);
export const arrowBackOutline = icon(arrowBack);
export const closeOutline = icon(close);
export const cloudOfflineOutline = icon(cloudOffline);
export const eye = icon(openEye);
export const eyeOff = icon(shutEye);
export const home = icon(house);
export const menuOutline = icon(menu);
export const notifications = icon(bell);
