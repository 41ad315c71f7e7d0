/*
 * Loads the profile of the signed-in user and derives the picture and the titled field sections
 * from that one value through computed signals. If loading fails, the user gets an alert and is
 * sent back to `/profile`, unless the session is over or the device is offline. From the loaded
 * page, the user can export the data or go on to the update page, which is given its target
 * through local storage.
 */
import { HttpErrorResponse } from '@angular/common/http';
import { Component, computed, inject } from '@angular/core';
import { Router } from '@angular/router';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonSkeletonText } from '@ionic/angular/ion-skeleton-text';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { tap } from 'rxjs';
import { UserActionRequest } from '../../core/api/users/account-actions';
import { LcmService } from '../../core/api/users/lcm.service';
import { onBackButton } from '../../core/events/on-screen';
import { ExportService } from '../../core/export/export.service';
import { UtilityService } from '../../core/feedback/utility.service';
import { pageResource } from '../../core/http/page-resource';
import { failureText, isSessionOver } from '../../core/http/outcome';
import { AuthService } from '../../core/session/auth.service';
import { StorageService } from '../../core/storage/storage.service';
import { StorageKeys } from '../../core/constants/storage-keys';
import { QuillonSideInputItemComponent } from '../../shared/forms/quillon-side-input-item.component';
import { LoadFailedComponent } from '../../shared/list/load-failed.component';
import { ScrollToHideDirective } from '../../shared/list/scroll-to-hide.directive';
import { profileDocument, profileRow } from './profile-document';
import { profilePicture, profileFields, profileText } from '../../shared/people/profile-fields';

/** Shows the data that the directory contains about the signed-in user. */
@Component({
  selector: 'app-view-profile-data',
  imports: [
    IonContent,
    IonFooter,
    IonIcon,
    IonSkeletonText,
    IonToolbar,
    LoadFailedComponent,
    QuillonSideInputItemComponent,
    ScrollToHideDirective,
  ],
  templateUrl: './view-profile-data.page.html',
  styles: `
    .fields {
      display: grid;
      grid-template-columns: minmax(0, 1fr);
      gap: var(--space-2);
    }
    img {
      width: 96px;
      height: 96px;
      border-radius: 50%;
      object-fit: cover;
    }
  `,
})
export class ViewProfileDataPage {
  private readonly auth = inject(AuthService);
  private readonly exports = inject(ExportService);
  private readonly lcm = inject(LcmService);
  private readonly router = inject(Router);
  private readonly storage = inject(StorageService);
  private readonly utility = inject(UtilityService);

  /**
   * `tap` only observes the error, so `showFailure` runs first and `pageResource` still receives
   * the failure afterwards.
   */
  protected readonly profile = pageResource({
    load: () =>
      this.lcm
        .getUserProfileData(this.auth.account.domain, this.auth.account.userId)
        .pipe(tap({ error: (error: unknown) => this.showFailure(error) })),
    hidesErrorDialog: true,
  });
  protected readonly profileData = this.profile.value;
  /**
   * Until the profile has loaded, an empty object takes its place, so the helpers never receive
   * undefined.
   */
  protected readonly picture = computed(() => profilePicture(this.profileData() ?? {}));
  /**
   * Drops attributes that are missing or not marked `toDisplay`, then drops sections without
   * fields, except the first. With 0, 3 and 0 fields in three sections, the first two remain.
   * Before the profile has loaded, only the first section is left, and it is empty. Each attribute
   * is copied before `value` and `editable` are replaced, so the loaded profile isn't changed.
   */
  protected readonly sections = computed(() => {
    const profile = this.profileData() ?? {};
    return Object.entries(profileFields)
      .map(([title, fields]) => ({
        title,
        fields: fields
          .filter(([, key]) => profile[key]?.toDisplay)
          .map(([label, key]) => ({
            label,
            attribute: { ...profile[key], value: profileText(profile, key), editable: false },
          })),
      }))
      .filter(({ fields }, at) => fields.length || !at);
  });

  constructor() {
    onBackButton(() => this.backPage());
  }

  /**
   * Returns without an alert and without leaving the page if the session is over or there is no
   * connection. Other errors take the user back.
   */
  private showFailure(error: unknown) {
    if (isSessionOver(error) || !this.utility.internetConnected()) return;
    const isForbidden = error instanceof HttpErrorResponse && error.status === 403;
    void this.utility.displayErrorAlert(
      isForbidden
        ? 'you do not have permissions to update profile please contact administrator.'
        : failureText(error),
    );
    // The alert isn't awaited, so the navigation starts without waiting for the user to close it.
    this.backPage();
  }

  protected goToEditUserProfile() {
    // Properties after the spread win over properties of the account with the same name. The
    // target has to be stored before the navigation starts, so that it is in place when the next
    // page opens.
    const target = Object.assign(new UserActionRequest(), {
      ...this.auth.account,
      isAdmin: true,
      chosenFor: 'update-profile',
      pickedAt: Date.now(),
      passed: ['adminaction'],
    });
    this.storage.localSet(StorageKeys.TARGET_LCM_USER, target);
    void this.router.navigateByUrl('/lcm/update-profile');
  }

  protected async openExportSheet() {
    const kind = await this.exports.chooseExportMode();
    // Read after the user has chosen, so the export uses the profile as it is at that moment.
    // Nothing is exported if no kind was chosen or the profile hasn't loaded. The document is
    // passed as a function and is built only when that function is called, whereas the single
    // table row is built right away.
    const profile = this.profileData();
    if (!kind || !profile) return;
    await this.exports.handleExportContext(kind, () => profileDocument(profile), 'profiledata', [
      { wb: 'Profile Data', values: [profileRow(profile)] },
    ]);
  }

  private backPage() {
    void this.router.navigateByUrl('/profile');
  }
}
