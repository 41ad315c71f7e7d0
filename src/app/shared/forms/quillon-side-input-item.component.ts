import {
  booleanAttribute,
  Component,
  computed,
  inject,
  input,
  linkedSignal,
  model,
  output,
} from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonInput } from '@ionic/angular/ion-input';
import { addIcons } from 'ionicons';
import { addOutline, checkmark, close, closeOutline } from 'ionicons/icons';
import type { ProfileAttribute } from '../../core/api/users/user-record';
import { getBase64, isPicture } from '../../core/formats/data-url';
import { FILE_UNREAD } from '../../core/formats/read-file';
import { UtilityService } from '../../core/feedback/utility.service';

const NOT_A_PICTURE = "We can't display this picture. Select a different one.";

type Attribute = ProfileAttribute<string | string[] | null | undefined>;

/**
 * Shows an attribute of a user's profile, either for editing or for comparison with its previous
 * value. "Quillon" is the company that makes Passgate.
 */
@Component({
  selector: 'app-quillon-side-input-item',
  imports: [IonIcon, IonInput],
  templateUrl: './quillon-side-input-item.component.html',
  styleUrl: './quillon-side-input-item.component.scss',
  host: { '(submit)': '$event.preventDefault()' },
})
export class QuillonSideInputItemComponent {
  private readonly utility = inject(UtilityService);

  readonly profileAttr = input<Attribute>();
  readonly oldProfileAttr = input<Attribute>();
  readonly attrLabel = input('');
  /** "text-array" for a list of texts, "file", or the type of an input field. */
  readonly type = input('text');
  /** File types that the user can select, as in the `accept` attribute of a file input. */
  readonly accept = input('');
  /**
   * Whether the attribute is part of a form. If it can't be edited, it's then shown as a disabled
   * field instead of plain text.
   */
  readonly isInForm = input(false, { transform: booleanAttribute });
  /**
   * For files: whether the user selected the file on this page, so that the selection can be
   * undone.
   */
  readonly isNew = input(false);
  /**
   * True while a selected file is being read. The page must not send its data yet, because the file
   * would be missing.
   */
  readonly isReading = model(false);
  /**
   * Emits the edited text, or a selected file as a data URL. `profileAttr` itself isn't changed.
   */
  readonly edited = output<string | string[]>();

  protected readonly value = linkedSignal(() => this.profileAttr()?.value);
  protected readonly oldValue = computed(() => this.oldProfileAttr()?.value);
  protected readonly isChanged = computed(
    () => !!this.oldProfileAttr() && this.oldValue() !== this.value(),
  );
  /** Whether to show plain text instead of a field. A field would cut off a long text. */
  protected readonly isPlainText = computed(
    () => this.type() === 'text' && !this.profileAttr()?.editable && !this.isInForm(),
  );
  protected readonly isReadOnly = computed(() => this.profileAttr()?.editable === false);
  /** An empty list gets one empty field, so that the user can add a text. */
  protected readonly texts = computed(() => {
    const value = this.value();
    return Array.isArray(value) && value.length ? value : [''];
  });
  protected readonly inputType = computed(() => this.type() as IonInput['type']);

  constructor() {
    addIcons({ addOutline, checkmark, close, closeOutline });
  }

  protected edit(value: string | string[]) {
    this.value.set(value);
    this.edited.emit(value);
  }

  protected async choose(event: Event) {
    const chooser = event.target as HTMLInputElement;
    const file = chooser.files?.[0];
    this.isReading.set(!!file);
    if (!file) return;
    const url = await getBase64(file).catch(() => undefined);
    const isAccepted = !!url && (this.accept() !== 'image/*' || (await isPicture(url)));
    // The user may have selected another file while this one was being read.
    if (file !== chooser.files?.[0]) return;
    this.isReading.set(false);
    if (isAccepted) return this.edit(url);
    // Clears the file input, so that it no longer shows the name of the rejected file.
    chooser.value = '';
    await this.utility.displayErrorAlert(url ? NOT_A_PICTURE : FILE_UNREAD);
  }
}
