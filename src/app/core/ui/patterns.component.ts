import { Component, ViewEncapsulation } from '@angular/core';

/**
 * Empty component that is never visible. Because of it, the build puts these styles into a separate
 * file, which is only loaded when needed.
 */
@Component({
  selector: 'app-patterns',
  template: '',
  styleUrls: ['../../../styles/records.scss', '../../../styles/boards.scss'],
  encapsulation: ViewEncapsulation.None,
})
export class PatternsComponent {}
