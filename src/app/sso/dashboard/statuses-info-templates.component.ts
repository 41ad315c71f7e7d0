/*
 * Turns one application and the active metric into a row of short labelled figures.
 * `metricFigures` decides what to show, and the template only adds the markup and the color
 * classes.
 */
import { Component, computed, input } from '@angular/core';
import type { SsoApp } from '../sso-app';
import { metricFigures, type ViewOption } from './metric-figures';
import type { License, Unit } from './sso-filter';

/** Displays the figures of an application that match the current view and filter. */
@Component({
  selector: 'app-statuses-info-templates',
  template: `
    @for (figure of figures(); track $index) {
      <span class="figure" [class]="figure.color" [class.faint]="figure.isSecondary"
        ><b>{{ figure.label1 }}</b
        >{{ figure.label2 }}<small>{{ figure.note }}</small></span
      >
    }
  `,
  host: { class: 'figures' },
})
export class StatusesInfoTemplatesComponent {
  readonly application = input.required<SsoApp>();
  readonly viewOption = input.required<ViewOption>();
  readonly licenseType = input.required<License>();
  readonly unitType = input.required<Unit>();

  /**
   * Reads all four inputs, so a change to any of them recalculates the figures. The template
   * tracks the figures by index, so an element is reused for whatever figure takes its position.
   */
  protected readonly figures = computed(() =>
    metricFigures(this.application(), this.viewOption(), this.licenseType(), this.unitType()),
  );
}
