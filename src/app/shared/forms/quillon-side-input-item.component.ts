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
import { UtilityService } from '../../core/feedback/utility.service';

type Attribute = ProfileAttribute<string | string[] | null | undefined>;

/** One attribute of a person's profile, to be edited, or to be reviewed with its earlier value above it. */
@Component({
  selector: 'app-quillon-side-input-item',
  imports: [IonIcon, IonInput],
  templateUrl: './quillon-side-input-item.component.html',
  styleUrl: './quillon-side-input-item.component.scss',
})
export class QuillonSideInputItemComponent {
  private readonly utility = inject(UtilityService);

  readonly profileAttr = input<Attribute>();
  readonly oldProfileAttr = input<Attribute>();
  readonly attrLabel = input('');
  /** "text-array" for a list of texts, "file", or the type of an input field. */
  readonly type = input('text');
  /** The types of file that can be chosen. */
  readonly accept = input('');
  /** Among fields, what can't be edited is a dimmed field too. */
  readonly isInForm = input(false, { transform: booleanAttribute });
  /** Of a file: whether it was chosen here, and can be taken back. */
  readonly isNew = input(false);
  /** While a chosen file is on its way: what is sent meanwhile would lack it. */
  readonly isReading = model(false);
  /** What was typed, or a chosen file as a data URL. The attributes stay as they came. */
  readonly edited = output<string | string[]>();

  protected readonly value = linkedSignal(() => this.profileAttr()?.value);
  protected readonly oldValue = computed(() => this.oldProfileAttr()?.value);
  protected readonly isChanged = computed(
    () => !!this.oldProfileAttr() && this.oldValue() !== this.value(),
  );
  /** What is only to be read stands as text: a field would cut it off. */
  protected readonly isFact = computed(
    () => this.type() === 'text' && !this.profileAttr()?.editable && !this.isInForm(),
  );
  protected readonly isFixed = computed(() => this.profileAttr()?.editable === false);
  /** An empty list has a row too, or nothing could be added. */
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
    const isFitting = !!url && (this.accept() !== 'image/*' || (await isPicture(url)));
    // Another file may have been chosen meanwhile.
    if (file !== chooser.files?.[0]) return;
    this.isReading.set(false);
    if (isFitting) return this.edit(url);
    // The field must not go on naming a refused file.
    chooser.value = '';
    const reason = url ? 'is not a picture that can be shown' : 'could not be read';
    await this.utility.displayErrorAlert(`This file ${reason}.`);
  }
}
