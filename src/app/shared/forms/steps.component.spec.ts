/*
 * Renders the steps with "Store" as the current one, taps the last step and checks what is
 * emitted. It runs once with clickable steps and once without.
 */
import { inputBinding, outputBinding } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { describe, expect, it } from 'vitest';
import { StepsComponent } from './steps.component';

describe('app-steps', () => {
  it.each([
    [true, ['Result']],
    [false, []],
  ])('with isClickable %s, a tap only emits %j', async (isClickable, expected) => {
    const tapped: string[] = [];
    const fixture = TestBed.createComponent(StepsComponent, {
      bindings: [
        inputBinding('labels', () => ['Set up', 'Store', 'Result']),
        inputBinding('current', () => 'Store'),
        inputBinding('isClickable', () => isClickable),
        outputBinding<string>('stepSelected', (label) => tapped.push(label)),
      ],
    });
    await fixture.whenStable();
    const host = fixture.nativeElement as HTMLElement;

    // Without `isClickable` there is no button, so `?.` skips the click and `tapped` stays empty.
    host.querySelector<HTMLElement>('li:last-child button')?.click();
    await fixture.whenStable();

    expect(tapped).toEqual(expected);
    // The component only reports the tap. The highlight stays on "Store" because `current` hasn't
    // changed.
    expect(host.querySelector('[aria-current]')?.textContent?.trim()).toBe('Store');
  });
});
