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

/** The head of a dialog: "Cancel", its title, its main button. Further toolbars stand inside it. */
@Component({
  selector: 'app-dialog-frame',
  imports: [IonButton, IonHeader, IonIcon, IonToolbar],
  template: `
    <ion-header>
      <ion-toolbar>
        <div class="title-bar">
          @if (onlyShows()) {
            <ion-button fill="clear" aria-label="Back" (click)="cancelled.emit()">
              <ion-icon slot="icon-only" name="arrow-back-outline" aria-hidden="true" />
            </ion-button>
          } @else {
            <ion-button fill="clear" (click)="cancelled.emit()">{{ back() }}</ion-button>
          }
          <hgroup>
            <h1>{{ heading() }}</h1>
          </hgroup>
          @if (action()) {
            <ion-button fill="solid" [disabled]="disabled()" (click)="confirmed.emit()">{{
              action()
            }}</ion-button>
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
  /** The main button's text. Without one there is no such button. */
  readonly action = input('');
  /** The text of the other one, where "Cancel" could be taken for what is decided. */
  readonly back = input('Cancel');
  readonly disabled = input(false);
  /** There is nothing to cancel: an arrow leads back. */
  readonly onlyShows = input(false, { transform: booleanAttribute });
  /** It heads no dialog, but a panel in the page's place. */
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
