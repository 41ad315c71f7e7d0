/*
 * Types texts into one number field and checks which are emitted and which are refused. Typing
 * alone never shows the error here; `focusInvalidNumberField` triggers it, as a page would before
 * sending data.
 */
import { TestBed } from '@angular/core/testing';
import { provideIonicAngular } from '@ionic/angular/provide';
import { expect, it } from 'vitest';
import { eventually } from '../../core/testing/eventually.fixture';
import { NumberFieldComponent, focusInvalidNumberField } from './number-field.component';

it('emits only whole numbers, and shows an error at the field for any other text', async () => {
  TestBed.configureTestingModule({ providers: [provideIonicAngular({ useSetInputAPI: true })] });
  const fixture = TestBed.createComponent(NumberFieldComponent);
  // Makes "-1" invalid, which would otherwise be a whole number like any other.
  fixture.componentRef.setInput('min', 0);
  const page = fixture.nativeElement as HTMLElement;
  // An element can only receive the focus while it's in the document.
  document.body.append(page);
  const field = await eventually(() => {
    const input = page.querySelector('input');
    if (!input) throw new Error('Ionic draws it later.');
    return input;
  });
  const typed: string[] = [];
  fixture.componentInstance.typed.subscribe((text) => typed.push(text));

  const refused = [];
  for (const text of ['30', ' 30 ', '', '30-', '-1', '1.5', '1e3', 'about 5']) {
    field.value = text;
    field.dispatchEvent(new Event('input', { bubbles: true }));
    await fixture.whenStable();
    // Each keystroke hides the error again, even after a refused text.
    expect(page.querySelector('[role=alert]')).toBeNull();
    if (focusInvalidNumberField(page)) refused.push(text);
    await fixture.whenStable();
  }
  expect(refused).toEqual(['30-', '-1', '1.5', '1e3', 'about 5']);
  // " 30 " is emitted without its spaces, and the empty text counts as valid.
  expect(typed).toEqual(['30', '30', '']);
  expect(page.querySelector('[role=alert]')?.textContent).toBe('Whole numbers only');
  expect([document.activeElement, getSelection()?.toString()]).toEqual([field, 'about 5']);

  // The page may pass back the last number that the field emitted, as a number instead of a string.
  fixture.componentRef.setInput('value', '30');
  await fixture.whenStable();
  field.value = '30-';
  field.dispatchEvent(new Event('input', { bubbles: true }));
  // "30" and 30 give the same string, so the field keeps the user's "30-" and is still invalid.
  fixture.componentRef.setInput('value', 30);
  await fixture.whenStable();
  expect(focusInvalidNumberField(page)).toBe(true);
});
