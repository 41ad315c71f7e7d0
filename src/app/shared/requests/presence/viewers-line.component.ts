import { Component, computed, input, linkedSignal } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonPopover } from '@ionic/angular/ion-popover';
import { addIcons } from 'ionicons';
import { eyeOutline } from 'ionicons/icons';
import { picturesFor } from '../../people/pictures-for';
import { ApproverViewerPopover } from './approver-viewer.popover';
import type { RequestViewer } from './request-views';

/**
 * Shows how many other users have a record open. A tap shows their names. The space above the
 * record is always reserved, so that nothing moves when another user opens or leaves the record.
 */
@Component({
  selector: 'app-viewers-line',
  imports: [ApproverViewerPopover, IonIcon, IonPopover],
  template: `
    @if (viewers().length) {
      <button class="presence" aria-haspopup="dialog" (click)="showPopover($event)">
        <ion-icon name="eye-outline" aria-hidden="true" />{{ viewers().length }} viewing this
        request
      </button>
    }
    <ion-popover
      alignment="center"
      aria-label="Viewing this request"
      [isOpen]="!!tap()"
      [event]="tap()"
      (didDismiss)="tap.set(undefined)"
    >
      <ng-template><app-approver-viewer-popover [viewers]="shown()" /></ng-template>
    </ion-popover>
  `,
  styles: `
    :host {
      display: block;
      height: 2rem;
    }
    ion-popover {
      --width: min(18rem, 90vw);
      --backdrop-opacity: 0.15;
    }
  `,
  host: { 'aria-live': 'polite' },
})
export class ViewersLineComponent {
  readonly viewers = input.required<readonly RequestViewer[]>();

  private readonly people = computed(() =>
    this.viewers().map(({ user, stringView }) => ({
      domain: user.UserPrimaryDomain,
      userId: user.UserId,
      stringView,
    })),
  );
  private readonly pictureOf = picturesFor(this.people);
  protected readonly shown = computed(() =>
    this.people().map((person) => ({ ...person, imageUrl: this.pictureOf(person) })),
  );
  /**
   * Tap event that opened the popover. Becomes undefined when the last viewer leaves, which closes
   * the popover.
   */
  protected readonly tap = linkedSignal<number, Event | undefined>({
    source: () => this.viewers().length,
    computation: (count, before) => (count ? before?.value : undefined),
  });

  constructor() {
    addIcons({ eyeOutline });
  }

  protected showPopover(tap: Event) {
    this.tap.set(tap);
  }
}
