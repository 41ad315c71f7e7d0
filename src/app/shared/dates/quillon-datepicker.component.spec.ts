/*
 * Runs the date picker inside a small form page, with the real Ionic modal. `open` draws the page
 * with a value, and `press` opens the calendar and clicks one of its buttons. The tests then
 * compare three things: the text of the field, the value that came back through `ngModel`, and the
 * events collected in `chosen`. Ionic shows and removes the modal asynchronously, so steps that
 * depend on it are retried with `eventually`.
 */
import { Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { FormsModule } from '@angular/forms';
import { provideIonicAngular } from '@ionic/angular/provide';
import { beforeEach, describe, expect, it } from 'vitest';
import { minDate, toIsoString } from '../../core/formats/dates';
import { QuillonDatepickerComponent } from './quillon-datepicker.component';
import type { PeriodEnd } from './local-day';
import { eventually } from '../../core/testing/eventually.fixture';

/**
 * Parent page that binds the picker like a real form. Both outputs write to `chosen`, with
 * "nothing" for a cancelled calendar, so one list shows which events occurred and in what order.
 */
@Component({
  imports: [FormsModule, QuillonDatepickerComponent],
  template: `
    <app-quillon-datepicker
      name="date"
      [presentation]="presentation()"
      [ableNeverSet]="ableNeverSet()"
      [periodEnd]="periodEnd()"
      [(ngModel)]="date"
      (onDateChange)="chosen.push($event)"
      (cancelled)="chosen.push('nothing')"
    />
  `,
})
class FormPage {
  readonly date = signal<string | null>(null);
  readonly presentation = signal<'date' | 'date-time'>('date');
  readonly ableNeverSet = signal(false);
  readonly periodEnd = signal<PeriodEnd | undefined>(undefined);
  readonly chosen: unknown[] = [];
}

describe('the date picker', () => {
  beforeEach(() => {
    TestBed.configureTestingModule({
      providers: [provideIonicAngular({ animated: false, useSetInputAPI: true })],
    });
  });

  // Draws a new page with the given value, and returns the button that shows the date. It doesn't
  // open the calendar.
  async function open(date: string, settings: Partial<{ never: boolean; time: boolean }> = {}) {
    const fixture = TestBed.createComponent(FormPage);
    const page = fixture.componentInstance;
    page.date.set(date);
    page.ableNeverSet.set(!!settings.never);
    page.presentation.set(settings.time ? 'date-time' : 'date');
    // `ngModel` passes its value on asynchronously, so the field has its final text only after
    // this.
    await fixture.whenStable();
    const field = (fixture.nativeElement as HTMLElement).querySelector('button')!;
    return { fixture, page, field };
  }

  // Opens the calendar, clicks the button with this exact text, and waits until the modal is gone.
  // Returns what the field showed in the meantime.
  async function press(field: HTMLElement, text: string) {
    field.click();
    const button = await eventually(() => {
      const buttons = document.querySelectorAll<HTMLElement>('ion-modal ion-button');
      return [...buttons].find((one) => one.textContent?.trim() === text) ?? expect.fail();
    });
    // Must be read before the click, because closing the calendar clears the suggested date.
    const shownWhileOpen = field.textContent?.trim();
    await eventually(() => expect(document.querySelector('ion-modal.show-modal')).toBeTruthy());
    button.click();
    await eventually(() => expect(document.querySelector('ion-modal')).toBeNull());
    return shownWhileOpen;
  }

  // A day without a time counts as local midnight, hence 12:00 AM. Time 0, the minimum date and
  // unreadable text all count as no date.
  it.each([
    ['2023-10-05T14:20:00', 'Oct 5, 2023', 'Oct 5, 2023, 02:20 PM'],
    ['2023-10-05', 'Oct 5, 2023', 'Oct 5, 2023, 12:00 AM'],
    ['2023-10-05T14:20:00.0001970', 'Oct 5, 2023', 'Oct 5, 2023, 02:20 PM'],
    [toIsoString(new Date(0)), 'Never', 'Never'],
    [minDate(), 'Never', 'Never'],
    ['abc', 'Never', 'Never'],
  ])('shows %s as %s', async (date, day, time) => {
    expect((await open(date)).field.textContent?.trim()).toBe(day);
    expect((await open(date, { time: true })).field.textContent?.trim()).toBe(time);
  });

  // `writeValue` hands the converted text back through the form's callback, so the page's own
  // signal changes without any user action.
  it("converts the date of a form to local time, and doesn't change an invalid date", async () => {
    const { page } = await open('2023-10-05T12:20:00Z');
    expect(page.date()).toBe(toIsoString(new Date('2023-10-05T12:20:00Z')));
    expect((await open('abc')).page.date()).toBe('abc');
  });

  it.each([minDate(), ''])(
    '"Cancel" keeps the value "%s", and "OK" selects today',
    async (date) => {
      const { fixture, page, field } = await open(date);
      // While the calendar is open, the field shows the suggested date instead of "Never".
      expect(await press(field, 'Cancel')).not.toBe('Never');
      await fixture.whenStable();
      expect([page.date(), field.textContent?.trim()]).toEqual([date, 'Never']);
      expect(page.chosen).toEqual(['nothing']);

      await press(field, 'OK');
      await eventually(() =>
        expect(page.date()?.slice(0, 10)).toBe(toIsoString(new Date()).slice(0, 10)),
      );
      // The value must have seconds and a numeric offset, not just a day.
      expect(page.date()).toMatch(/T\d\d:\d\d:\d\d[+-]\d\d:\d\d$/);
    },
  );

  // Only a time of 23:59:00 gets 59 seconds at the end of a period, so 14:20:00 stays as it is.
  it.each([
    ['first', '', 'T00:00:00'],
    ['last', '', 'T23:59:59'],
    ['last', '2023-10-05T14:20:00', 'T14:20:00'],
  ] as const)('for the %s day and the value "%s", "OK" selects %s', async (end, date, time) => {
    const { fixture, page, field } = await open(date, { time: true });
    page.periodEnd.set(end);
    await fixture.whenStable();
    await press(field, 'OK');
    await eventually(() => expect(page.date()).toContain(time));
  });

  it('offers future years if no latest date is set', async () => {
    (await open('2023-10-05T14:20:00')).field.click();
    // The picker's default limit is 100 years after the current year, so 20 years ahead must be in
    // the list.
    const later = String(new Date().getFullYear() + 20);
    await eventually(() => {
      const calendar = document.querySelector('ion-datetime')?.shadowRoot;
      const years = calendar?.querySelectorAll('.year-column ion-picker-column-option') ?? [];
      expect([...years].map(({ textContent }) => textContent)).toContain(later);
    });
    // `press` searches the whole document, so a modal left open could be mistaken for that of a
    // later test.
    await document.querySelector('ion-modal')!.dismiss();
  });

  it('sets a date to never, and emits only dates that the user selects', async () => {
    const { page, field } = await open('2023-10-05T14:20:00', { never: true });
    await press(field, 'Set to Never');
    await eventually(() => expect(page.date()).toBe(minDate()));
    // The initial value went through `writeValue` too, but left no entry here.
    expect(page.chosen).toEqual([minDate()]);
  });
});
