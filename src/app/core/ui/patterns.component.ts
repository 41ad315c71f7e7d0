import { Component, ViewEncapsulation } from '@angular/core';

/** Never shown. A component is how styles become a file of their own that is fetched when needed. */
@Component({
  selector: 'app-patterns',
  template: '',
  styleUrls: ['../../../styles/records.scss', '../../../styles/boards.scss'],
  encapsulation: ViewEncapsulation.None,
})
export class PatternsComponent {}
