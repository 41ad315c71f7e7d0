import { Component } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { PageActionsComponent } from '../../shared/forms/page-actions.component';
import { directActionUrl, requestActionUrl } from '../flow-addresses';
import { FlowHeaderComponent } from '../flow-header.component';
import { LifecycleFlow } from '../lifecycle-flow';

const QUESTION = 'Would you like to use workflow?';
const EXPLANATION =
  '"No" goes ahead without approval. "Yes" asks for approval and lets you choose when.';

/**
 * Asks whether the action is sent as a request or carried out immediately. Only users who are
 * allowed to do both see this page.
 */
@Component({
  selector: 'app-admin-action',
  imports: [FlowHeaderComponent, IonButton, IonContent, IonFooter, PageActionsComponent],
  template: `
    <ion-content>
      <app-flow-header [flow]="flow" />
      <div class="card">
        <h2>{{ question }}</h2>
        <p>{{ explanation }}</p>
      </div>
    </ion-content>
    <ion-footer>
      <!--
        Pressing Tab skips the text above, so the group label repeats it for screen readers.
      -->
      <app-page-actions role="group" [attr.aria-label]="question + ' ' + explanation">
        <ion-button (click)="actDirectly()">No</ion-button>
        <ion-button fill="outline" (click)="useWorkflow()">Yes</ion-button>
      </app-page-actions>
    </ion-footer>
  `,
  styles: `
    p {
      margin-top: var(--space-2);
      color: var(--ink-soft);
    }
  `,
})
export class AdminActionPage {
  protected readonly flow = new LifecycleFlow();
  protected readonly question = QUESTION;
  protected readonly explanation = EXPLANATION;

  /**
   * Continues without a request. Clears the date and the justification, which the user may have
   * entered for a request before. They would otherwise be sent, although no page shows them.
   */
  protected actDirectly() {
    const direct = { isAdmin: true, mainSchDateTime: '', justification: '', passed: [] };
    return this.flow.goToNextStep(directActionUrl(this.flow.menuEntry), direct);
  }

  protected useWorkflow() {
    return this.flow.goToNextStep(requestActionUrl(this.flow.menuEntry), {
      isAdmin: false,
      passed: [],
    });
  }
}
