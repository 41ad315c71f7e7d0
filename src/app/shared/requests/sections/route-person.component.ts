/*
 * Renders one person on an approval route as a numbered row, with a name button that opens a
 * details dialog. The shown name and the avatar picture are both derived from the person input,
 * and the tap handler reads the same person and picture again when it opens the dialog.
 */
import { Component, computed, inject, input } from '@angular/core';
import { AddressComponent } from '../../people/address.component';
import { AvatarComponent } from '../../people/avatar.component';
import { PeopleDialogs } from '../../people/people-dialogs.service';
import { picturesFor } from '../../people/pictures-for';

export interface RoutePerson {
  domain: string;
  userId: string;
  displayName?: string;
  email?: string;
  title?: string;
}

/**
 * Shows an approver or grantor of a request. A tap opens details about the user. This component
 * must be inside an `li` of an `ol.route`, whose styles it needs.
 */
@Component({
  selector: 'app-route-person',
  imports: [AddressComponent, AvatarComponent],
  template: `
    <span class="order muted">{{ order() ? order() + '.' : '' }}</span>
    <div class="person open-row">
      <app-avatar [name]="name()" [picture]="pictureOf(person())" />
      <div>
        <h3>
          <button class="open" (click)="open()">{{ name() }}</button>
        </h3>
        <p class="muted">
          <span>{{ person().userId }}</span><wbr />
          @if (person().email; as email) {
            <a [href]="'mailto:' + email"><app-address [address]="email" /></a>
          }
        </p>
        <p class="muted">{{ person().title }}</p>
      </div>
    </div>
  `,
  styles: `
    /*
     * The name and the email address are close together. A minimum height makes it easier to tap
     * the right one.
     */
    .open,
    a {
      display: inline-block;
      min-height: 24px;
    }
    /* Extends the touch area to the number on the left. */
    .open::after {
      left: calc(-1 * var(--indent));
    }
  `,
})
export class RoutePersonComponent {
  private readonly people = inject(PeopleDialogs);

  /**
   * The template tests the number for truthiness, so 0 leaves the position blank instead of
   * showing "0.".
   */
  readonly order = input.required<number>();
  readonly person = input.required<RoutePerson>();

  /**
   * Uses `||` instead of `??`, because a display name of only spaces trims to an empty string and
   * must also fall back to the user ID.
   */
  protected readonly name = computed(
    () => this.person().displayName?.trim() || this.person().userId,
  );
  /**
   * Takes a function, because a required input can't be read yet while the fields are being
   * initialized.
   */
  protected readonly pictureOf = picturesFor(() => [this.person()]);

  protected open() {
    const { displayName, domain, userId, email } = this.person();
    const image = this.pictureOf(this.person());
    // The route has no separate label for the domain, so the domain itself serves as its display
    // name.
    void this.people.showUser({
      displayName,
      domain,
      domainDisplayName: domain,
      userId,
      email,
      image,
    });
  }
}
