import { Component, computed, inject, signal } from '@angular/core';
import { Router } from '@angular/router';
import { IonContent } from '@ionic/angular/ion-content';
import { IonItem } from '@ionic/angular/ion-item';
import { IonLabel } from '@ionic/angular/ion-label';
import { IonList } from '@ionic/angular/ion-list';
import { IonSelect } from '@ionic/angular/ion-select';
import { IonSelectOption } from '@ionic/angular/ion-select-option';
import { onBackButton } from '../../core/events/on-screen';
import { UserService } from '../../core/people/user.service';
import type { DecodedUserData } from '../../core/session/access-token';
import { AuthService } from '../../core/session/auth.service';
import { SharedDataService } from '../../core/cache/shared-data.service';
import { StorageService } from '../../core/storage/storage.service';
import { AppVersion } from '../../core/updates/version';
import { StorageKeys } from '../../core/constants/storage-keys';
import { AddressComponent } from '../../shared/people/address.component';
import { AvatarComponent } from '../../shared/people/avatar.component';
import { SecuritySettingsComponent } from './security-settings.component';

/** Shows the signed-in user and their settings for this device. */
@Component({
  selector: 'app-editprofile',
  imports: [
    AddressComponent,
    AvatarComponent,
    IonContent,
    IonItem,
    IonLabel,
    IonList,
    IonSelect,
    IonSelectOption,
    SecuritySettingsComponent,
  ],
  templateUrl: './profile.page.html',
  styles: `
    ion-item > app-avatar.large {
      margin-block: var(--space-3);
    }
  `,
})
export class ProfilePage {
  private readonly auth = inject(AuthService);
  private readonly router = inject(Router);
  private readonly sharedData = inject(SharedDataService);
  private readonly storage = inject(StorageService);
  private readonly users = inject(UserService);

  protected readonly version = AppVersion;
  protected readonly loggedUser = signal<DecodedUserData | undefined>(undefined);
  protected readonly userPicture = computed(() => {
    const user = this.loggedUser();
    return this.users.pictureOf(user?.UserPrimaryDomain, user?.UserId);
  });
  protected readonly darkMode = signal('system');

  constructor() {
    onBackButton('/mainmenu');
  }

  ionViewWillEnter() {
    this.darkMode.set(this.storage.localGet(StorageKeys.IS_DARK_MODE, false) ?? 'system');
    const user = this.auth.getDecodedUserData();
    this.loggedUser.set(user);
    if (!user) return;
    this.users
      .checkAndUpdateUserCachePicture(user.UserPrimaryDomain, user.UserId)
      .catch(() => undefined);
  }

  protected goToNextPage(child: string) {
    void this.router.navigateByUrl(`/profile/${child}`);
  }

  protected toggleDarkMode(value: string) {
    this.darkMode.set(value);
    this.storage.localSet(StorageKeys.IS_DARK_MODE, value);
    this.sharedData.prefDarkMode.set(value);
  }
}
