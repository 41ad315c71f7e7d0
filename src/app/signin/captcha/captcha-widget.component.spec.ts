/*
 * Tests that the captcha widget displays a message instead of a checkbox if neither a site key nor
 * a test captcha is configured.
 */
import { TestBed } from '@angular/core/testing';
import { expect, it, onTestFinished } from 'vitest';
import { environment } from '../../../settings/environment';
import { production } from '../../../settings/production';
import { CaptchaWidgetComponent } from './captcha-widget.component';

it("shows that the check isn't set up if the deployment has no key", () => {
  const { testCaptcha } = environment;
  // Registered before the change, so that the shared `environment` is restored even if an
  // expectation fails.
  onTestFinished(() => void Object.assign(environment, { testCaptcha }));
  environment.testCaptcha = production.testCaptcha;
  const fixture = TestBed.createComponent(CaptchaWidgetComponent);
  fixture.detectChanges();
  const widget = fixture.nativeElement as HTMLElement;
  expect(widget.querySelector('ion-checkbox')).toBeNull();
  expect(widget.textContent).toContain("isn't set up");
});
