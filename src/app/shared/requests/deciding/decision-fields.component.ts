import {
  booleanAttribute,
  Component,
  computed,
  effect,
  inject,
  input,
  signal,
  viewChild,
} from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonTextarea } from '@ionic/angular/ion-textarea';
import type { UserRow } from '../../../core/api/users/user-record';
import { hasKeyboard } from '../../../core/device/has-keyboard';
import { onScreenChange } from '../../../core/events/on-screen';
import { UtilityService } from '../../../core/feedback/utility.service';
import { pictureUrl } from '../../../core/formats/data-url';
import { FileFieldComponent } from '../../files/file-field.component';
import { AvatarComponent } from '../../people/avatar.component';
import { PeopleDialogs } from '../../people/people-dialogs.service';
import type { DecisionForm } from './decision-forms';

/**
 * Fields that the dialogs for all decisions have: a comment, files as evidence, and the user
 * who gets a reassigned record. The name of the record is displayed above the fields. Projected
 * fields appear below the comment.
 */
@Component({
  selector: 'app-decision-fields',
  imports: [AvatarComponent, FileFieldComponent, IonButton, IonTextarea],
  template: `
    @if (form().subject; as subject) {
      <div class="subject">
        <b>{{ subject.title }}</b>
        @for (line of subject.lines; track $index) {
          <p class="muted">{{ line }}</p>
        }
        @if (subject.extraDetails?.(); as text) {
          <p>{{ text }}</p>
        }
      </div>
    }
    <app-file-field
      label="Attach a file"
      appearance="clip"
      [multiple]="true"
      [(files)]="form().files"
      ><ion-textarea
        [class]="isCommentMissing() ? invalidClasses : ''"
        [label]="label()"
        labelPlacement="stacked"
        [rows]="4"
        [spellcheck]="true"
        [value]="form().comment()"
        (ionInput)="write($event.detail.value)"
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
                <p class="muted">{{ line }}</p>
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
    .subject {
      overflow-wrap: anywhere;
    }
    .chosen {
      margin-top: var(--space-4);
    }
  `,
})
export class DecisionFieldsComponent {
  private readonly people = inject(PeopleDialogs);
  private readonly utility = inject(UtilityService);
  private readonly comments = viewChild.required(IonTextarea);

  readonly form = input.required<DecisionForm>();
  readonly needsComment = input(false);
  readonly choosesUser = input(false, { transform: booleanAttribute });
  /** User who receives the record, if the approver can't select one. */
  readonly owner = input<UserRow>();
  protected readonly user = computed(() => this.owner() ?? this.form().user());
  private readonly wasCommentMissing = signal(false);
  protected readonly isCommentMissing = computed(
    () => this.wasCommentMissing() && !this.form().comment(),
  );
  /**
   * Label of the comment field. If a required comment is missing, the error message replaces the
   * label. An additional line would move the buttons while the user is tapping.
   */
  protected readonly label = computed(() => {
    if (this.isCommentMissing()) return 'Comments are required.';
    return this.needsComment() ? 'Comments (required)' : 'Comments';
  });
  /**
   * CSS classes that mark the field as invalid. The `ng-…` classes are needed because Ionic
   * otherwise removes the `ion-…` classes when the field loses focus.
   */
  protected readonly invalidClasses = 'ion-touched ion-invalid ng-touched ng-invalid';
  protected readonly pictureUrl = pictureUrl;
  private readonly isOpen = signal(false);

  constructor() {
    onScreenChange((isOpen) => this.isOpen.set(isOpen));
    // Move the focus to the comment, so that users can type immediately. If a button had the focus,
    // typing a space would press that button.
    effect((onCleanup) => {
      if (!this.isOpen() || !hasKeyboard()) return;
      // Wait for the next frame, because Ionic removes the focus from all fields when a dialog
      // opens.
      const frame = requestAnimationFrame(() => void this.focusComment());
      onCleanup(() => cancelAnimationFrame(frame));
    });
  }

  private async focusComment() {
    if (document.activeElement?.matches('input, textarea')) return;
    const field = await this.comments().getInputElement();
    field.focus();
    // Place the cursor at the end, because the field may contain restored text.
    field.selectionStart = field.value.length;
  }

  /**
   * Stores the comment without line breaks at the beginning. Users who want to press a button with
   * Enter may add them by accident, because the comment has the focus.
   */
  protected write(text?: string | null) {
    this.form().comment.set(text?.replace(/^\n+/, '') ?? '');
  }

  /**
   * Returns whether all required fields are filled in. If not, shows an error for the first one
   * that is missing.
   */
  async isComplete(needs: { user?: boolean; comment?: boolean; evidence?: boolean }) {
    const { comment, files } = this.form();
    if (needs.user && !this.user()) {
      return this.refuse('Select a user to reassign to confirm this action.');
    }
    if (needs.comment && !comment()) {
      this.wasCommentMissing.set(true);
      // Move the focus to the comment instead of showing an error dialog, so that the user can type
      // immediately.
      await this.comments().setFocus();
      return false;
    }
    if (needs.evidence && !files().length) return this.refuse('Evidences are required.');
    return true;
  }

  private async refuse(message: string) {
    await this.utility.ask({ type: 'error', message });
    return false;
  }

  protected async presentUserPrompt() {
    const chosen = await this.people.chooseUser();
    if (chosen) this.form().user.set(chosen);
  }
}
