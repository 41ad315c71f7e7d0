/*
 * Draws a category heading as a button and shows the parent's projected content below it while the
 * section is open. It keeps no open state of its own: a click only emits `toggled`, and nothing
 * expands until the parent passes a new `isOpen`.
 */
import { Component, input, output } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { addIcons } from 'ionicons';
import { chevronDownOutline } from 'ionicons/icons';
import type { ReportCategory } from '../../core/api/reports/report.service';

/** Collapsible section for the reports of a category. */
@Component({
  selector: 'app-report-category',
  imports: [IonIcon],
  template: `
    <h2 class="branch">
      <button [attr.aria-expanded]="isOpen()" (click)="toggled.emit()">
        @if (category().base64Icon; as icon) {
          <img [src]="icon" alt="" />
        } @else {
          <ion-icon src="assets/images/svg/main-menu/reports.svg" aria-hidden="true" />
        }
        <span class="name">{{ category().name }}</span>
        @if (lastReportDate()) {
          <span class="muted when">{{ lastReportDate() }}</span>
        }
        <ion-icon name="chevron-down-outline" aria-hidden="true" />
      </button>
    </h2>
    @if (isOpen()) {
      <ng-content />
    }
  `,
  styles: `
    :host {
      display: block;
    }
    .name {
      flex: 1;
      overflow-wrap: anywhere;
    }
  `,
  host: { class: 'category' },
})
export class ReportCategoryComponent {
  readonly category = input.required<ReportCategory>();
  readonly isOpen = input.required<boolean>();
  /**
   * An empty string leaves the date out of the heading.
   */
  readonly lastReportDate = input('');
  readonly toggled = output();

  constructor() {
    // The template refers to this icon by name, so it must be registered. The reports icon is
    // loaded through `src` and needs no entry here.
    addIcons({ chevronDownOutline });
  }
}
