/*
 * Tests how a profile attribute is displayed, edited as a list and filled from a file. Each test
 * calls `show`, which renders the component with its inputs and returns helpers to press buttons,
 * read the fields and inspect the emitted edits. The file test replaces the error alert by a spy
 * and passes real `File` objects through the file input.
 */
import { TestBed } from '@angular/core/testing';
import { provideIonicAngular } from '@ionic/angular/provide';
import { beforeEach, describe, expect, it, vi } from 'vitest';
import type { ProfileAttribute } from '../../core/api/users/user-record';
import { QuillonSideInputItemComponent } from './quillon-side-input-item.component';
import { UtilityService } from '../../core/feedback/utility.service';
import { eventually } from '../../core/testing/eventually.fixture';

describe('a profile attribute', () => {
  beforeEach(() => {
    TestBed.configureTestingModule({ providers: [provideIonicAngular()] });
  });

  // Renders the component and waits until it is stable. `inputs` is spread last, so a test can add
  // inputs or override the default label.
  async function show(profileAttr: ProfileAttribute<string | string[]>, inputs: object = {}) {
    const fixture = TestBed.createComponent(QuillonSideInputItemComponent);
    for (const [name, value] of Object.entries({ profileAttr, attrLabel: 'Phone', ...inputs })) {
      fixture.componentRef.setInput(name, value);
    }
    // Collects each emitted value in order: `edits.at(-1)` is the latest one, and the length shows
    // whether a rejected file emitted anything.
    const edits: unknown[] = [];
    fixture.componentInstance.edited.subscribe((value) => edits.push(value));
    await fixture.whenStable();
    const item = fixture.nativeElement as HTMLElement;
    const press = async (name: string) => {
      item.querySelector<HTMLElement>(`[aria-label="${name}"]`)!.click();
      await fixture.whenStable();
    };
    // A function, not a list, because pressing a button can add or remove fields. Each field is
    // read as a pair of its value and whether it is read-only.
    const fields = () =>
      Array.from(item.querySelectorAll('ion-input'), ({ value, readonly }) => [value, readonly]);
    return { item, press, fields, edits, isReading: fixture.componentInstance.isReading };
  }

  it('shows the previous value only if it differs from the current one', async () => {
    const now = { value: 'Oslo', toDisplay: true, editable: true };
    const changed = await show(now, { oldProfileAttr: { value: 'Bergen' } });
    expect(changed.fields()).toEqual([
      ['Bergen', true],
      ['Oslo', false],
    ]);
    const same = await show(now, { oldProfileAttr: { value: 'Oslo' } });
    expect(same.fields()).toEqual([['Oslo', false]]);
    // Without `toDisplay`, a value alone must not make any text appear.
    expect((await show({ value: 'Oslo' })).item.textContent).toBe('');
  });

  it('adds texts to a list and removes them', async () => {
    const phones = { value: ['1'], toDisplay: true };
    const { item, press, fields, edits } = await show(phones, { type: 'text-array' });
    // A list with a single text is expected to have only one button; a second text brings the one
    // to remove an entry.
    expect(item.querySelectorAll('button')).toHaveLength(1);
    await press('Add');
    const second = item.querySelectorAll('ion-input')[1];
    // Imitates typing by sending the event that Ionic's input emits, with the new text in
    // `detail.value`.
    second.dispatchEvent(new CustomEvent('ionInput', { detail: { value: '2' } }));
    expect(edits.at(-1)).toEqual(['1', '2']);
    await press('Remove 1');
    expect(edits.at(-1)).toEqual(['2']);
    expect(fields()).toHaveLength(1);
  });

  it("shows no buttons for a list that can't be edited", async () => {
    const phones = { value: ['1', '2'], toDisplay: true, editable: false };
    const { item, fields } = await show(phones, { type: 'text-array' });
    expect(fields()).toEqual([
      ['1', true],
      ['2', true],
    ]);
    expect(item.querySelector('button')).toBeNull();
  });

  it('emits a selected picture as a data URL, and rejects other files', async () => {
    // The stub resolves at once, so no alert opens and the calls can be counted.
    const tell = vi.spyOn(TestBed.inject(UtilityService), 'displayErrorAlert').mockResolvedValue();
    const picture = { value: '', toDisplay: true };
    const { item, edits, isReading } = await show(picture, { type: 'file', accept: 'image/*' });
    const chooser = item.querySelector('input')!;
    const choose = (content: BlobPart, name: string, type: string) => {
      // A `FileList` has no constructor, so a `DataTransfer` is used to build the one that the
      // file input needs.
      const files = new DataTransfer();
      files.items.add(new File([content], name, { type }));
      chooser.files = files.files;
      // Setting `files` from a script doesn't trigger this event.
      chooser.dispatchEvent(new Event('change'));
    };
    const dot = 'R0lGODlhAQABAIAAAAAAAP///yH5BAEAAAAALAAAAAABAAEAAAIBRAA7';
    // `atob` returns one character per byte. Passing that string to `File` would encode it as
    // UTF-8 and turn each byte above 127 into two, so it is converted to bytes first.
    const bytes = Uint8Array.from(atob(dot), (letter) => letter.charCodeAt(0));
    choose(bytes, 'a.gif', 'image/gif');
    // Has to be checked before anything is awaited: the component sets the flag synchronously and
    // resets it once the file is read.
    expect(isReading()).toBe(true);
    await eventually(() => expect(edits).toEqual([`data:image/gif;base64,${dot}`]));
    const drawn = '<svg xmlns="http://www.w3.org/2000/svg" width="1" height="1"/>';
    choose(drawn, 'a.svg', 'image/svg+xml');
    await eventually(() =>
      expect(tell.mock.lastCall?.[0]).toContain("We can't display this picture"),
    );
    // Name and type claim a JPEG, but the content is plain text, so the content must decide.
    choose('My notes', 'notes.jpg', 'image/jpeg');
    await eventually(() => expect(tell).toHaveBeenCalledTimes(2));
    // The alert is the last step of a rejection, so after the second call the rest is settled: one
    // edit from the GIF, an empty file input and no reading in progress.
    expect([edits.length, chooser.value, isReading()]).toEqual([1, '', false]);
  });
});
