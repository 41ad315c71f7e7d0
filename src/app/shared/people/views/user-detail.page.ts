/*
 * Merges a stored person card with details from the server, so that the card can be shown at once
 * and completed when the details arrive. Entering the view sets `selected`, which gives `details`
 * its parameters, and `user` combines the two. The buttons for contact information, groups and
 * access pass on this merged user, while the manager button reads the details directly. Leaving
 * the view removes the stored cards.
 */
import { Component, computed, inject, signal } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonItem } from '@ionic/angular/ion-item';
import { IonLabel } from '@ionic/angular/ion-label';
import { IonList } from '@ionic/angular/ion-list';
import { IonSkeletonText } from '@ionic/angular/ion-skeleton-text';
import { addIcons } from 'ionicons';
import {
  checkmarkCircle,
  closeCircle,
  keyOutline,
  pencilOutline,
  peopleOutline,
  personOutline,
} from 'ionicons/icons';
import { GssService } from '../../../core/api/groups/gss.service';
import type { PersonCard } from '../../../core/api/users/user-record';
import { pictureUrl } from '../../../core/formats/data-url';
import { onBackButton } from '../../../core/events/on-screen';
import { UtilityService } from '../../../core/feedback/utility.service';
import { pageResource } from '../../../core/http/page-resource';
import { UserService } from '../../../core/people/user.service';
import { StorageService } from '../../../core/storage/storage.service';
import { MessageConstants } from '../../../core/constants/message-constants';
import { StorageKeys } from '../../../core/constants/storage-keys';
import { ModulesHeaderComponent } from '../../headers/modules-header.component';
import { LoadFailedComponent } from '../../list/load-failed.component';
import { AddressComponent } from '../address.component';
import { AvatarComponent } from '../avatar.component';
import { PeopleDialogs } from '../people-dialogs.service';
import { personView } from './person-view';

/**
 * Shows a user's details, with buttons for their contact information, manager, groups and access.
 * `PeopleDialogs` opens this page.
 */
@Component({
  selector: 'app-users',
  imports: [
    AddressComponent,
    AvatarComponent,
    IonContent,
    IonIcon,
    IonItem,
    IonLabel,
    IonList,
    IonSkeletonText,
    LoadFailedComponent,
    ModulesHeaderComponent,
  ],
  templateUrl: './user-detail.page.html',
  styleUrl: './user-detail.page.scss',
})
export class UserDetailPage {
  private readonly gss = inject(GssService);
  private readonly storage = inject(StorageService);
  private readonly utility = inject(UtilityService);
  private readonly pictures = inject(UserService);
  private readonly dialogs = inject(PeopleDialogs);
  protected readonly view = personView();

  /** User data that the previous page has stored. */
  private readonly selected = signal<PersonCard | undefined>(undefined);
  /**
   * The lookup needs both a domain and a user ID. Until `selected` has both, the parameters are
   * undefined.
   */
  protected readonly details = pageResource({
    params: () => {
      const { domain, userId } = this.selected() ?? {};
      return domain && userId ? { domain, userId } : undefined;
    },
    load: ({ userId, domain }) => this.gss.getExtendedUserDetails(userId, domain),
  });
  /**
   * Has three stages: undefined without a card, the card with its picture before the details are
   * there, and then the card overlaid with details. Later spreads win, so a department from the
   * server replaces the one on the card, even if the server's value is undefined. Fields that
   * aren't picked from the details, such as the display name, stay as the card has them.
   */
  protected readonly user = computed<PersonCard | undefined>(() => {
    const selected = this.selected();
    if (!selected) return undefined;
    const { domain, userId } = selected;
    // `pictureOf` is asked only if the card has no image. Because this runs inside a computed,
    // signals read by that call would also update the user.
    const image = selected.image ?? this.pictures.pictureOf(domain, userId);
    const known = this.details.value();
    if (!known) return { ...selected, image };
    const { title, location, department, organization, disabled } = known;
    // The defaults turn a missing manager or phone number into an empty text, but they apply to
    // undefined only, so null passes through.
    const { manager = '', mobilePhone = '', homePhone = '' } = known;
    return {
      ...{ ...selected, image },
      ...{ title, location, department, organization, disabled },
      ...{ manager, mobilePhone, homePhone },
    };
  });

  constructor() {
    addIcons({
      checkmarkCircle,
      closeCircle,
      keyOutline,
      pencilOutline,
      peopleOutline,
      personOutline,
    });
    onBackButton(() => void this.backPage());
  }

  /**
   * The card must be in storage before this view is entered. If there is none, `selected` becomes
   * undefined and so does `user`.
   */
  ionViewWillEnter() {
    const person = this.storage.localGet<PersonCard>(StorageKeys.SELECTED_USER);
    this.selected.set(person && { ...person, image: pictureUrl(person.image) });
  }

  /**
   * `UserContactInfoPage` reads the same two keys and prefers them to what `GssService` holds, so
   * a card left behind could show the wrong person there.
   */
  ionViewWillLeave() {
    this.storage.localRemove(StorageKeys.SELECTED_USER);
    this.storage.localRemove(StorageKeys.SELECTED_USER_MANAGER);
  }

  protected backPage() {
    return this.view.close();
  }

  protected goToUserMemberships() {
    void this.dialogs.showMemberships(this.user() ?? {});
  }

  protected goToUserAccesses() {
    void this.dialogs.showAccesses(this.user() ?? {});
  }

  // If the details couldn't be loaded, the next two methods load them again. Otherwise, it would
  // look as if the user had no phone number or no manager.

  protected goToUserContactInfo() {
    // The tap is used up by the reload. Nothing opens when the details arrive, so the user has to
    // tap again.
    if (this.details.failure()) return this.details.reload();
    void this.dialogs.showContactInfo(this.user() ?? {});
  }

  protected goToManagerInfo() {
    if (this.details.failure()) return this.details.reload();
    // Taken from the details because the merge in `user` doesn't pick `managerDetails`.
    const manager = this.details.value()?.managerDetails;
    if (manager) void this.dialogs.showManagerInfo(manager);
    else void this.utility.displayErrorAlert(MessageConstants.NO_MANAGER);
  }
}
