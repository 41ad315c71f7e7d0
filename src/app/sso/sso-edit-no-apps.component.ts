import { Component, input } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonIcon } from '@ionic/angular/ion-icon';
import { addIcons } from 'ionicons';
import { searchOutline } from 'ionicons/icons';

/**
 * Message for an empty list of applications. The page handles clicks on the entire component,
 * including its button.
 */
@Component({
  selector: 'app-sso-edit-no-apps',
  imports: [IonButton, IonIcon],
  template: `
    <div class="state" role="status">
      <ion-icon name="search-outline" aria-hidden="true" />
      @if (hasAppsWithoutFilters()) {
        <p>Sorry, but you do not have any SSO applications with your filters</p>
        <ion-button fill="outline">Take me back</ion-button>
      } @else {
        <p>No applications are available.</p>
      }
    </div>
  `,
})
export class SsoEditNoAppsComponent {
  /** Whether the list would contain applications without the search and the filters. */
  readonly hasAppsWithoutFilters = input.required<boolean>();

  constructor() {
    addIcons({ searchOutline });
  }
}
