import {
  booleanAttribute,
  Component,
  DestroyRef,
  ElementRef,
  inject,
  input,
  output,
  type OnInit,
} from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { addIcons } from 'ionicons';
import { addLayer, removeLayer } from '../../core/events/history-steps';
import { arrowBackOutline } from '../../core/ui/first-icons';

/**
 * Header of a dialog: a cancel button, a title and a main button. Pages can place more toolbars
 * inside it.
 */
@Component({
  selector: 'app-dialog-frame',
  imports: [IonButton, IonHeader, IonIcon, IonToolbar],
  template: `
    <ion-header>
      <ion-toolbar>
        <div class="title-bar">
          @if (isReadOnly()) {
            <ion-button fill="clear" aria-label="Back" (click)="cancelled.emit()">
              <ion-icon slot="icon-only" name="arrow-back-outline" aria-hidden="true" />
            </ion-button>
          } @else {
            <ion-button fill="clear" (click)="cancelled.emit()">{{ cancelLabel() }}</ion-button>
          }
          <hgroup>
            <h1>{{ heading() }}</h1>
          </hgroup>
          @if (action()) {
            <!-- A filter only changes what is displayed. -->
            <ion-button
              fill="solid"
              [attr.data-undoable]="heading() === 'Filter Search Results' ? '' : null"
              [disabled]="disabled()"
              (click)="confirmed.emit()"
              >{{ action() }}</ion-button
            >
          }
        </div>
      </ion-toolbar>
      <ng-content />
    </ion-header>
  `,
})
export class DialogFrameComponent implements OnInit {
  private readonly destroyed = inject(DestroyRef);
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  readonly heading = input.required<string>();
  /** Text of the main button. If empty, there is no main button. */
  readonly action = input('');
  /**
   * Text of the cancel button. Set another text if the dialog itself cancels something, such as a
   * request.
   */
  readonly cancelLabel = input('Cancel');
  readonly disabled = input(false);
  /**
   * Whether the dialog only shows information. It then has a back arrow instead of a cancel button.
   */
  readonly isReadOnly = input(false, { transform: booleanAttribute });
  /**
   * Whether this is the header of a panel that replaces the page's content, not of a dialog. The
   * browser's Back button then closes the panel.
   */
  readonly isPanel = input(false, { transform: booleanAttribute });
  readonly cancelled = output();
  readonly confirmed = output();

  constructor() {
    addIcons({ arrowBackOutline });
  }

  ngOnInit() {
    if (!this.isPanel()) return;
    addLayer(this.element, () => this.cancelled.emit());
    this.destroyed.onDestroy(() => removeLayer(this.element));
  }
}
