import { Component, computed, input, output } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonIcon } from '@ionic/angular/ion-icon';
import { addIcons } from 'ionicons';
import { cloudOfflineOutline } from '../../core/ui/first-icons';
import { AppMessages } from '../../core/constants/app-messages';

/** Shows an error message and a retry button in place of content that couldn't be loaded. */
@Component({
  selector: 'app-load-failed',
  imports: [IonButton, IonIcon],
  template: `
    <div class="state" role="alert">
      <ion-icon name="cloud-offline-outline" aria-hidden="true" />
      <p>{{ text() }}</p>
      <ion-button fill="outline" (click)="goOn()">{{
        needsReload() ? 'Reload' : 'Try again'
      }}</ion-button>
    </div>
  `,
  styles: `
    :host(.below) .state {
      padding-top: var(--space-4);
    }
  `,
})
export class LoadFailedComponent {
  readonly text = input<string>(AppMessages.SOMETHING_WENT_WRONG);
  readonly retry = output();
  /**
   * Whether the application's own code, such as a page that loads on first use, couldn't be loaded.
   * Trying again doesn't help then, so the browser must reload the page.
   */
  protected readonly needsReload = computed(() => this.text() === AppMessages.NOT_LOADED);

  constructor() {
    addIcons({ cloudOfflineOutline });
  }

  protected goOn() {
    if (this.needsReload()) location.reload();
    else this.retry.emit();
  }
}
