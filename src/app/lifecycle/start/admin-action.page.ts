import { Component } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { PageActionsComponent } from '../../shared/forms/page-actions.component';
import { directActionUrl, requestActionUrl } from '../flow-addresses';
import { FlowHeaderComponent } from '../flow-header.component';
import { LifecycleFlow } from '../lifecycle-flow';

/** Asks those who may do both whether the action is filed as a request or carried out directly. */
@Component({
  selector: 'app-admin-action',
  imports: [FlowHeaderComponent, IonButton, IonContent, IonFooter, PageActionsComponent],
  template: `
    <ion-content>
      <app-flow-header [flow]="flow" />
      <div class="card"><h2>Would you like to use workflow?</h2></div>
    </ion-content>
    <ion-footer>
      <!-- By Tab, readers come from the title straight to the answers. -->
      <app-page-actions role="group" aria-label="Would you like to use workflow?">
        <ion-button (click)="actDirectly()">No</ion-button>
        <ion-button fill="outline" (click)="useWorkflow()">Yes</ion-button>
      </app-page-actions>
    </ion-footer>
  `,
})
export class AdminActionPage {
  protected readonly flow = new LifecycleFlow();

  /** The date and the justification of a request would go along, and no page asks for them on this way. */
  protected actDirectly() {
    const direct = { isAdmin: true, mainSchDateTime: '', justification: '', passed: [] };
    return this.flow.goToNextStep(directActionUrl(this.flow.entry), direct);
  }

  protected useWorkflow() {
    return this.flow.goToNextStep(requestActionUrl(this.flow.entry), {
      isAdmin: false,
      passed: [],
    });
  }
}
