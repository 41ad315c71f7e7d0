import { Component, computed, inject } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonInput } from '@ionic/angular/ion-input';
import { IonSkeletonText } from '@ionic/angular/ion-skeleton-text';
import { map, switchMap } from 'rxjs';
import { ConnectorService } from '../../core/api/users/connector.service';
import { LcmService } from '../../core/api/users/lcm.service';
import type { ProfileAttribute, UserRow } from '../../core/api/users/user-record';
import { CacheBucket, CacheService } from '../../core/cache/cache.service';
import { UtilityService } from '../../core/feedback/utility.service';
import { pictureUrl } from '../../core/formats/data-url';
import { pageResource } from '../../core/http/page-resource';
import type { PersonId } from '../../core/people/user.service';
import { AuthService } from '../../core/session/auth.service';
import { PageActionsComponent } from '../../shared/forms/page-actions.component';
import { PickListComponent } from '../../shared/forms/pick-list.component';
import { QuillonSideInputItemComponent } from '../../shared/forms/quillon-side-input-item.component';
import { LoadFailedComponent } from '../../shared/list/load-failed.component';
import { renderInSteps } from '../../shared/list/render-in-steps';
import { AvatarComponent } from '../../shared/people/avatar.component';
import { accountOf } from '../../shared/people/person-name';
import { requireProfile, profileFields, profileText } from '../../shared/people/profile-fields';
import { FlowHeaderComponent } from '../flow-header.component';
import { LifecycleFlow } from '../lifecycle-flow';
import { ProfilePersonComponent } from './profile-person.component';
import {
  hasEmptyRequiredField,
  toUserData,
  withEdit,
  withEdits,
  type ProfileEdits,
  type ProfileValues,
} from './profile-user-data';

const personRoles: Partial<Record<string, 'Manager' | 'Assistant'>> = {
  orgManagerDomain: 'Manager',
  orgAssistantDomain: 'Assistant',
};
/**
 * Fields with the user IDs of the manager and the assistant. They aren't listed separately, because
 * the field for the domain also displays the user ID.
 */
const userIdFields = ['orgManagerUserId', 'orgAssistantUserId'];

/** Number of fields that a slow phone can render in one frame. */
const FIELDS_PER_FRAME = 6;

/**
 * Page for editing a user's profile. The server determines which attributes are displayed, editable
 * and required.
 */
@Component({
  selector: 'app-update-profile',
  imports: [
    AvatarComponent,
    FlowHeaderComponent,
    IonContent,
    IonFooter,
    IonInput,
    IonSkeletonText,
    LoadFailedComponent,
    PageActionsComponent,
    PickListComponent,
    ProfilePersonComponent,
    QuillonSideInputItemComponent,
  ],
  templateUrl: './update-profile.page.html',
  styleUrl: './update-profile.page.scss',
})
export class UpdateProfilePage {
  private readonly auth = inject(AuthService);
  private readonly cache = inject(CacheService);
  private readonly connectorService = inject(ConnectorService);
  private readonly lcm = inject(LcmService);
  private readonly utility = inject(UtilityService);

  protected readonly flow = new LifecycleFlow();
  protected readonly profile = pageResource({
    params: this.flow.person,
    load: (person) => this.loadProfile(person),
    hidesErrorDialog: true,
  });
  protected readonly countries = pageResource({
    params: this.profile.value,
    load: () => this.lcm.getAvailableCountries(),
    hidesErrorDialog: true,
  });
  private readonly connectors = pageResource({
    load: () => this.connectorService.getAllConnectors(),
  });
  protected readonly connectorList = computed(() =>
    (this.connectors.value()?.connectorList ?? []).map((connector) => ({
      value: connector.connectorID,
      text: connector.connectorName,
      picture: connector.imagePath && this.auth.baseUrl + connector.imagePath,
    })),
  );

