import { Component, computed, input, linkedSignal } from '@angular/core';
import type { Grantor } from '../../../core/api/approver/request-details';
import { toLocalText } from '../../../core/formats/dates';
import { FactsComponent, type Fact } from './facts.component';
import { FoldingBlockComponent } from './folding-block.component';
import { RoutePersonComponent } from './route-person.component';
import { ServerIconComponent } from './server-icon.component';

/**
 * Section with the grantors of a privilege and the status of their work. If collapsed, the section
 * shows only the first grantor.
 */
@Component({
  selector: 'app-grantor-list',
  imports: [FactsComponent, FoldingBlockComponent, RoutePersonComponent, ServerIconComponent],
  template: `
    @if (grantors().length) {
      <app-folding-block
        heading="Grantor List:"
        [isFoldable]="grantors().length > 1"
        [(isExpanded)]="isGrantorListExpanded"
      >
        <ol class="route">
          @for (each of shown(); track $index) {
            <li>
              <app-route-person [order]="each.order" [person]="each.person" />
              <div class="verdict">
                <app-server-icon folder="/" [file]="each.icon" />
                <dl [appFacts]="each.facts"></dl>
              </div>
            </li>
          }
        </ol>
      </app-folding-block>
    }
  `,
})
export class GrantorListComponent {
  readonly grantors = input.required<readonly Grantor[]>();

  protected readonly isGrantorListExpanded = linkedSignal({
    source: this.grantors,
    computation: () => false,
  });
  protected readonly shown = computed(() =>
    this.grantors()
      .slice(0, this.isGrantorListExpanded() ? undefined : 1)
      .map((each) => ({
        order: each.routeOrder,
        icon: each.statusImageFileName,
        person: {
          domain: each.grantorDomain,
          userId: each.grantorUserId,
          displayName: each.grantorDisplayName || each.grantor,
          email: each.grantorEmail,
          title: each.grantorTitle,
        },
        facts: [
          ['Status:', each.status],
          ['Date Received:', toLocalText(each.startDate)],
          ['Date Actioned:', toLocalText(each.grantorDate)],
          ['Comments:', each.comment],
        ] satisfies Fact[],
      })),
  );
}
