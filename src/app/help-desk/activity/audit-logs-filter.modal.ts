import { Component, inject, model, viewChild } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonModalToken } from '@ionic/angular/ion-modal-token';
import { DatePairComponent } from '../../shared/dates/date-pair.component';
import { localDay } from '../../shared/dates/local-day';
import { DialogFrameComponent } from '../../shared/forms/dialog-frame.component';
import type { AuditLogRange } from './audit-log';

/** Lets the help-desk agent select a period. Closes without a result if the agent cancels. */
@Component({
  selector: 'app-audit-logs-filter-modal',
  imports: [DatePairComponent, DialogFrameComponent, IonContent],
  template: `
    <app-dialog-frame
      heading="Filter Search Results"
      action="Done"
      (cancelled)="dialog.dismiss()"
      (confirmed)="done()"
    />
    <ion-content>
      <app-date-pair
        fromLabel="Start date:"
        toLabel="End date:"
        [isOptional]="false"
        [(from)]="startDate"
        [(to)]="endDate"
    /></ion-content>
  `,
  styles: `
    app-date-pair {
      display: block;
      padding-block: var(--space-3);
    }
  `,
})
export class AuditLogsFilterModal {
  protected readonly dialog = inject(IonModalToken);
  private readonly days = viewChild.required(DatePairComponent);
  readonly startDate = model.required<string>();
  readonly endDate = model.required<string>();

  protected done() {
    // Don't accept an invalid period. The server would return an empty log, as if the user had done
    // nothing.
    if (!this.days().check()) return;
    const [startDate, endDate] = [this.startDate(), this.endDate()].map(localDay);
    void this.dialog.dismiss({ startDate, endDate } satisfies AuditLogRange);
  }
}
