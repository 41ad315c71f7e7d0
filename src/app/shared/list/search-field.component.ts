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
 * Search field that emits the text when the user stops typing. Removes spaces at both ends, because
 * phone keyboards add a space after each word.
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
  /** Type of keyboard that phones display. */
  readonly keyboard = input<'email'>();
  /** Milliseconds after the last keystroke before the search starts. */
  readonly debounceTime = input(500);
  /** Emits the text on each keystroke. `searched` emits it when the search starts. */
  readonly typed = output<string>();
  readonly searched = output<string>();

  private readonly field = viewChild.required(IonSearchbar);
  protected readonly shown = signal('');
  readonly text = computed(() => this.shown().trim());
  /** True from the first keystroke until the search starts. */
  readonly isTyping = signal(false);
  private timer: ReturnType<typeof setTimeout> | undefined;

  constructor() {
    inject(DestroyRef).onDestroy(() => clearTimeout(this.timer));
    afterNextRender(() => void this.nameClearButton());
  }

  /**
   * Renames the clear button for screen readers, because Ionic's label "reset" could refer to the
   * whole page.
   */
  private async nameClearButton() {
    const { parentElement: bar } = await this.field().getInputElement();
    bar!.querySelector('.searchbar-clear-button')!.setAttribute('aria-label', 'Clear search');
  }

  protected type(text: string) {
    this.reset(text);
    this.isTyping.set(true);
    this.typed.emit(this.text());
    this.timer = setTimeout(() => this.searchNow(), this.debounceTime());
  }

  /**
   * Starts a pending search immediately. Call this before an action that needs its results, such as
   * an export.
   */
  searchNow() {
    if (!this.isTyping()) return;
    this.reset(this.shown());
    this.searched.emit(this.text());
  }

  /** Sets the text without searching for it, and cancels a pending search. */
  reset(text = '') {
    clearTimeout(this.timer);
    this.shown.set(text);
    this.isTyping.set(false);
  }

  /**
   * Focuses the field. For dialogs that are empty before the first search. Only has an effect on
   * devices with a physical keyboard, because an on-screen keyboard would cover the dialog.
   */
  focus() {
    if (hasKeyboard()) void this.field().setFocus();
  }
}
