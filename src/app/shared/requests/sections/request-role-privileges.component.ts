import { Component, computed, effect, inject, input, linkedSignal, output } from '@angular/core';
import { ApproverService } from '../../../core/api/approver/approver.service';
import type { RolePrivilege } from '../../../core/api/approver/request-details';
import { loaded } from '../../../core/http/loaded';
import { FoldingBlockComponent } from './folding-block.component';
import { ServerIconComponent } from './server-icon.component';

/** The privileges that a role grants. Folded, it shows the first. */
@Component({
  selector: 'app-request-role-privileges',
  imports: [FoldingBlockComponent, ServerIconComponent],
  template: `
    @if (roleData().at(0)?.privilegeName) {
      <app-folding-block heading="Role Privileges:" [(isExpanded)]="roleDataExpanded">
        <ul class="route divided">
          @for (row of roleDataExpanded() ? roleData() : roleData().slice(0, 1); track $index) {
            <li>
              <app-server-icon class="order" [file]="row.privilegeImageFile" />
              <dl class="facts">
                <dt>Name:</dt>
                <dd>{{ row.privilegeName }}</dd>
                <dt>Resource:</dt>
                <dd>{{ row.resourceName }}</dd>
                <dt>Type:</dt>
                <dd>{{ row.typeText }}</dd>
                <dt>Owner:</dt>
                <dd>{{ row.owner }}</dd>
              </dl>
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
  /** For the page's export. */
  readonly roleDataChange = output<RolePrivilege[]>();

  private readonly summary = loaded({
    params: () => this.request().id,
    load: (id) => this.approverService.getPrivilegeSummary(id),
    isQuiet: true,
  });
  protected readonly roleData = computed(() => {
    const rows = this.summary.value();
    return Array.isArray(rows) ? rows : [];
  });
  protected readonly roleDataExpanded = linkedSignal({
    source: this.roleData,
    computation: () => false,
  });

  constructor() {
    effect(() => this.roleDataChange.emit(this.roleData()));
  }
}
