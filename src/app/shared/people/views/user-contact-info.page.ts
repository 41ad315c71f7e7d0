/*
 * Turns a person card into labelled lines and leaves out those without a value. When the view is
 * entered, `pageType` decides which card is read, the card goes into `user`, and `lines` and the
 * template follow from that signal. The component works both as a page and as a dialog: the dialog
 * draws its own header with a back event, while the page listens for the back button, and both end
 * in `view.close()`.
 */
import { Component, computed, inject, input, signal } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { GssService } from '../../../core/api/groups/gss.service';
import type { PersonCard } from '../../../core/api/users/user-record';
import { pictureUrl } from '../../../core/formats/data-url';
import { onBackButton } from '../../../core/events/on-screen';
import { StorageService } from '../../../core/storage/storage.service';
import { StorageKeys } from '../../../core/constants/storage-keys';
import { ModulesHeaderComponent } from '../../headers/modules-header.component';
import { AddressComponent } from '../address.component';
import { AvatarComponent } from '../avatar.component';
import { personView } from './person-view';

/**
 * Shows the contact information of a user or their manager. Sends no request, because the previous
 * page has stored the data.
 */
@Component({
  selector: 'app-user-contact-info',
  imports: [AddressComponent, AvatarComponent, IonContent, ModulesHeaderComponent],
  template: `
    @if (view.isDialog) {
      <app-modules-header headerImg="general" [isModal]="true" (backEvent)="view.close()" />
    }
    <ion-content>
      <div class="page-head">
        <h1>{{ isSelectedUser() ? 'Contact Info' : 'Manager Info' }}</h1>
      </div>
      @if (user(); as user) {
        <div class="card">
          <div class="who">
            <app-avatar
              class="large"
              [name]="user.displayName || user.userId || ''"
              [picture]="user.image"
            />
            @if (user.displayName) {
              <h2>{{ user.displayName }}</h2>
            }
          </div>
          <dl class="facts">
            @for (line of lines(); track line.label) {
              <dt>{{ line.label }}</dt>
              <dd>
                @if (line.link) {
                  <a [href]="line.link"><app-address [address]="line.value" /></a>
                } @else {
                  {{ line.value }}
                }
              </dd>
            }
          </dl>
        </div>
      }
    </ion-content>
  `,
  styles: `
    .who {
      display: grid;
      gap: var(--space-2);
      justify-items: center;
      text-align: center;
      overflow-wrap: anywhere;
    }
    .facts {
      row-gap: var(--space-2);
      margin-top: var(--space-5);
    }
  `,
})
export class UserContactInfoPage {
  private readonly gss = inject(GssService);
  private readonly storage = inject(StorageService);
  protected readonly view = personView();

  /** "Selected-User" for the user. Any other value stands for the user's manager. */
  readonly pageType = input('');

  /**
   * The comparison is exact and case-sensitive, and it chooses both the heading and the card that
   * `ionViewWillEnter` reads.
   */
  protected readonly isSelectedUser = computed(() => this.pageType() === 'Selected-User');
  protected readonly user = signal<PersonCard | undefined>(undefined);
  /**
   * Links are built before the filter runs, so they may be made from a missing value. Without a
   * mobile phone, the entry briefly has the link "tel:undefined", but its value is undefined and
   * the filter drops the whole line. Keep the filter last for this reason. Empty texts are dropped
   * in the same way, and without a user no lines remain.
   */
  protected readonly lines = computed(() => {
    const user = this.user() ?? {};
    return [
      { label: 'Title:', value: user.title },
      { label: 'Domain:', value: user.domainDisplayName },
      { label: 'Email:', value: user.email, link: this.view.mailTo(user.email ?? '') },
      { label: 'Organization:', value: user.organization },
      { label: 'Department:', value: user.department },
      { label: 'Location:', value: user.location },
      { label: 'Mobile Phone:', value: user.mobilePhone, link: `tel:${user.mobilePhone}` },
      { label: 'Home Phone:', value: user.homePhone, link: `tel:${user.homePhone}` },
    ].filter(({ value }) => value);
  });

  constructor() {
    if (!this.view.isDialog) onBackButton(() => void this.view.close());
  }

  /**
   * Ionic calls this whenever the view is about to be shown, also when it returns to a page that
   * it has kept alive, so the card is read afresh where `ngOnInit` would run just once.
   */
  ionViewWillEnter() {
    // The storage key and the fallback are chosen as a pair, so that both stand for the same
    // person.
    const [key, handedOver] = this.isSelectedUser()
      ? [StorageKeys.SELECTED_USER, this.gss.selectedUser]
      : [StorageKeys.SELECTED_USER_MANAGER, this.gss.manager];
    const stored = this.storage.localGet<PersonCard>(key);
    // The stored card wins over the one held by the service. An empty object is truthy, so its
    // keys are counted to tell "nobody was handed over" from a real card.
    const person = stored ?? (Object.keys(handedOver).length ? handedOver : undefined);
    // The spread makes a copy, so replacing `image` doesn't alter the object that `GssService`
    // holds. Without a person, `user` becomes undefined and the template draws no card.
    this.user.set(person && { ...person, image: pictureUrl(person.image) });
  }
}
