import { Component, ViewEncapsulation } from '@angular/core';

/**
 * Empty component that is never visible. It puts these styles into a separate file, which is
 * fetched when needed.
 */
@Component({
  selector: 'app-patterns',
  template: '',
  styleUrls: ['../../../styles/records.scss', '../../../styles/boards.scss'],
  encapsulation: ViewEncapsulation.None,
})
export class PatternsComponent {}
