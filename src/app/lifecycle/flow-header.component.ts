import { Component, input } from '@angular/core';
import { UserSummaryAuthType } from '../core/constants/user-summary-auth-type';
import { LcHeaderComponent } from '../shared/headers/lc-header.component';
import { UserSummaryComponent } from '../shared/people/card/user-summary.component';
import type { LifecycleFlow } from './lifecycle-flow';

/** Header for the pages of an action. Shows the name of the action and the user it applies to. */
@Component({
  selector: 'app-flow-header',
  imports: [LcHeaderComponent, UserSummaryComponent],
  template: `
    <app-lc-header [menuEntry]="flow().menuEntry" />
    @if (flow().person(); as person) {
      <app-user-summary class="card compact" [actionUser]="person" [authType]="authType" />
    }
  `,
})
export class FlowHeaderComponent {
  readonly flow = input.required<LifecycleFlow>();

  protected readonly authType = UserSummaryAuthType.LCM;
}
