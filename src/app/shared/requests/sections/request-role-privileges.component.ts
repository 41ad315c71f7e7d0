import {
  booleanAttribute,
  Component,
  computed,
  effect,
  inject,
  input,
  linkedSignal,
  output,
} from '@angular/core';
import { map } from 'rxjs';
import { ApproverService } from '../../../core/api/approver/approver.service';
import type { RolePrivilege } from '../../../core/api/approver/request-details';
import { pageResource } from '../../../core/http/page-resource';
import { FailedSectionComponent } from './failed-section.component';
import { FactsComponent, hasValue, type Fact } from './facts.component';
import { FoldingBlockComponent } from './folding-block.component';
import { ServerIconComponent } from './server-icon.component';

/**
 * Section with the privileges of a role. If collapsed, the section shows only the first privilege.
 */
@Component({
  selector: 'app-request-role-privileges',
  imports: [FactsComponent, FailedSectionComponent, FoldingBlockComponent, ServerIconComponent],
  template: `
    <app-failed-section heading="Role Privileges:" [failure]="summary.failure()" />
    @if (isShown()) {
      <app-folding-block heading="Role Privileges:" [(isExpanded)]="roleDataExpanded">
        <ul class="route divided">
          @for (row of roleDataExpanded() ? roleData() : roleData().slice(0, 1); track $index) {
            <li>
              @if (isNumbered()) {
                <span class="order muted">{{ $index + 1 }}:</span>
              } @else {
                <app-server-icon class="order" [file]="row.privilegeImageFile" />
              }
              <dl [appFacts]="factsOf(row)"></dl>
            </li>
          }
        </ul>
      </app-folding-block>
    }
  `,
})
export class RequestRolePrivilegesComponent {
  private readonly approverService = inject(ApproverService);

  readonly request = input.required<{ id: number }>();
  /** Whether each privilege has a number instead of an icon. */
  readonly isNumbered = input(false, { transform: booleanAttribute });
  readonly startsExpanded = input(false, { transform: booleanAttribute });
  /**
   * Emits the privileges, so that the page can include them in an export. Undefined until they have
   * loaded.
   */
  readonly roleDataChange = output<RolePrivilege[] | undefined>();

  protected readonly summary = pageResource({
    params: () => this.request().id,
    load: (id) => this.approverService.getPrivilegeSummary(id).pipe(map((rows) => [...rows])),
    hidesErrorDialog: true,
  });
  readonly isLoading = this.summary.isLoading;
  protected readonly roleData = computed(() => this.summary.value() ?? []);
  /**
   * Whether the section is displayed. If a role has no privileges, the server returns a row without
   * a name, and the section is hidden.
   */
  protected readonly isShown = computed(
    () =>
      this.roleData().at(0)?.privilegeName &&
      this.roleData().some((row) => this.factsOf(row).some(hasValue)),
  );
  protected readonly roleDataExpanded = linkedSignal({
    source: this.roleData,
    computation: () => this.startsExpanded(),
  });

  constructor() {
    effect(() => this.roleDataChange.emit(this.summary.value()));
  }
  protected factsOf({ privilegeName, resourceName, typeText, owner }: RolePrivilege): Fact[] {
    return [
      ['Name:', privilegeName],
      ['Resource:', resourceName],
      ['Type:', typeText],
      ['Owner:', owner],
    ];
  }
}
