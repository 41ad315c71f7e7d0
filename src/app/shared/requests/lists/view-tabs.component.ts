import { booleanAttribute, Component, inject, input, model } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { preload } from '../../../core/events/preload';
import { DialogService } from '../../../core/feedback/dialog.service';
import type { ViewBy, ViewMode } from './views';

const load = () => import('./view-by.modal').then((m) => m.ViewByModal);

/**
 * Tabs to switch between the "List" and "Details" layouts of a list of requests, and to select what
 * comes first in "Details". The page can show further tabs next to them.
 */
@Component({
  selector: 'app-view-tabs',
  host: { class: 'part' },
  imports: [IonIcon],
  template: `
    @for (mode of modes; track mode.name) {
      <button [attr.aria-pressed]="viewMode() === mode.name" (click)="viewMode.set(mode.name)">
        <ion-icon [src]="mode.icon" aria-hidden="true" />{{ mode.name }}
      </button>
    }
    @if (viewMode() === 'Details') {
      <button [attr.aria-pressed]="selectedView() !== 'Action Required'" (click)="showViewModal()">
        <ion-icon src="assets/images/svg/approver-request/eye.svg" aria-hidden="true" />View
      </button>
    }
  `,
})
export class ViewTabsComponent {
  private readonly dialogs = inject(DialogService);

  /** Layout of the rows: "List" or "Details". */
  readonly viewMode = model.required<ViewMode>();
  /**
   * What comes first in each row of the "Details" layout, such as the requester. Selected with the
   * "View" button.
   */
  readonly selectedView = model.required<ViewBy>();
  /**
   * Whether the "View Results" dialog stays open if the user taps the option that is already
   * selected.
   */
  readonly staysOnCurrent = input(false, { transform: booleanAttribute });

  protected readonly modes: { name: ViewMode; icon: string }[] = [
    { name: 'List', icon: 'assets/images/svg/views-icons/list-view.svg' },
    { name: 'Details', icon: 'assets/images/svg/views-icons/details-view.svg' },
  ];

  constructor() {
    preload(load);
  }

  protected async showViewModal() {
    const inputs = {
      selectedView: this.selectedView(),
      staysOnCurrent: this.staysOnCurrent(),
    };
    const chosen = await this.dialogs.ask<ViewBy>('View Results', load, inputs, {
      cssClass: 'fit',
    });
    if (chosen) this.selectedView.set(chosen);
  }
}
