/*
 * Collects what a person enters for a decision and checks that nothing needed is missing. The
 * values live in two-way models, so a surrounding dialog can bind them to state that outlives this
 * component. The template writes the comment on each input event, the file field binds the files,
 * and the people dialog supplies the user. A caller runs isComplete with its own needs, and the
 * answer comes only after the person has dismissed the message about a gap.
 */
import { booleanAttribute, Component, inject, input, model, viewChild } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonTextarea } from '@ionic/angular/ion-textarea';
import type { UserRow } from '../../core/api/users/user-record';
import { UtilityService } from '../../core/feedback/utility.service';
import { pictureUrl } from '../../core/formats/data-url';
import { FileFieldComponent } from '../files/file-field.component';
import { AvatarComponent } from '../people/avatar.component';
import { PeopleDialogs } from '../people/people-dialogs.service';

/** What goes with every decision: a comment, evidence, and whom a request is given to. A dialog's own fields stand between. */
@Component({
  selector: 'app-decision-fields',
  imports: [AvatarComponent, FileFieldComponent, IonButton, IonTextarea],
  template: `
    <app-file-field label="Attach a file" look="clip" [multiple]="true" [(files)]="files"
      ><ion-textarea
        label="Comments"
        labelPlacement="stacked"
        [rows]="4"
        [spellcheck]="true"
        [value]="comment()"
        (ionInput)="comment.set($event.detail.value ?? '')"
    /></app-file-field>

    <ng-content />

    @if (choosesUser() || user()) {
      <div>
        @if (choosesUser()) {
          <ion-button expand="block" fill="outline" (click)="presentUserPrompt()"
            >Select user to reassign</ion-button
          >
        }
        @if (user(); as user) {
          <div class="person" [class.chosen]="choosesUser()">
            <app-avatar
              [name]="user.displayName || user.userId"
              [picture]="pictureUrl(user.image)"
            />
            <div>
              <b>{{ user.displayName }}</b>
              @for (line of [user.userId, user.email, user.domainUserId]; track $index) {
                <p class="soft">{{ line }}</p>
              }
            </div>
          </div>
        }
      </div>
    }
  `,
  styles: `
    :host {
      display: contents;
    }
    ion-textarea {
      --padding-bottom: 32px;
    }
    .chosen {
      margin-top: var(--space-4);
    }
  `,
})
export class DecisionFieldsComponent {
  private readonly people = inject(PeopleDialogs);
  private readonly utility = inject(UtilityService);
  /**
   * The textarea is declared in this template outside any condition, so the required query finds
   * it once the view exists, even though it is projected into the file field. Reading it earlier
   * throws.
   */
  private readonly comments = viewChild.required(IonTextarea);

  readonly comment = model('');
  readonly files = model<readonly File[]>([]);
  readonly user = model<UserRow>();
  /**
   * The bare attribute counts as true. When it is false, a user that is already set is still
   * shown, but without the button to select another.
   */
  readonly choosesUser = input(false, { transform: booleanAttribute });
  protected readonly pictureUrl = pictureUrl;

  /** Says the first thing that is missing. */
  async isComplete(needs: { user?: boolean; comment?: boolean; evidence?: boolean }) {
    // The checks run in the order user, comment, evidence and stop at the first gap. With all
    // three needed and only a comment entered, just the message about the user appears.
    if (needs.user && !this.user()) {
      return this.refuse('Select a user to reassign to confirm this action.');
    }
    if (needs.comment && !this.comment()) {
      await this.refuse('Comments are required.');
      // Focus moves only after the message has closed, because an open alert would hold the focus
      // itself.
      await this.comments().setFocus();
      return false;
    }
    if (needs.evidence && !this.files().length) return this.refuse('Evidences are required.');
    return true;
  }

  /**
   * Resolves to false in each case, so a check can return the call directly as its own result.
   */
  private async refuse(message: string) {
    await this.utility.ask({ type: 'error', message });
    return false;
  }

  protected async presentUserPrompt() {
    const chosen = await this.people.chooseUser();
    // Closing the people dialog without a choice keeps the user who was selected before.
    if (chosen) this.user.set(chosen);
  }
}
