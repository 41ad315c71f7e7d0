/*
 * Renders one badge per account, with the same text as tooltip and as label for screen readers. A
 * badge shows the system's image, or the first letter of its name if there is no image path or the
 * image couldn't be loaded. Failed paths are collected in a signal, so an error event from an
 * image makes the template switch to the letter. The small state icons appear only if the user is
 * present on the system.
 */
import { Component, inject, input, signal } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { addIcons } from 'ionicons';
import { checkmarkOutline, lockClosedOutline, removeOutline } from 'ionicons/icons';
import { AuthService } from '../../../core/session/auth.service';
import { HelpPopoverComponent } from './help-popover.component';
import { badgeText, type SystemBadge } from './system-badge';

/** Shows the systems on which a user has an account, and the state of each account. */
@Component({
  selector: 'app-systems',
  imports: [HelpPopoverComponent, IonIcon],
  template: `
    @for (system of systems(); track system.connectorID) {
      <app-help-popover direction="bottom" [message]="text(system)" role="listitem">
        <span class="system" role="img" [attr.aria-label]="text(system)">
          <span class="icon" [class.absent]="!system.present">
            @if (broken().has(system.imagePath) || !system.imagePath) {
              {{ system.connectorName.charAt(0) }}
            } @else {
              <img
                [src]="baseUrl + system.imagePath"
                alt=""
                (error)="markAsBroken(system.imagePath)"
              />
            }
          </span>
          @if (system.present) {
            @if (system.enabled) {
              <ion-icon class="success" name="checkmark-outline" aria-hidden="true" />
            } @else {
              <ion-icon class="warning" name="remove-outline" aria-hidden="true" />
            }
            @if (system.locked) {
              <ion-icon class="danger lock" name="lock-closed-outline" aria-hidden="true" />
            }
          }
        </span>
      </app-help-popover>
    }
  `,
  styles: `
    :host {
      display: flex;
      flex-wrap: wrap;
      gap: var(--space-3);
      padding-bottom: var(--space-1);
    }
    .system,
    .icon {
      position: relative;
      display: grid;
      place-items: center;
      width: 28px;
      height: 28px;
    }
    .icon {
      border-radius: 8px;
      background: var(--fill);
      font-size: 0.75rem;
      font-weight: 600;
    }
    .absent {
      filter: grayscale(1);
      opacity: 0.45;
    }
    img {
      width: 20px;
      height: 20px;
    }
    /* The icons are designed for a light background. */
    :host-context([data-theme='dark']) .icon:has(img) {
      background: var(--ink);
    }
    ion-icon {
      position: absolute;
      right: -6px;
      bottom: -4px;
      padding: 1px;
      border: 2px solid var(--surface);
      border-radius: 50%;
      background: var(--tone);
      color: var(--on-color);
      font-size: 11px;
      --ionicon-stroke-width: 64px;
    }
    .lock {
      top: -6px;
      bottom: auto;
    }
  `,
  host: { role: 'list' },
})
export class SystemsComponent {
  /**
   * The template tracks the entries by `connectorID`, so an ID should occur only once in the list.
   */
  readonly systems = input.required<SystemBadge[]>();
  protected readonly baseUrl = inject(AuthService).baseUrl;
  /**
   * Contains image paths instead of connector IDs, so one error switches all badges with the same
   * image to their letters.
   */
  protected readonly broken = signal<ReadonlySet<string>>(new Set());
  /**
   * Templates can only access members of the component, not imported functions.
   */
  protected readonly text = badgeText;

  constructor() {
    // The template refers to these icons by name. `addIcons` also registers `checkmarkOutline` as
    // `checkmark-outline`, for example.
    addIcons({ checkmarkOutline, lockClosedOutline, removeOutline });
  }

  /**
   * Creates a new set, because a signal compares objects by identity. Adding the path to the
   * existing set wouldn't update the template.
   */
  protected markAsBroken(path: string) {
    this.broken.update((paths) => new Set([...paths, path]));
  }
}
