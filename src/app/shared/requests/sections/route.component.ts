import { Component, input } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { addIcons } from 'ionicons';
import { checkmarkCircle, closeCircle } from 'ionicons/icons';
import { FactsComponent, type Fact } from './facts.component';
import { RoutePersonComponent, type RoutePerson } from './route-person.component';

export interface ShownStep {
  order: number;
  person: RoutePerson;
  /** Details of the decision. Undefined until the approver has decided. */
  verdict?: readonly Fact[];
  isApproved: boolean;
}

/** Shows a list of approvers, with the decision of each. */
@Component({
  // eslint-disable-next-line @angular-eslint/component-selector -- The shared styles expect a plain list.
  selector: 'ol[appRoute]',
  imports: [FactsComponent, IonIcon, RoutePersonComponent],
  host: { class: 'route' },
  template: `
    @for (step of appRoute(); track $index) {
      <li>
        <app-route-person [order]="step.order" [person]="step.person" />
        @if (step.verdict; as verdict) {
          <div class="verdict">
            <ion-icon
              role="img"
              [class]="step.isApproved ? 'success' : 'danger'"
              [name]="step.isApproved ? 'checkmark-circle' : 'close-circle'"
              [attr.aria-label]="step.isApproved ? 'Approved' : 'Not approved'"
            />
            <dl [appFacts]="verdict"></dl>
          </div>
        }
      </li>
    }
  `,
})
export class RouteComponent {
  readonly appRoute = input.required<readonly ShownStep[]>();

  constructor() {
    addIcons({ checkmarkCircle, closeCircle });
  }
}
