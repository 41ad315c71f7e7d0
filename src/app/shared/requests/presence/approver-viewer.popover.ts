/*
 * Shows one row with picture and text for each viewer that the opener passes in, in the given
 * order.
 */
import { Component, input } from '@angular/core';
import { AvatarComponent } from '../../people/avatar.component';

/** Lists the users who have a request open. */
@Component({
  selector: 'app-approver-viewer-popover',
  imports: [AvatarComponent],
  template: `
    <ul>
      @for (viewer of viewers(); track $index) {
        <li class="person">
          <app-avatar [name]="viewer.userId" [picture]="viewer.imageUrl" />
          <span>{{ viewer.stringView }}</span>
        </li>
      }
    </ul>
  `,
  styles: `
    ul {
      display: grid;
      gap: var(--space-3);
      margin: 0;
      padding: var(--space-3) var(--space-4);
    }
    .person {
      align-items: center;
    }
  `,
})
export class ApproverViewerPopover {
  /**
   * Rows are tracked by position, so the same `userId` may occur twice, such as for users with
   * equal names in different domains.
   */
  readonly viewers =
    input.required<readonly { userId: string; stringView: string; imageUrl?: string }[]>();
}
