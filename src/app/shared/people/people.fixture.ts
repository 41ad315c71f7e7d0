/*
 * Renders a component with a mock HTTP backend and a stubbed modal, and returns helpers for
 * reading, tapping and answering requests. Call `openView` before injecting anything from
 * `TestBed`, because the test module can't be configured after that. `tap` and `respond` wait for
 * updates themselves; after other changes, the test calls `settle`.
 */
import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import type { Type } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import { IonModalToken } from '@ionic/angular/ion-modal-token';
import { provideIonicAngular } from '@ionic/angular/provide';
import { vi } from 'vitest';

/** Opens a component as a dialog would. The test defines the responses of the server. */
export function openView<View>(component: Type<View>, inputs: Record<string, unknown> = {}) {
  const dismiss = vi.fn();
  TestBed.configureTestingModule({
    providers: [
      provideHttpClient(),
      provideHttpClientTesting(),
      provideIonicAngular({ useSetInputAPI: true }),
      provideRouter([]),
      { provide: IonModalToken, useValue: { dismiss } },
    ],
  });
  const fixture = TestBed.createComponent(component);
  // Inputs are set before the first `settle`, so that required ones have a value when the template
  // reads them.
  for (const [name, value] of Object.entries(inputs)) fixture.componentRef.setInput(name, value);
  const page = fixture.nativeElement as HTMLElement;
  const http = TestBed.inject(HttpTestingController);
  const waitForUpdates = async () => {
    TestBed.tick();
    // The timer lets pending promises finish between the two ticks, so that the second tick
    // displays their results.
    await new Promise((resolve) => setTimeout(resolve));
    TestBed.tick();
  };
  return {
    view: fixture.componentInstance,
    fixture,
    http,
    dismiss,
    settle: waitForUpdates,
    texts: (selector: string) =>
      [...page.querySelectorAll<HTMLElement>(selector)].map((each) =>
        each.innerText.replace(/\s+/g, ' ').trim(),
      ),
    tap: async (text: string) => {
      const named = [...page.querySelectorAll<HTMLElement>('button, ion-button, ion-item')];
      named.find((each) => each.textContent?.trim() === text)?.click();
      await waitForUpdates();
    },
    /** Responds to the only request whose URL ends with `path`. */
    respond: async (path: string, body: unknown, status = 200) => {
      const asked = http.expectOne(({ url }) => url.endsWith(path));
      // A status such as 500 turns the reply into an error response. Angular requires a
      // `statusText` for any status except 200.
      asked.flush(body as object, { status, statusText: 'Answer' });
      await waitForUpdates();
      return asked.request;
    },
  };
}
