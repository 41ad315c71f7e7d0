import {
  booleanAttribute,
  Component,
  input,
  model,
  viewChild,
  type ElementRef,
} from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonIcon } from '@ionic/angular/ion-icon';
import { addIcons } from 'ionicons';
import { attachOutline, closeOutline, documentOutline } from 'ionicons/icons';

/**
 * Field that lets the user select files, and lists them. To get their contents, the page calls
 * `readFile` or `readRows`.
 */
@Component({
  selector: 'app-file-field',
  imports: [IonButton, IonIcon],
  template: `
    <div class="chooser" [hidden]="hideAfterSelection() && files().length">
      <ng-content />
      <input
        #chooser
        type="file"
        class="file-field"
        [hidden]="appearance() === 'clip'"
        [accept]="accept()"
        [attr.aria-label]="label()"
        (change)="take(chooser)"
      />
      @if (appearance() === 'clip') {
        <ion-button fill="clear" [attr.aria-label]="label()" (click)="chooser.click()">
          <ion-icon slot="icon-only" name="attach-outline" aria-hidden="true" />
        </ion-button>
      }
    </div>
    @for (file of files(); track file) {
      <div class="file">
        <ion-icon name="document-outline" aria-hidden="true" />
        <span>{{ file.name }}</span>
        <ion-button
          fill="clear"
          color="danger"
          [attr.aria-label]="'Remove ' + file.name"
          (click)="remove(file)"
        >
          <ion-icon slot="icon-only" name="close-outline" aria-hidden="true" />
        </ion-button>
      </div>
    }
  `,
  styles: `
    :host {
      display: grid;
      grid-template-columns: minmax(0, 1fr);
      gap: var(--space-2);
    }
    .chooser {
      position: relative;

      ion-button {
        position: absolute;
        bottom: 0;
        left: 0;
        z-index: 3;
      }
    }
  `,
})
export class FileFieldComponent {
  readonly label = input.required<string>();
  readonly files = model<readonly File[]>([]);
  /** Whether a selected file is added to the list instead of replacing the previous file. */
  readonly multiple = input(false);
  /** Whether the file input is hidden while a file is selected. */
  readonly hideAfterSelection = input(false, { transform: booleanAttribute });
  readonly accept = input('');
  /**
   * `drop` shows a drop area. `clip` shows a paperclip button in the corner of the text field that
   * the page places inside this component.
   */
  readonly appearance = input<'drop' | 'clip'>('drop');

  private readonly field = viewChild.required<ElementRef<HTMLInputElement>>('chooser');

  constructor() {
    addIcons({ attachOutline, closeOutline, documentOutline });
  }

  /**
   * Opens the browser's file dialog, for pages that hide this component and show their own button.
   */
  open() {
    this.field().nativeElement.click();
  }

  protected take(chooser: HTMLInputElement) {
    const file = chooser.files?.[0];
    if (file) this.files.update((files) => (this.multiple() ? [...files, file] : [file]));
    // Without this, selecting the same file again wouldn't trigger a change event.
    chooser.value = '';
  }

  protected remove(file: File) {
    this.files.update((files) => files.filter((each) => each !== file));
  }
}