  private readonly savedEdits = this.flow.draft.field<ProfileEdits>('edits', () => ({}));
  /** Stored only in memory, because a photo may exceed the storage limit of the browser tab. */
  protected readonly photo = this.flow.draft.field('photo', () => '', { memoryOnly: true });
  private readonly edits = computed((): ProfileEdits =>
    withEdit(this.savedEdits(), {}, { picture: this.photo() }),
  );
  private readonly editedProfile = computed(() =>
    withEdits(this.profile.value() ?? {}, this.edits()),
  );
  protected readonly isReadingPhoto = this.flow.resetForEachPerson(() => false);
  protected readonly confirmEmail = this.flow.draft.field('confirmEmail', () => '');
  protected readonly isEmailChanged = computed(
    () => this.text('email') !== this.loadedText('email'),
  );
  protected readonly picture = computed(() => pictureUrl(this.text('picture'), 'png'));
  private readonly fields = computed(() =>
    Object.entries(profileFields).flatMap(([section, fields]) =>
      fields
        .filter(([, key]) => !userIdFields.includes(key))
        .map(([label, key]) => ({ section, label, key, role: personRoles[key] }))
        .filter(({ key, role }) => role || key === 'addCountry' || this.attribute(key)?.toDisplay),
    ),
  );
  private readonly renderedFields = renderInSteps(this.fields, ({ key }) => key, FIELDS_PER_FRAME);
  protected readonly sections = computed(() =>
    Object.keys(profileFields)
      .map((title) => ({
        title,
        fields: this.renderedFields().filter(({ section }) => section === title),
      }))
      .filter(({ fields }, at) => fields.length || !at),
  );

  private loadProfile({ domain, userId }: PersonId) {
    return this.lcm.getUserProfileData(domain, userId).pipe(map(requireProfile));
  }

  protected attribute(key: string) {
    return this.editedProfile()[key] as ProfileAttribute<string | string[]> | undefined;
  }

  protected loadedText(key: string) {
    return profileText(this.profile.value() ?? {}, key);
  }

  protected text(key: string) {
    return profileText(this.editedProfile(), key);
  }

  protected edit(key: string, value: string | string[] | undefined) {
    if (value === undefined) return;
    // Remove spaces, because copied email addresses often end with one.
    this.change({ [key]: key === 'email' ? String(value).trim() : value });
  }

  protected selectPerson(role: string, { domain, userId }: UserRow) {
    this.change({ [`org${role}Domain`]: domain, [`org${role}UserId`]: userId });
  }

  private change(values: ProfileValues) {
    const unanswered = this.flow.draft.unconfirmedValues<ProfileEdits>('edits');
    this.savedEdits.update((edits) =>
      withEdit(edits, this.profile.value() ?? {}, values, unanswered),
    );
  }

  protected async save() {
    if (!this.profile.value()) return;
    if (hasEmptyRequiredField(this.editedProfile())) {
      const empty = Object.values(profileFields)
        .flat()
        .filter(([, key]) => hasEmptyRequiredField({ [key]: this.editedProfile()[key] }));
      return this.utility.displayErrorAlert(
        [
          'Please check if all required fields are filled in before moving forward.',
          ...empty.map(([label]) => label),
        ].join('\n'),
      );
    }
    if (this.isEmailChanged() && this.confirmEmail().trim() !== this.text('email')) {
      return this.utility.displayErrorAlert("The email addresses don't match.");
    }
    const target = this.flow.target();
    const edits = this.edits();
    const isAccepted = await this.flow.send(() =>
      // The request contains the whole profile. Load the latest profile first, so that attributes
      // that weren't edited here don't undo changes by other users.
      this.loadProfile(target).pipe(
        map((present) => toUserData(present, edits)),
        switchMap((userData) =>
          target.isAdmin
            ? this.lcm.updateUserProfile(target, userData)
            : this.lcm.updateUserProfileRequest(target, userData),
        ),
      ),
    );
    if (!isAccepted) return;
    // Selecting a user clears the cached user cards. Users who edit their own profile haven't
    // selected anyone, so clear the cards here.
    this.cache.cleanBucket(CacheBucket.USER_SUMMARY);
    const action = target.isAdmin ? 'updated' : 'created a request to update';
    await this.flow.finish(`You have successfuly ${action} ${accountOf(target)} profile!`);
  }
}
