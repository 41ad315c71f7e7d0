/*
 * Tests the user summary card with a simulated server and two cards for the same user on one page.
 * `open` creates the page and returns helpers that answer the requests, press a button and read
 * the text of each card. The page's signals change the inputs of both cards at once. A test
 * usually answers the requests, waits for `texts` and compares the result with what a user would
 * see. As `answer` accepts exactly one request of each kind, it also checks that the cards share
 * their requests.
 */
import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideIonicAngular } from '@ionic/angular/provide';
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { HdService } from '../../../core/api/users/hd.service';
import { UtilityService } from '../../../core/feedback/utility.service';
import { resetStorage } from '../../../core/testing/device.fixture';
import { UserSummaryComponent, type UserSummaryOptions } from './user-summary.component';

@Component({
  imports: [UserSummaryComponent],
  template: `
    @for (card of [1, 2]; track card) {
      <app-user-summary
        [actionUser]="{ domain: domain(), userId: userId() }"
        [authType]="authType()"
        [options]="options()"
      />
    }
  `,
})
class TwoCardsPage {
  readonly domain = signal('HARBOR');
  readonly userId = signal('tina.vale');
  readonly authType = signal<3 | 4 | undefined>(3);
  readonly options = signal<UserSummaryOptions>({});
}

/**
 * `badgeOf` compares these states as text: 'FALSE' for disabled means enabled, and 'TRUE' for
 * locked means locked.
 */
const account = {
  connectorId: 4,
  connectorName: 'HARBOR',
  iconImagePath: '',
  systemUserAccountDisabled: 'FALSE',
  systemUserAccountLocked: 'TRUE',
};

describe('the user summary card', () => {
  beforeEach(() => {
    resetStorage();
    TestBed.configureTestingModule({
      providers: [provideHttpClient(), provideHttpClientTesting(), provideIonicAngular()],
    });
  });

  // `set` runs before the first tick, so the cards already have the changed inputs when they
  // decide what to request.
  function open(set: (page: TwoCardsPage) => void = () => undefined) {
    const fixture = TestBed.createComponent(TwoCardsPage);
    set(fixture.componentInstance);
    const http = TestBed.inject(HttpTestingController);
    TestBed.tick();
    return {
      http,
      page: fixture.componentInstance,
      press: (text: string) => {
        const buttons = (fixture.nativeElement as HTMLElement).querySelectorAll('button');
        [...buttons].find((button) => button.textContent.trim() === text)!.click();
      },
      // The timeout lets pending promises settle before the page is rendered again. Line breaks
      // and repeated spaces are collapsed, so the layout doesn't affect the comparison.
      texts: async () => {
        await new Promise((resolve) => setTimeout(resolve));
        TestBed.tick();
        const cards = fixture.nativeElement as HTMLElement;
        return [...cards.querySelectorAll<HTMLElement>('.lines')].map((card) =>
          card.innerText.replace(/\s+/g, ' ').trim(),
        );
      },
      /** Responds to one request of each kind. The test fails if there is a second one. */
      answer: (name: string, score: number | null, connectors: unknown, status = 200) => {
        http
          .expectOne((request) => request.url.endsWith('/api/user-data'))
          .flush({ displayName: name, email: `${name}@x.test` });
        http
          .expectOne((request) => request.url.endsWith('/riskProfile'))
          .flush({ responseCode: 0, riskScoreData: { score } });
        http
          .expectOne((request) => request.url.endsWith('/connectors'))
          .flush(connectors as object, { status, statusText: 'Answer' });
      },
    };
  }

  it('sends each request only once, however many cards show the same user', async () => {
    const { answer, texts, http } = open();
    // A null entry in the list doesn't hide the other accounts.
    answer('Tina', 47, { response: { systemConnectors: [null, account] } });
    const [one, other] = await texts();
    expect(one).toBe(other);
    // The "H" at the end is the badge of the HARBOR account, which shows a letter instead of an
    // image.
    expect(one).toBe('Tina HARBOR/tina.vale Tina@x.test 47 Med Risk H');
    http.verify();
  });

  it('hides the data of the previous user when the user changes', async () => {
    const { answer, texts, page, http } = open();
    answer('Tina', 47, { response: { systemConnectors: [account] } });
    await texts();
    page.userId.set('vera.west');
    TestBed.tick();
    expect((await texts())[0]).toBe('HARBOR/vera.west');
    // The service treats a score of 0 as unknown, so no risk appears. An empty list of accounts
    // shows no badges, but doesn't count as a missing user.
    answer('Vera', 0, { response: { systemConnectors: [] } });
    expect((await texts())[0]).toBe('Vera HARBOR/vera.west Vera@x.test');
    http.verify();
  });

  it("shows a message if the user doesn't exist", async () => {
    const { answer, texts } = open();
    // Only status 500 with exactly this message means that the user doesn't exist. The service
    // then returns undefined instead of an error.
    answer('Tina', null, { responses: { message: 'No such user.' } }, 500);
    expect((await texts())[1]).toContain('User not found or not available');
  });

  it("doesn't report a missing user if the request fails", async () => {
    const { texts, http, press } = open();
    const tell = vi.spyOn(TestBed.inject(UtilityService), 'displayErrorAlert');
    tell.mockResolvedValue();
    // Fails all open requests of both cards, whatever their number.
    for (const request of http.match(() => true))
      request.flush(null, { status: 503, statusText: 'Busy' });
    expect((await texts())[0]).toBe('HARBOR/tina.vale Something went wrong. Try again');
    // Without user data, pressing the name reports why loading failed instead of opening the
    // details.
    press('HARBOR/tina.vale');
    expect(tell.mock.lastCall?.[0]).toBe('Something went wrong. Please try again later.');
    press('Try again');
    TestBed.tick();
    // The retry must send a new request instead of repeating the failed result.
    http.expectOne((request) => request.url.endsWith('/api/user-data'));
  });

  it('sends no request without an authType', async () => {
    // The loads wait for `authType`, but the account is still shown, because it comes from
    // `actionUser`.
    const { texts, http } = open((page) => page.authType.set(undefined));
    expect((await texts())[0]).toBe('HARBOR/tina.vale User not found or not available');
    http.verify();
  });

  it('sends no request and shows no name without a domain and user ID', async () => {
    const { texts, http } = open((page) => {
      page.domain.set(null as never);
      page.userId.set(null as never);
    });
    expect((await texts())[0]).toBe('User not found or not available');
    http.verify();
  });

  it('stores the accounts for the help desk, and clears them when the user changes', async () => {
    // Type 4 is the help desk. For any other type, the card doesn't hand over the accounts.
    const { answer, texts, page } = open((page) => page.authType.set(4));
    const handedOver = () => [
      TestBed.inject(HdService).userConnectors,
      JSON.parse(sessionStorage.getItem('hdUserConnectors') ?? '') as unknown,
    ];
    answer('Tina', 47, { response: { systemConnectors: [account] } });
    await texts();
    expect(handedOver()).toEqual([[account], [account]]);
    page.userId.set('vera.west');
    await texts();
    // The requests for the new user are still unanswered here. The list is cleared because the
    // stored owner differs from the user being loaded.
    expect(handedOver()).toEqual([[], []]);
  });
});
