/*
 * Displays a user's picture, name and email address as a card, entirely from its two inputs. The
 * account line appears only if `displayName` is set, so a user without a known name gets the
 * heading from `nameOf` but no separate account line.
 */
import { Component, input } from '@angular/core';
import { AddressComponent } from '../../shared/people/address.component';
import { AvatarComponent } from '../../shared/people/avatar.component';
import { accountOf, nameOf } from '../../shared/people/person-name';
import type { Target } from '../../shared/help-desk/target.service';

@Component({
  selector: 'app-account-owner',
  imports: [AddressComponent, AvatarComponent],
  template: `
    <app-avatar class="large" [name]="nameOf(user())" [picture]="picture()" />
    <div>
      <h2>{{ nameOf(user()) }}</h2>
      <p class="muted"><app-address [address]="user().email" /></p>
      @if (user().displayName) {
        <p class="muted">{{ accountOf(user()) }}</p>
      }
    </div>
  `,
  host: { class: 'card person' },
})
export class AccountOwnerComponent {
  readonly user = input.required<Target>();
  readonly picture = input<string>();

  /**
   * Templates can only reach class members, so the imported functions are exposed as fields.
   */
  protected readonly accountOf = accountOf;
  protected readonly nameOf = nameOf;
}
