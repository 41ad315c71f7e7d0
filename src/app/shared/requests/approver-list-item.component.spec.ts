/*
 * Renders the row of a request and checks what a user meets there: which button takes a tap, in
 * which order the people and the title are read, and that a missing person leaves no trace. `show`
 * creates the row with default inputs that a test can replace, and `pressedOn` finds the button
 * under a point. The latter depends on real positions, so the tests need a browser that does
 * layout.
 */
import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { provideIonicAngular } from '@ionic/angular/provide';
import { describe, expect, it } from 'vitest';
import { ApproverListItemComponent } from './approver-list-item.component';

/**
 * The target and the submitter are different people, so that the tests can tell whose button was
 * pressed and whose name comes first.
 */
const request = {
  id: 1,
  type: 0,
  itemType: 0,
  typeFriendlyName: 'Add Privilege',
  name: 'VPN Access',
  submitDate: new Date().toISOString(),
  targetUser: { domain: 'HARBOR', userId: 'tina.vale', displayName: 'Tina Vale' },
  submittingUser: { domain: 'HARBOR', userId: 'otto.quinn', displayName: 'Otto Quinn' },
};

function show(inputs: object) {
  TestBed.configureTestingModule({
    providers: [provideIonicAngular(), provideHttpClient(), provideHttpClientTesting()],
  });
  const fixture = TestBed.createComponent(ApproverListItemComponent);
  // `inputs` is spread last, so a test can replace even `request` and `viewMode`.
  for (const [name, value] of Object.entries({ request, viewMode: 'Details', ...inputs })) {
    fixture.componentRef.setInput(name, value);
  }
  TestBed.tick();
  return fixture.nativeElement as HTMLElement;
}

/** The button that a finger on the middle of this presses. */
function pressedOn(area: Element) {
  // `elementFromPoint` finds nothing outside the viewport, so the area is scrolled into view
  // before it is measured.
  area.scrollIntoView();
  const { x, y, width, height } = area.getBoundingClientRect();
  // Takes the topmost element at the center, so a button laid over the area counts even if it
  // isn't an ancestor of it. An area from x = 10 with a width of 40 is probed at x = 30. Without a
  // button the result is undefined.
  return document.elementFromPoint(x + width / 2, y + height / 2)?.closest('button')?.innerText;
}

describe("a request's row", () => {
  const title = 'Add Privilege';

  // The first three results belong to the heading's button, the tile and the time, and the last
  // two to the avatars in document order. By "Requestor" the submitter comes first. When people
  // can't be opened, taps on the avatars go to the title's button.
  it.each([
    ['Action Required', true, [title, title, title, 'Tina Vale', 'Otto Quinn']],
    ['Requestor', true, [title, title, title, 'Otto Quinn', 'Tina Vale']],
    ['Requestor', false, [title, title, title, title, title]],
  ])('by %s, opening people: %s, takes each tap', (selectedView, propagateUserPage, pressed) => {
    const row = show({ selectedView, propagateUserPage });
    const areas = ['h2 button', '.tile', '.when', 'app-avatar'];
    expect(areas.flatMap((area) => [...row.querySelectorAll(area)].map(pressedOn))).toEqual(
      pressed,
    );
  });

  it('is read in the order in which it is seen', () => {
    // `textContent` follows the order in the DOM, which is what a screen reader goes by. The `s`
    // flag lets the pattern span line breaks.
    expect(show({ selectedView: 'Requestor' }).textContent).toMatch(/Otto.*Tina.*Add Privilege/s);
  });

  it.each(['List', 'Details'])('names nobody "null" in %s, and asks about nobody', (viewMode) => {
    const targetUser = { domain: null, userId: null };
    const row = show({ viewMode, request: { ...request, targetUser } });
    // Shows that the row was rendered, since an empty one would also pass the next check.
    expect(row.textContent).toContain('Otto Quinn');
    expect(row.textContent).not.toMatch(/null|undefined/);
    // Fails if the row has sent a request, for example for the picture of the missing person.
    TestBed.inject(HttpTestingController).verify();
  });
});
