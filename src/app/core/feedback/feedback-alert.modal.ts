import {
  afterNextRender,
  Component,
  computed,
  DestroyRef,
  inject,
  input,
  signal,
} from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonModalToken } from '@ionic/angular/ion-modal-token';
import { copyToClipboard } from '../device/clipboard';
import type { AlertButton, AlertOptions } from './alert-options';
import type { AnimationName } from './animation';
import { AnimationComponent } from './animation.component';
import { throwConfetti } from './confetti';

const defaultsByType: Record<AlertOptions['type'], { header: string; animation: AnimationName }> = {
  success: { header: 'Success', animation: 'success' },
  warning: { header: 'Warning', animation: 'warning' },
  error: { header: 'Error', animation: 'dog_error' },
  notification: { header: 'New request', animation: 'notification' },
  'no-internet': { header: 'No connection', animation: 'no-internet' },
};

@Component({
  selector: 'app-page-feedback-alert-modal',
  imports: [AnimationComponent, IonButton],
  template: `
    <app-animation [name]="typeDefaults().animation" [loop]="options().type === 'error'" />
    @if (header()) {
      <h2>{{ header() }}</h2>
    } @else {
      <!-- Screen readers start at a heading. Without one, they would read only the button. -->
      <h2 class="visually-hidden" [attr.aria-label]="typeDefaults().header"></h2>
    }
    @if (options().secret; as secret) {
      <div class="secret">
        <span>{{ secret.label }}</span>
        <code>{{ secret.shown }}</code>
        <ion-button fill="clear" aria-live="polite" (click)="copy(secret.password)">{{
          copyLabel()
        }}</ion-button>
      </div>
    }
    @if (options().message) {
      <p>{{ options().message }}</p>
    }
    <div class="buttons">
      @for (button of buttons(); track button) {
        <ion-button
          [color]="button.role === 'cancel' ? 'danger' : 'primary'"
          [fill]="button.role === 'cancel' ? 'outline' : 'solid'"
          (click)="handleEvent(button)"
          >{{ button.text }}</ion-button
        >
      }
    </div>
  `,
  styles: `
    :host {
      display: block;
      max-height: 85vh;
      padding: var(--space-4) var(--space-5) 0;
      overflow: auto;
      overflow-wrap: anywhere;
      text-align: center;
    }
    /* In a low window, the animation is smaller, so that the text stays visible. */
    app-animation {
      height: clamp(0px, 100vh - 15rem, 150px);
    }
    p {
      margin-top: var(--space-2);
      color: var(--ink-soft);
      white-space: pre-line;
    }
    .secret {
      display: flex;
      flex-wrap: wrap;
      gap: var(--space-1) var(--space-2);
      align-items: center;
      margin-block: var(--space-3);
      padding: var(--space-2) var(--space-3);
      border: 1px solid var(--edge);
      text-align: start;
      border-radius: var(--radius);
    }
    .secret span {
      flex: 1 0 100%;
    }
    code {
      flex: 1;
      min-width: 9rem;
      font: var(--text-l) / 1.3 var(--font-code);
      user-select: all;
    }
    /* The buttons stay visible, however long the text above them is. */
    .buttons {
      position: sticky;
      bottom: 0;
      display: flex;
      flex-wrap: wrap;
      gap: var(--space-2);
      margin-top: var(--space-4);
      padding: var(--space-2) 0 var(--space-5);
      background: var(--surface);

      > * {
        flex: 1;
        min-width: fit-content;
      }
    }
  `,
  host: {
    '(document:keydown.enter)': 'pressEnter($event)',
    '(document:keyup.enter)': 'releaseEnter($event)',
  },
})
export class FeedbackAlertModal {
  private readonly dialog = inject(IonModalToken);
  private isAnswered = false;
  private isEnterDown = false;

  readonly options = input.required<AlertOptions>();

  protected readonly copyLabel = signal('Copy');
  protected readonly typeDefaults = computed(() => defaultsByType[this.options().type]);
  protected readonly header = computed(() => {
    const options = this.options();
    return 'header' in options ? (options.header ?? this.typeDefaults().header) : '';
  });
  /** Buttons with a role, such as "cancel", come first. */
  protected readonly buttons = computed((): AlertButton[] => {
    const { buttons = [], buttonText = 'OK' } = this.options();
    return buttons.length
      ? [...buttons].sort((one, other) => Number(!one.role) - Number(!other.role))
      : [{ text: buttonText }];
  });

  constructor() {
    const destroyed = inject(DestroyRef);
    afterNextRender(() => {
      const { type, hasConfetti = true } = this.options();
      if (type === 'success' && hasConfetti) destroyed.onDestroy(throwConfetti(this.dialog));
    });
  }

  async handleEvent(button: AlertButton) {
    if (this.isAnswered) return;
    this.isAnswered = true;
    await this.dialog.dismiss(button.text);
    button.handler?.();
  }

  protected async copy(password: string) {
    this.copyLabel.set((await copyToClipboard(password)) ? 'Copied' : "Couldn't copy");
  }

  /**
   * Records that Enter was pressed in this dialog. A key press that began elsewhere, such as in a
   * form, must not close the dialog before the user has read it.
   */
  protected pressEnter(event: Event) {
    const { code, repeat } = event as KeyboardEvent;
    if (!repeat) this.isEnterDown = code === 'Enter' && this.isOnTop();
  }

  protected releaseEnter(event: Event) {
    const hasPressedEnterHere = this.isEnterDown && (event as KeyboardEvent).code === 'Enter';
    this.isEnterDown = false;
    const hasSingleAnswer = this.buttons().length === 1 && !this.options().secret;
    if (hasPressedEnterHere && this.isOnTop() && hasSingleAnswer) {
      void this.handleEvent(this.buttons()[0]);
    }
  }

  private isOnTop() {
    return Array.from(document.querySelectorAll('ion-modal.show-modal')).at(-1) === this.dialog;
  }
}
