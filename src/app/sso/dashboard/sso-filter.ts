import { signal } from '@angular/core';

const LICENSES = [
  'Launched',
  'Owned',
  'Assigned',
  'Used',
  'Not Used - Savings',
  'Compliance Need',
  'Alpha',
] as const;

export type License = (typeof LICENSES)[number];
export type Unit = 'Days' | 'Currency' | 'Count' | 'Percent';

export function unitsOf(license: License): Unit[] {
  return license === 'Launched' || license === 'Alpha'
    ? ['Days']
    : ['Currency', 'Count', 'Percent'];
}

/**
 * Metric by which the dashboard is sorted, consisting of a license type and a unit. The dashboard
 * also highlights this metric.
 */
export class SsoFilter {
  private readonly license = signal<License>('Launched');
  private readonly unit = signal<Unit>('Days');

  get activeLicense() {
    return this.license();
  }

  /** Also resets the unit to the first one, so set the license type before the unit. */
  set activeLicense(license) {
    this.license.set(license);
    this.unit.set(unitsOf(license)[0]);
  }

  get activeUnit() {
    return this.unit();
  }

  set activeUnit(unit) {
    if (this.unitsArray.includes(unit)) this.unit.set(unit);
  }

  get licenseArray() {
    return [...LICENSES];
  }

  get unitsArray() {
    return unitsOf(this.license());
  }
}
