/*
 * Shows one user or group as a picture or icon beside its name, with a muted line for each detail.
 */
import { Component, input } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { AvatarComponent } from '../../shared/people/avatar.component';
import type { PartyDisplay } from './party';

@Component({
  selector: 'app-party',
  imports: [AvatarComponent, IonIcon],
  host: { class: 'person' },
  template: `
    @let look = party();
    @if (look.icon) {
      <ion-icon [src]="look.icon" aria-hidden="true" />
    } @else {
      <app-avatar [name]="look.name" [picture]="look.picture" />
    }
    <div>
      <b>{{ look.name }}</b>
      @for (line of look.details; track $index) {
        <p class="muted">{{ line }}</p>
      }
    </div>
  `,
  styles: `
    ion-icon {
      flex: none;
      width: 28px;
      height: 28px;
      padding: 6px;
      color: var(--ink-soft);
    }
    b {
      font-weight: 600;
    }
  `,
})
export class PartyComponent {
  /**
   * An empty `icon` counts as none, so a group whose type has no image, for which `groupToParty`
   * sets '', gets the avatar with its name instead.
   */
  readonly party = input.required<PartyDisplay>();
}
