/*
 * Puts a yes-or-no question to the agent and hands either answer to the injected action service,
 * so the component keeps no state of its own. "No" leads back to the main menu. "Yes" passes
 * `subModule` on, so that the next user is chosen for the same task.
 */
import { Component, inject, input } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { PageActionsComponent } from '../shared/forms/page-actions.component';
import { AssistedActionService } from '../shared/help-desk/assisted-action.service';

/**
 * Asks whether the agent wants to help another user. Belongs in the `ion-footer` of a page that
 * only displays data.
 */
@Component({
  selector: 'app-another-user',
  imports: [IonButton, PageActionsComponent],
  template: `
    <app-page-actions>
      <p>Do you want to manage another user?</p>
      <ion-button fill="outline" (click)="action.backToMainMenu()">No</ion-button>
      <ion-button (click)="action.chooseUser(subModule())">Yes</ion-button>
    </app-page-actions>
  `,
  styles: `
    p {
      flex: 1 0 100%;
      align-self: center;
      text-align: center;
      white-space: normal;

      @media (min-width: 768px) {
        flex: 1;
        text-align: start;
      }
    }
  `,
})
export class AnotherUserComponent {
  protected readonly action = inject(AssistedActionService);
  /**
   * Read at the moment "Yes" is clicked, so the current value counts.
   */
  readonly subModule = input.required<string>();
}
