/*
 * Shows one user as a button, or a placeholder while none is selected, and lets a tap replace that
 * user. The two-way `user` model holds the state: `choose` waits for a dialog of `PeopleDialogs`
 * and writes its answer there, and the name, picture and label in the template follow from it.
 */
import { booleanAttribute, Component, computed, inject, input, model } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { addIcons } from 'ionicons';
import { chevronForward, personAddOutline } from 'ionicons/icons';
import type { UserRow } from '../../../core/api/users/user-record';
import { pictureUrl } from '../../../core/formats/data-url';
import { AvatarComponent } from '../avatar.component';
import { PeopleDialogs } from '../people-dialogs.service';
import { nameOf } from '../person-name';

/** Field for one user. Tapping it opens a dialog for selecting another user. */
@Component({
  selector: 'app-user-field',
  imports: [AvatarComponent, IonIcon],
  template: `
    <button
      class="picks"
      type="button"
      aria-haspopup="dialog"
      [disabled]="disabled()"
      [attr.aria-label]="user() ? placeholder() + ': ' + name() : null"
      (click)="choose()"
    >
      @if (user(); as user) {
        <app-avatar [name]="name()" [picture]="pictureUrl(user.image)" />
        <span class="lines">
          <b>{{ name() }}</b>
          <span class="muted">{{ user.email || user.userId }}</span>
        </span>
      } @else {
        <ion-icon name="person-add-outline" aria-hidden="true" />
        <span class="lines">{{ placeholder() }}</span>
      }
      <ion-icon name="chevron-forward" aria-hidden="true" />
    </button>
  `,
  styles: `
    :host {
      display: block;
    }
    .lines {
      display: grid;
      flex: 1;
      min-width: 0;
      overflow-wrap: anywhere;
    }
    b {
      font-weight: 600;
    }
  `,
})
export class UserFieldComponent {
  private readonly dialogs = inject(PeopleDialogs);

  readonly user = model<UserRow>();
  /** Text of the field while no user is selected. */
  readonly placeholder = input('Select a user');
  /** ID of the target system whose users can be selected. */
  readonly connectorId = input(1);
  /** Whether only the direct reports of the signed-in user can be selected. */
  readonly managed = input(false, { transform: booleanAttribute });
  /**
   * Has no `booleanAttribute` transform, unlike `managed`, so it needs a bound boolean instead of
   * a bare attribute.
   */
  readonly disabled = input(false);
  protected readonly pictureUrl = pictureUrl;
  /**
   * For a user without a display name, `nameOf` falls back to the account, such as "HARBOR/tina".
   */
  protected readonly name = computed(() => {
    const user = this.user();
    return user ? nameOf(user) : '';
  });

  constructor() {
    // The template refers to these icons by their hyphenated names, so they have to be registered
    // before it renders.
    addIcons({ chevronForward, personAddOutline });
  }

  protected async choose() {
    // `connectorId` has no effect while `managed` is set.
    const user = this.managed()
      ? await this.dialogs.chooseManagedUser()
      : await this.dialogs.chooseUser(this.connectorId());
    // Cancelling the dialog returns undefined, which must not clear the user selected before.
    if (user) this.user.set(user);
  }
}
