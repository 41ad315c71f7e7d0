import {
  afterNextRender,
  Component,
  computed,
  DestroyRef,
  inject,
  input,
  output,
  signal,
  viewChild,
} from '@angular/core';
import { IonSearchbar } from '@ionic/angular/ion-searchbar';
import { hasKeyboard, hideKeyboard } from '../../core/device/has-keyboard';

/**
 * Says what to search for once the person pauses typing. Only the last text counts, without the blanks at its ends:
 * phones add one behind each word.
 */
@Component({
  selector: 'app-search-field',
  imports: [IonSearchbar],
  template: `<ion-searchbar
    [placeholder]="placeholder()"
    [value]="shown()"
    [inputmode]="keyboard()"
    (ionInput)="type($event.detail.value ?? '')"
    (keyup.enter)="hideKeyboard()"
  />`,
  styles: `
    :host {
      flex: 1;
      min-width: 0;
    }
  `,
})
export class SearchFieldComponent {
  protected readonly hideKeyboard = hideKeyboard;
  readonly placeholder = input.required<string>();
  /** Which one a phone shows. */
  readonly keyboard = input<'email'>();
  /** Milliseconds without a keystroke. */
  readonly pause = input(500);
  /** At each keystroke. */
  readonly typed = output<string>();
  readonly searched = output<string>();

  private readonly field = viewChild.required(IonSearchbar);
  protected readonly shown = signal('');
  readonly text = computed(() => this.shown().trim());
  /** From the first keystroke until the search begins. */
  readonly isTyping = signal(false);
  private timer: ReturnType<typeof setTimeout> | undefined;

  constructor() {
    inject(DestroyRef).onDestroy(() => clearTimeout(this.timer));
    afterNextRender(() => void this.nameClearButton());
  }

  /** By ear, Ionic's own word, "reset", may be about the whole page. */
  private async nameClearButton() {
    const { parentElement: bar } = await this.field().getInputElement();
    bar!.querySelector('.searchbar-clear-button')!.setAttribute('aria-label', 'Clear search');
  }

  protected type(text: string) {
    this.reset(text);
    this.isTyping.set(true);
    this.typed.emit(this.text());
    this.timer = setTimeout(() => this.searchNow(), this.pause());
  }

  /** Doesn't wait for the end of the pause. For a page that goes on with what is found. */
  searchNow() {
    if (!this.isTyping()) return;
    this.reset(this.shown());
    this.searched.emit(this.text());
  }

  /** Shows a text without searching for it, and forgets a search that was about to begin. */
  reset(text = '') {
    clearTimeout(this.timer);
    this.shown.set(text);
    this.isTyping.set(false);
  }

  /** For a dialog that has nothing to show before a search. Not where a keyboard would come up over it. */
  focus() {
    if (hasKeyboard()) void this.field().setFocus();
  }
}
