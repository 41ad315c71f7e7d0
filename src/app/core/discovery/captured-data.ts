import type { PhoneShell } from '../device/phone-shell';

/** Returns the data about the device that is sent with a registration or a chat. */
export async function getCapturedData(
  phone: PhoneShell,
  latitude: number | undefined,
  longitude: number | undefined,
  userInterface: string | undefined,
) {
  const place = latitude && longitude ? { Latitude: latitude, Longitude: longitude } : {};
  const device = phone.isPhone ? await phoneData(phone) : browserData();
  return { ...device, ...place, Interface: userInterface };
}

async function phoneData(phone: PhoneShell): Promise<Record<string, string>> {
  const { manufacturer, model, platform, osVersion } = await phone.device();
  return {
    'Device Type': 'Mobile',
    'Device Make/Model': `${manufacturer}/${model}`,
    'Device Platform and Version': `${platform}/${osVersion}`,
  };
}

function browserData(): Record<string, string> {
  const { system, browser } = parseUserAgent(navigator.userAgent);
  return {
    'Device Type': 'Desktop',
    'Device Platform and Version': system,
    'Browser Make/Version': browser,
  };
}

const systems: [string, RegExp][] = [
  ['Windows', /Windows NT ([\d.]+)/],
  ['iOS', /(?:iPhone )?OS ([\d_]+) like Mac/],
  ['macOS', /Mac OS X ([\d_.]+)/],
  ['Android', /Android ([\d.]+)/],
  ['Linux', /Linux()/],
];
/**
 * The order matters, because most browsers also list the names of browsers that they are compatible
 * with.
 */
const browsers: [string, RegExp][] = [
  ['Edge', /Edg(?:A|iOS)?\/([\d.]+)/],
  ['Opera', /OPR\/([\d.]+)/],
  ['Firefox', /(?:Firefox|FxiOS)\/([\d.]+)/],
  ['Chrome', /(?:Chrome|CriOS)\/([\d.]+)/],
  ['Safari', /Version\/([\d.]+).*Safari/],
];

/**
 * Returns the names and versions of the operating system and the browser, such as "Windows/10.0".
 */
export function parseUserAgent(text: string) {
  const find = (table: [string, RegExp][]) => {
    for (const [name, pattern] of table) {
      const version = pattern.exec(text)?.[1];
      if (version !== undefined) return `${name}/${version.replace(/_/g, '.')}`;
    }
    return 'Unknown/';
  };
  return { system: find(systems), browser: find(browsers) };
}
