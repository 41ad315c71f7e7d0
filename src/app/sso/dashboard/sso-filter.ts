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

/** The figure that the dashboard orders by and brings forward. Its unit always fits its licence type. */
export class SsoFilter {
  private readonly license = signal<License>('Launched');
  private readonly unit = signal<Unit>('Days');

  get activeLicense() {
    return this.license();
  }

  /** Puts the unit back to the first: set the licence first, the unit second. */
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
