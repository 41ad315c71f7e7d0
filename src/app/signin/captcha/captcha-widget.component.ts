/*
 * Displays one of three things, depending on the environment: the real captcha if there is a site
 * key, otherwise a test checkbox, or an error if neither is configured. The real captcha's code is
 * imported after the first render, and its answers are passed on through the same output as the
 * checkbox's.
 */
import {
  afterNextRender,
  Component,
  DestroyRef,
  type ElementRef,
  inject,
  output,
  signal,
  viewChild,
} from '@angular/core';
import { IonCheckbox } from '@ionic/angular/ion-checkbox';
import { environment } from '../../../settings/environment';

/**
 * Checks that the user is human. Each widget can be solved only once, so create a new one for
 * another attempt.
 */
@Component({
  selector: 'app-captcha-widget',
  imports: [IonCheckbox],
  template: `
    @if (!siteKey && !testCaptcha) {
      <p class="error" role="alert">The security check isn't set up. Contact your help desk.</p>
    } @else if (hasFailed()) {
      <p class="error" role="alert">
        Couldn't load the security check. Check your connection, then go back and try again.
      </p>
    } @else if (testCaptcha) {
      <ion-checkbox
        labelPlacement="end"
        (ionChange)="onAnswer.emit($event.detail.checked ? testCaptcha.answer : '')"
        >{{ testCaptcha.label }}</ion-checkbox
      >
    } @else {
      <div #place></div>
    }
  `,
  styles: `
    :host {
      display: block;
      min-height: var(--control);
    }
  `,
})
export class CaptchaWidgetComponent {
  /** Token of the solved captcha. Empty after the token has expired. */
  readonly onAnswer = output<string>();

  protected readonly siteKey = environment.captchaSiteKey;
  /**
   * A site key takes precedence, so the test captcha can't replace a real one.
   */
  protected readonly testCaptcha = this.siteKey ? undefined : environment.testCaptcha;
  protected readonly hasFailed = signal(false);
  private readonly container = viewChild<ElementRef<HTMLElement>>('place');
  /**
   * The captcha's callbacks can still run after the widget is gone, and Angular throws an error if
   * a destroyed output emits.
   */
  private isDestroyed = false;

  constructor() {
    inject(DestroyRef).onDestroy(() => (this.isDestroyed = true));
    // The container that `render` needs exists only once the template has been rendered.
    afterNextRender(() => void this.render());
  }

  private async render() {
    if (!this.siteKey) return;
    try {
      const { renderCaptcha } = await import('./captcha-script');
      await renderCaptcha(this.container()!.nativeElement, this.siteKey, (answer) => {
        if (!this.isDestroyed) this.onAnswer.emit(answer);
      });
    } catch {
      // Reached if the import, the captcha's script or its rendering fails.
      this.hasFailed.set(true);
    }
  }
}
