import { signal } from '@angular/core';

export interface DuoDevice {
  name: string;
  /** Whether the device is selected. Duo sends codes and notifications to the selected device. */
  checked: boolean;
  /** Labels of the buttons for the factors that the device supports. */
  type: string[];
}

export type DuoFactor = 'none' | 'sms' | 'phone' | 'push' | 'mobile_otp';

/**
 * Button labels of each factor: before the user selects it, and while Duo waits for a confirmation.
 */
const captions: Partial<Record<string, [first: string, then?: string]>> = {
  sms: ['Send SMS'],
  phone: ['Call This Device', 'Verify Call'],
  push: ['Send Push Notification', 'Verify Notification'],
  mobile_otp: ['Confirm OTP'],
};

function factorOf(caption: string) {
  const found = Object.entries(captions).find(([, texts]) => texts?.includes(caption));
  return (found?.[0] ?? 'none') as DuoFactor;
}

export class DuoDevices {
  readonly list = signal<DuoDevice[]>([]);
  readonly factor = signal<DuoFactor>('none');
  /**
   * Name of the device that the user has selected. The name isn't cleared with the list, so that a
   * repeated request goes to the same device.
   */
  preferredName = '';

  get selectedName() {
    return this.list().find(({ checked }) => checked)?.name ?? '';
  }

  clear() {
    this.list.set([]);
    this.factor.set('none');
  }

  /**
   * Updates the list with the devices from a response. Selects the first device, unless the user
   * has selected another one.
   */
  setDevices(devices: Record<string, string[]> | undefined, withFactors: boolean) {
    const names = Object.keys(devices ?? {});
    const selectedName = names.includes(this.preferredName) ? this.preferredName : names[0];
    const factorsOf = (name: string) => (withFactors && devices?.[name]) || [];
    this.list.set(
      names.map((name) => ({
        name,
        checked: name === selectedName,
        type: factorsOf(name).flatMap((factor) => captions[factor]?.[0] ?? []),
      })),
    );
  }

  choose(name: string) {
    this.preferredName = name;
    this.list.update((list) => list.map((each) => ({ ...each, checked: each.name === name })));
    this.use('none');
  }

  factorAt(deviceIndex: number, captionIndex: number) {
    return factorOf(this.list()[deviceIndex]?.type[captionIndex] ?? '');
  }

  use(factor: DuoFactor) {
    this.factor.set(factor);
    this.list.update((list) => list.map((device) => withFactorCaptions(factor, device)));
  }
}

function withFactorCaptions(factor: DuoFactor, device: DuoDevice) {
  const type = device.type.map((caption) => {
    const [first, then] = captions[factorOf(caption)] ?? [caption];
    return device.checked && factorOf(caption) === factor ? (then ?? first) : first;
  });
  return { ...device, type };
}
