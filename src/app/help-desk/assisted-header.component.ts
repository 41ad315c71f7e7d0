import { Component, input, output } from '@angular/core';
import { PmHeaderComponent } from '../shared/headers/pm-header.component';
import type { HelpDeskPage } from './assisted-page';

/** Shows the title of the menu entry and the caller that the agent helps. */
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
  /** Whether to hide the user's risk score and systems. */
  readonly isBrief = input(false);
  readonly showFilter = input(false);
  readonly filterEvent = output();
}
