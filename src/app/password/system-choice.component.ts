/*
 * Displays the user's systems with the latest known response of each, and lets the user select
 * among them. The parent passes in the systems, the selection and the results; the component has
 * no outputs, so the parent learns of the choice through the Selection object that it shares.
 */
import { Component, input, signal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonSkeletonText } from '@ionic/angular/ion-skeleton-text';
import { addIcons } from 'ionicons';
import { checkmarkOutline, closeOutline } from 'ionicons/icons';
import type { SystemAccount, SystemResult } from '../core/api/pm/password-records';
import type { Selection } from '../shared/list/selection';
import { SystemPictureComponent } from '../shared/passwords/system-picture.component';

/** Lets users select from their systems. Shows placeholders while the list is empty. */
@Component({
  selector: 'app-system-choice',
  imports: [IonButton, IonIcon, IonSkeletonText, SystemPictureComponent],
  templateUrl: './system-choice.component.html',
  styleUrls: ['./systems-table.scss', './system-choice.component.scss'],
})
export class SystemChoiceComponent {
  readonly connectors = input.required<readonly SystemAccount[]>();
  readonly choice = input.required<Selection<SystemAccount>>();
  /** Responses of the systems to earlier password changes or unlock attempts, newest first. */
  readonly results = input.required<readonly SystemResult[]>();

  protected readonly isSystemStatus = signal(false);

  constructor() {
    // Registers the icons, so that the template can refer to them by name.
    addIcons({ checkmarkOutline, closeOutline });
  }

  /**
   * Since the results are sorted from newest to oldest, the first match is the latest one. If
   * system 4 first failed and later succeeded, the success is returned. A system without any
   * response yields undefined.
   */
  protected resultOf({ connectorId }: SystemAccount) {
    return this.results().find((result) => result.connectorId === connectorId);
  }
}
