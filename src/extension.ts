// Connects the application to the browser extension that fills in sign-in forms. They communicate
// only through the events below, so the names and contents of these events must not change. The
// application calls only InstanceLaunchWithCredentials, in src/app/sso/launch/extension-bridge.ts.
// The other functions are called by the extension, and by pages that contain its markup.

const [WEB_FORM, SAML, OPEN_ID] = ['1', '3', '4'];
/**
 * Milliseconds to wait, because the extension adds its marker shortly after the page has loaded.
 */
const BEFORE_DETECTION = 1000;

function detect() {
  const isInstalled = !!document.querySelector('div#QuillonPluginInstalled');
  sessionStorage.setItem('isExtensionInstalled', isInstalled ? '1' : '0');
  sessionStorage.setItem('isAutoAppsOpened', 'true');
}

/** Returns the name of the browser. If several tests match, the last one counts. */
function get_browser_name() {
  const { userAgent, vendor } = navigator;
  const page = window as { opr?: { addons?: unknown }; opera?: unknown; StyleMedia?: unknown };
  const isIe = 'documentMode' in document;
  const tests = Object.entries({
    opera: page.opr?.addons || page.opera || userAgent.includes(' OPR/'),
    firefox: 'InstallTrigger' in window,
    safari: String(HTMLElement).includes('Constructor'),
    ie: isIe,
    edge: !isIe && page.StyleMedia,
    chrome: userAgent.includes('Chrome') && vendor.includes('Google Inc'),
  });
  return tests.findLast(([, fits]) => fits)?.[0] ?? '';
}

function tell(name: string, content?: object) {
  const bubbles = get_browser_name() === 'edge';
  document.dispatchEvent(
    content
      ? new CustomEvent(name, { bubbles, detail: JSON.stringify(content) })
      : new Event(name, { bubbles }),
  );
}

function AttachClientEvents() {
  const name = 'triggerAttachSsoClickEvents';
  if (get_browser_name() === 'ie') postMessage(JSON.stringify({ CallFunctionName: name }), '*');
  else tell(name);
  attachNonWebFormClickEvents();
}

const stored = (key: string) =>
  JSON.parse(sessionStorage.getItem(key) ?? '') as Partial<Record<string, string>>;

function getAccessToken() {
  try {
    return stored('currentUser')['token'] ?? '';
  } catch (error) {
    // Logs only the name of the error, because its message may contain the stored data.
    console.log((error as Error).name);
    return '';
  }
}

/**
 * Adds a click listener to each item. This can run repeatedly, because an element ignores a
 * listener that it already has.
 */
function attachNonWebFormClickEvents() {
  for (const item of document.querySelectorAll('.ssoItemNoExt'))
    item.addEventListener('click', launchItem);
}

function launchItem(click: Event) {
  const token = getAccessToken();
  if (!token) return;
  click.preventDefault();
  const item = click.currentTarget as Element;
  const isOpenId =
    item.hasAttribute('data-isoidcauthangular') && sessionStorage.getItem('oidcData');
  const type = item.hasAttribute('data-issaml2auth') ? SAML : isOpenId ? OPEN_ID : '';
  const address = getUrlForNonWebFormAppLaunch(token, item.getAttribute('data-id') ?? '', type);
  const opened = address && open(address, '_blank');
  if (!opened) return;
  opened.opener = null;
  opened.focus();
}

function getUrlForNonWebFormAppLaunch(token: string, id: string, authType: string) {
  const encoded = encodeURIComponent;
  if (authType === SAML) return `../SAML/SAMLLaunch?linkId=${id}&token=${encoded(token)}`;
  if (authType !== OPEN_ID) return null;
  const { oidc_cookie = '', oidc_session = '' } = stored('oidcData');
  const session = `oidc_cookie=${encoded(oidc_cookie)}&oidc_session=${encoded(oidc_session)}`;
  return `../sso/OpenIDConnect/Launch?${session}&token=${encoded(token)}&target_id=${encoded(id)}`;
}

function InstanceLaunch(
  authType: string,
  dataId: string,
  dataKey: string,
  dataTarget: string,
  dataCallback: string,
  token: string,
) {
  if (authType === WEB_FORM)
    return tell('triggerInstanceLaunch', { authType, dataId, dataKey, dataTarget, dataCallback });
  const address = getUrlForNonWebFormAppLaunch(token, dataId, authType);
  if (address) location.assign(address);
}

function InstanceLaunchWithCredentials(authType: string, data: object) {
  if (authType === WEB_FORM) tell('triggerInstanceLaunchWithCredentials', { data });
}

function OpenAutoSSOTiles() {
  for (const part of document.querySelectorAll<HTMLElement>('a.auto-signonclick > * > *'))
    part.click();
  sessionStorage.removeItem('comingFromAuthPage');
}

Object.assign(window, {
  detect,
  get_browser_name,
  AttachClientEvents,
  getAccessToken,
  attachNonWebFormClickEvents,
  getUrlForNonWebFormAppLaunch,
  InstanceLaunch,
  InstanceLaunchWithCredentials,
  OpenAutoSSOTiles,
});
// The document is already parsed, because this script is deferred.
setTimeout(detect, BEFORE_DETECTION);

// Makes this file a module, so that only the functions above become global.
export {};
