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

/** Takes a file and lists what was chosen. Whoever sends it reads it, with `readFile` or `readRows`. */
@Component({
  selector: 'app-file-field',
  imports: [IonButton, IonIcon],
  template: `
    <div class="chooser" [hidden]="takesOne() && files().length">
      <ng-content />
      <input
        #chooser
        type="file"
        class="file-field"
        [hidden]="look() === 'clip'"
        [accept]="accept()"
        [attr.aria-label]="label()"
        (change)="take(chooser)"
      />
      @if (look() === 'clip') {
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
  /** Each choice adds a file, instead of taking the place of the former one. */
  readonly multiple = input(false);
  /** There is nothing to choose while a file is there. */
  readonly takesOne = input(false, { transform: booleanAttribute });
  readonly accept = input('');
  /** A place to drop a file, or a clip in the corner of the text field that stands inside this. */
  readonly look = input<'drop' | 'clip'>('drop');

  private readonly field = viewChild.required<ElementRef<HTMLInputElement>>('chooser');

  constructor() {
    addIcons({ attachOutline, closeOutline, documentOutline });
  }

  /** For a page that hides this, and has a button of its own. */
  open() {
    this.field().nativeElement.click();
  }

  protected take(chooser: HTMLInputElement) {
    const file = chooser.files?.[0];
    if (file) this.files.update((files) => (this.multiple() ? [...files, file] : [file]));
    // So that the same file can be chosen again.
    chooser.value = '';
  }

  protected remove(file: File) {
    this.files.update((files) => files.filter((each) => each !== file));
  }
}
