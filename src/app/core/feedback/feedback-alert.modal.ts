import { Component, computed, inject, input } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonModalToken } from '@ionic/angular/ion-modal-token';
import type { AlertButton, AlertOptions } from './utility.service';

const headers = {
  success: 'Success',
  warning: 'Warning',
  error: 'Error',
  notification: 'New request',
  'no-internet': 'No connection',
};

@Component({
  selector: 'app-page-feedback-alert-modal',
  imports: [IonButton],
  template: `
    @if (header()) {
      <h2>{{ header() }}</h2>
    }
    <p>{{ options().message }}</p>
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
      padding: var(--space-5);
      text-align: center;
    }
    p {
      margin-top: var(--space-2);
      color: var(--ink-soft);
    }
    .buttons {
      display: flex;
      gap: var(--space-2);
      margin-top: var(--space-5);

      > * {
        flex: 1;
      }
    }
  `,
})
export class FeedbackAlertModal {
  private readonly dialog = inject(IonModalToken);
  readonly options = input.required<AlertOptions>();

  protected readonly header = computed(() => {
    const options = this.options();
    return 'header' in options ? (options.header ?? headers[options.type]) : '';
  });
  /** Those with a role come first. */
  protected readonly buttons = computed((): AlertButton[] => {
    const { buttons = [], buttonText = 'OK' } = this.options();
    return buttons.length
      ? [...buttons].sort((one, other) => Number(!one.role) - Number(!other.role))
      : [{ text: buttonText }];
  });

  async handleEvent(button: AlertButton) {
    await this.dialog.dismiss();
    button.handler?.();
  }
}
