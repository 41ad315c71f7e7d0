import { Component, input, output } from '@angular/core';
import { PmHeaderComponent } from '../shared/headers/pm-header.component';
import type { HelpDeskPage } from './assisted-page';

/** What is being done, and for whom. */
@Component({
  selector: 'app-assisted-header',
  imports: [PmHeaderComponent],
  template: `<app-pm-header
    [menuEntry]="page().menuEntry"
    [userDomain]="page().target()?.domain"
    [userId]="page().target()?.userId"
    [options]="{ ignoreRisk: isBrief(), ignoreConnectors: isBrief() }"
    [showFilter]="showFilter()"
    (filterEvent)="filterEvent.emit()"
  />`,
})
export class AssistedHeaderComponent {
  readonly page = input.required<HelpDeskPage>();
  /** Without the person's risk and systems. */
  readonly isBrief = input(false);
  readonly showFilter = input(false);
  readonly filterEvent = output();
}
