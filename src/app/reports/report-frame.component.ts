import { Component, input, output, signal } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { PageActionsComponent } from '../shared/forms/page-actions.component';
import { ModulesHeaderComponent } from '../shared/headers/modules-header.component';

/**
 * Layout of a report dialog. Content with the attribute `group` is displayed below the report's
 * name, and content with the attribute `action` is displayed in the footer.
 */
@Component({
  selector: 'app-report-frame',
  imports: [IonContent, IonFooter, ModulesHeaderComponent, PageActionsComponent],
  template: `
    <app-modules-header headerImg="reports" [isModal]="true" (backEvent)="closed.emit()" />
    <ion-content>
      <div class="page-head">
        <div>
          <h1>{{ name() }}</h1>
          <ng-content select="[group]" />
        </div>
      </div>
      <ng-content />
    </ion-content>
    <ion-footer [hidden]="showKeyboard()">
      <app-page-actions><ng-content select="[action]" /></app-page-actions>
    </ion-footer>
  `,
  styles: `
    :host {
      display: contents;
    }
    h1 {
      overflow-wrap: anywhere;
    }
  `,
  // In the mobile app, these events hide the footer while the keyboard is open.
  host: {
    '(window:keyboardWillShow)': 'showKeyboard.set(true)',
    '(window:keyboardWillHide)': 'showKeyboard.set(false)',
  },
})
export class ReportFrameComponent {
  readonly name = input.required<string>();
  readonly closed = output();
  protected readonly showKeyboard = signal(false);
}
