/*
 * Runs the evidence step against a simulated server to check that uploads are queued. Two files
 * are chosen before any response arrives; then the requests are answered in turn, and the draft
 * must list both files in the order of selection.
 */
import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { provideIonicAngular } from '@ionic/angular/provide';
import { expect, it } from 'vitest';
import { eventually } from '../../core/testing/eventually.fixture';
import { createDraft } from './campaign-draft';
import { CreateCampaignResultComponent } from './create-campaign-result.component';

it('accepts a second file while the first one is being uploaded', async () => {
  TestBed.configureTestingModule({
    providers: [provideHttpClient(), provideHttpClientTesting(), provideIonicAngular()],
  });
  const fixture = TestBed.createComponent(CreateCampaignResultComponent);
  fixture.componentRef.setInput('draft', createDraft());
  await fixture.whenStable();
  const server = TestBed.inject(HttpTestingController);
  const field = (fixture.nativeElement as HTMLElement).querySelector('input')!;
  // Assigning `files` from a script fires no event, so `change` is dispatched by hand.
  for (const name of ['audit.txt', 'berths.txt']) {
    const files = new DataTransfer();
    files.items.add(new File([name], name, { type: 'text/plain' }));
    field.files = files.files;
    field.dispatchEvent(new Event('change'));
    await fixture.whenStable();
  }
  // `expectOne` throws if two requests are pending, so the second upload must wait for the first
  // response. ID 31 therefore belongs to audit.txt and 32 to berths.txt.
  for (const result of [31, 32]) {
    const sent = await eventually(() => server.expectOne({ method: 'POST' }));
    sent.flush({ result });
  }
  await eventually(() => {
    const evidences = fixture.componentInstance.draft().evidences;
    expect(evidences.map(({ id, name }) => [id, name])).toEqual([
      [31, 'audit.txt'],
      [32, 'berths.txt'],
    ]);
  });
});
