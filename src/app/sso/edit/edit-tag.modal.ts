import { Component, inject, input, linkedSignal, viewChild } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonInput } from '@ionic/angular/ion-input';
import { IonModalToken } from '@ionic/angular/ion-modal-token';
import { SmallDialogComponent } from '../small-dialog.component';
import { addTags, removeTag, type TagChanges } from '../tags';

export type TagResult = ({ action: 'saveTagChanges' } & TagChanges) | { action: 'closeApps' };

/**
 * Edits the tags that all selected applications have in common. The dialog returns the changes, and
 * the page saves them.
 */
@Component({
  selector: 'app-edit-tag-modal',
  imports: [IonIcon, IonInput, SmallDialogComponent],
  template: `
    <app-small-dialog
      heading="Edit Tags"
      action="Save Tag Changes"
      (cancelled)="dialog.dismiss({ action: 'closeApps' })"
      (confirmed)="save()"
    >
      <p class="muted">Enter a comma-separated list of tags. Click the "x" to remove a tag.</p>
      @if (changes().commonTags.length) {
        <ul>
          @for (tag of changes().commonTags; track tag) {
            <li class="chip">
              <span>{{ tag }}</span>
              <button [attr.aria-label]="'Remove ' + tag" (click)="remove(tag)">
                <ion-icon name="close" aria-hidden="true" />
              </button>
            </li>
          }
        </ul>
      }
      <ion-input
        aria-label="Add Tags"
        placeholder="Add Tags"
        enterkeyhint="enter"
        (ionInput)="addFinishedTags()"
        (keydown.enter)="addAllTags()"
      />
    </app-small-dialog>
  `,
  styles: `
    ul {
      display: flex;
      flex-wrap: wrap;
      gap: var(--space-2);
      margin: 0;
      padding: 0;
    }
    .chip {
      gap: 0;
      max-width: 100%;
      height: auto;
      padding: 0 0 0 var(--space-3);
      border-radius: 16px;
      white-space: pre-wrap;
    }
    button {
      display: grid;
      padding: var(--space-2);
      border-radius: 50%;
      background: none;
      color: var(--ink-soft);
      font-size: 1rem;
    }
  `,
  host: { '(click)': 'addAllTags()' },
})
export class EditTagModal {
  protected readonly dialog = inject(IonModalToken);
  private readonly field = viewChild.required(IonInput);

  readonly commonTags = input<readonly string[]>([]);
  protected readonly changes = linkedSignal((): TagChanges => ({
    commonTags: this.commonTags(),
    removedTags: [],
  }));

  ionViewDidEnter() {
    void this.field().setFocus();
  }

  /**
   * Adds the tags that are followed by a comma. This method checks the text, not the pressed key,
   * because users may paste a comma and phone keyboards don't report keys.
   */
  protected addFinishedTags() {
    this.addTagsUpTo((text) => text.lastIndexOf(',') + 1);
  }

  protected addAllTags() {
    this.addTagsUpTo((text) => text.length);
  }

  protected remove(tag: string) {
    this.changes.update((changes) => removeTag(changes, tag));
    // Move the focus, because the focused button was removed together with the tag.
    void this.field().setFocus();
  }

  protected save() {
    this.addAllTags();
    void this.dialog.dismiss({ action: 'saveTagChanges', ...this.changes() } satisfies TagResult);
  }

  private addTagsUpTo(finishedLength: (text: string) => number) {
    const text = String(this.field().value ?? '');
    const length = finishedLength(text);
    if (!length) return;
    this.changes.update((changes) => addTags(changes, text.slice(0, length)));
    this.field().value = text.slice(length);
  }
}
