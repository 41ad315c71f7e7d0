/*
 * Renders one decision as a heading with a list of labels and values. The icon and the rows are
 * computed from the `decision` input, so they follow when the parent passes another decision. The
 * "Decision:" label stays even if nobody has decided, whereas facts without a value and an empty
 * evidence list disappear together with their labels.
 */
import { Component, computed, input } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { addIcons } from 'ionicons';
import { attachOutline } from 'ionicons/icons';
import { decisionIcon } from '../../core/constants/assignment-decisions';
import { AvatarComponent } from '../../shared/people/avatar.component';
import { picturesFor } from '../../shared/people/pictures-for';
import type { PastDecision } from './past-decision';

/** Shows a past decision with the user who made it, the justification and the evidence. */
@Component({
  selector: 'app-decision-card',
  imports: [AvatarComponent, IonIcon],
  template: `
    <h3 class="person">
      <app-avatar [name]="decision().name" [picture]="pictureOf(decision().decider)" />
      <span>{{ decision().side }}: {{ decision().name }}</span>
    </h3>
    <dl class="facts">
      <dt>Decision:</dt>
      <dd>
        @if (decision().word; as word) {
          <ion-icon [src]="decisionIcon().src" [color]="decisionIcon().color" aria-hidden="true" />
          {{ word }}
        }
      </dd>
      @for (fact of facts(); track fact[0]) {
        <dt>{{ fact[0] }}</dt>
        <dd class="as-typed">{{ fact[1] }}</dd>
      }
      @if (decision().evidences.length) {
        <dt>Evidences:</dt>
        <dd>
          @for (file of decision().evidences; track $index) {
            <p>
              <ion-icon name="attach-outline" aria-hidden="true" />
              @if (file.address) {
                <a target="_blank" rel="noopener" [href]="file.address">{{ file.name }}</a>
              } @else {
                {{ file.name }}
              }
            </p>
          }
        </dd>
      }
    </dl>
  `,
  styles: `
    .person {
      align-items: center;
      margin-bottom: var(--space-3);
      font-size: var(--text-m);
    }
    /* Make the label column only as wide as its text, because the dialog shows two cards side by
       side. */
    .facts {
      grid-template-columns: max-content minmax(0, 1fr);
    }
    ion-icon {
      font-size: 1.125rem;
      vertical-align: -0.2rem;
    }
  `,
})
export class DecisionCardComponent {
  readonly decision = input.required<PastDecision>();

  /**
   * Inside the arrow function, the bare name is the imported function. The template's
   * `decisionIcon()` is this signal.
   */
  protected readonly decisionIcon = computed(() => decisionIcon(this.decision().word));
  /**
   * Lets the converters list each possible fact: an undefined "Reassign to:" gives no row, but "Is
   * sensitive:" with the text "No" stays.
   */
  protected readonly facts = computed(() => this.decision().facts.filter(([, value]) => value));
  /**
   * Passed as a function, because a required input can't be read yet while the fields are
   * initialized.
   */
  protected readonly pictureOf = picturesFor(() => [this.decision().decider]);

  constructor() {
    addIcons({ attachOutline });
  }
}
