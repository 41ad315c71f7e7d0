export interface DuoDevice {
  name: string;
  /** Requests go to this one. */
  checked: boolean;
  /** Captions of the buttons for what the device can do. */
  type: string[];
}

export type DuoFactor = 'none' | 'sms' | 'phone' | 'push' | 'mobile_otp';

/** Captions of each factor: before it is used, and while its outcome is awaited. */
const captions: Partial<Record<string, [first: string, then?: string]>> = {
  sms: ['Send SMS'],
  phone: ['Call This Device', 'Verify Call'],
  push: ['Send Push Notification', 'Verify Notification'],
  mobile_otp: ['Confirm OTP'],
};

export function factorOf(caption: string) {
  const found = Object.entries(captions).find(([, texts]) => texts?.includes(caption));
  return (found?.[0] ?? 'none') as DuoFactor;
}

/** The devices of a reply. The first one is marked, unless the person has chosen another. */
export function devicesOf(
  list: Record<string, string[]> | undefined,
  withFactors: boolean,
  chosen = '',
): DuoDevice[] {
  const names = Object.keys(list ?? {});
  const marked = names.includes(chosen) ? chosen : names[0];
  return names.map((name) => ({
    name,
    checked: name === marked,
    type: withFactors ? (list?.[name] ?? []).flatMap((factor) => captions[factor]?.[0] ?? []) : [],
  }));
}

/** The same devices, with the captions of the factor that is in use. */
export function withFactor(devices: DuoDevice[], factor: DuoFactor) {
  return devices.map((device) => ({
    ...device,
    type: device.type.map((caption) => {
      const [first, then] = captions[factorOf(caption)] ?? [caption];
      return device.checked && factorOf(caption) === factor ? (then ?? first) : first;
    }),
  }));
}

export function withMark(devices: DuoDevice[], name: string) {
  return devices.map((device) => ({ ...device, checked: device.name === name }));
}
