import { Component, inject, input, output } from '@angular/core';
import { map } from 'rxjs';
import { ApproverService } from '../../../core/api/approver/approver.service';
import type { SodConflict } from '../../../core/api/approver/request-details';
import { toLocalText } from '../../../core/formats/dates';
import { pageResource } from '../../../core/http/page-resource';
import { AppMessages } from '../../../core/constants/app-messages';
import { FailedSectionComponent } from './failed-section.component';
import { FactsComponent, hasValue, type Fact } from './facts.component';

/**
 * Section with segregation-of-duties (SoD) conflicts: access that a user must not have in addition
 * to the requested access. Hidden if there are no conflicts.
 */
@Component({
  selector: 'app-request-sod-conflicts',
  imports: [FactsComponent, FailedSectionComponent],
  template: `
    <app-failed-section heading="SoD Conflicts:" [failure]="conflicts.failure()" />
    @if (conflicts.value()?.length) {
      <section class="block">
        <h2 class="danger">SoD Conflicts:</h2>
        <div>
          @for (conflict of conflicts.value(); track $index) {
            <dl [appFacts]="conflict"></dl>
          }
        </div>
      </section>
    }
  `,
})
export class RequestSodConflictsComponent {
  private readonly approverService = inject(ApproverService);

  readonly request = input.required<{ id: number; routableItemId?: number }>();
  /** Whether to show the resource or container to which the conflicting access belongs. */
  readonly hasParents = input(true);
  readonly privListChange = output<SodConflict[]>();
  readonly roleListChange = output<SodConflict[]>();

  protected readonly conflicts = pageResource({
    params: () => this.request().routableItemId || this.request().id,
    load: (number) =>
      this.approverService.sodConflictData(number).pipe(
        map(({ Message, PrivList, RoleList }) => {
          if (typeof Message !== 'string') throw new Error('The answer says nothing of conflicts.');
          if (Message !== 'Success') return [];
          this.privListChange.emit(PrivList ?? []);
          this.roleListChange.emit(RoleList ?? []);
          return [
            ...this.factsOf(PrivList, 'Parent Resource:'),
            ...this.factsOf(RoleList, 'Parent Container:'),
          ];
        }),
      ),
    failureText: () => AppMessages.SOMETHING_WENT_WRONG,
    hidesErrorDialog: true,
  });

  private factsOf(conflicts: SodConflict[] | null, parent: string) {
    return (
      (conflicts ?? [])
        .map(({ Name, BsrPath, Description, SodConflictAdded }): Fact[] => [
          ['Access:', Name, 'bold'],
          [parent, this.hasParents() ? BsrPath : undefined],
          ['Description:', Description, 'markup'],
          ['Date:', toLocalText(SodConflictAdded)],
        ])
        // A conflict without details is still a conflict, so show "Unknown" instead of hiding it.
        .map((facts): Fact[] => (facts.some(hasValue) ? facts : [['Access:', 'Unknown', 'bold']]))
    );
  }
}
