/*
 * Loads the profile of a request's target user and compares it with the requested values to show
 * what would change, field by field. The user's identity drives the load. The loaded profile and
 * the requested data then meet in one computed value, which is recalculated when either changes.
 * The template checks for a failure first, then for the computed groups, and shows a placeholder
 * while it has neither.
 */
import { Component, computed, inject, input } from '@angular/core';
import { IonSkeletonText } from '@ionic/angular/ion-skeleton-text';
import { map } from 'rxjs';
import { LcmService } from '../../../core/api/users/lcm.service';
import { pageResource } from '../../../core/http/page-resource';
import type { PersonId } from '../../../core/people/user.service';
import { QuillonSideInputItemComponent } from '../../forms/quillon-side-input-item.component';
import { AvatarComponent } from '../../people/avatar.component';
import { requireProfile } from '../../people/profile-fields';
import { profileChanges } from './profile-changes';

/** Section of a request that shows the requested changes to a user's profile. */
@Component({
  selector: 'app-approver-new-user-data',
  imports: [AvatarComponent, IonSkeletonText, QuillonSideInputItemComponent],
  template: `
    <section class="block">
      <h2>Updated profile fields:</h2>
      @if (profile.failure()) {
        <p class="error" role="alert">{{ profile.failure() }}</p>
      } @else if (groups(); as groups) {
        <div>
          @for (group of groups; track group.title) {
            <h3 class="caption">{{ group.title }}</h3>
            <div [class.person]="group.picture">
              @if (group.picture) {
                <span role="img" aria-label="New picture">
                  <app-avatar class="large" name="" [picture]="group.picture" />
                </span>
              }
              <div class="changed">
                @for (row of group.rows; track row.label) {
                  <app-quillon-side-input-item
                    [attrLabel]="row.label"
                    [oldProfileAttr]="row.before"
                    [profileAttr]="row.after"
                  />
                }
              </div>
            </div>
          }
        </div>
      } @else {
        <ion-skeleton-text style="width: 60%" [animated]="true" />
      }
    </section>
  `,
  styles: `
    .changed {
      display: grid;
      gap: var(--space-3);
    }
    /* Aligns the values next to the picture with the values below it. */
    .person > .changed {
      --indent: 76px;
    }
  `,
})
export class ApproverNewUserDataComponent {
  private readonly lcm = inject(LcmService);

  readonly targetUserData = input.required<PersonId>();
  /**
   * The user's whole profile, including the requested changes. Contains `picture` only if the
   * request changes the picture.
   */
  readonly newUserData = input.required<Record<string, unknown>>();

  /**
   * The template displays the failure within the section, in place of the groups.
   */
  protected readonly profile = pageResource({
    params: this.targetUserData,
    load: ({ domain, userId }) =>
      this.lcm.getUserProfileData(domain, userId).pipe(map(requireProfile)),
    hidesErrorDialog: true,
  });
  /**
   * Public, unlike the resource itself, so that code outside this class can read the loading
   * state.
   */
  readonly isLoading = this.profile.isLoading;
  /**
   * A key that is missing from the requested data counts as empty. A displayed field with the
   * current value "Pilot" and no requested value therefore becomes a row from "Pilot" to an empty
   * text.
   */
  protected readonly groups = computed(() => {
    const profile = this.profile.value();
    // Stays undefined without a profile, which keeps the placeholder visible. An empty list is
    // truthy, so a request without visible changes shows the heading with nothing below it.
    return profile && profileChanges(profile, this.newUserData());
  });
}
