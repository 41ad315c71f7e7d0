import { Component, computed, inject, input, linkedSignal, signal } from '@angular/core';
import { ApproverService } from '../../../core/api/approver/approver.service';
import { loaded } from '../../../core/http/loaded';
import { PickListComponent } from '../../forms/pick-list.component';

/**
 * Where the account of somebody who is enrolled would lie. It shows nothing until its page calls
 * `getUPNListandOUList`, and no server takes the choice.
 */
@Component({
  selector: 'app-request-upn-ou-list',
  imports: [PickListComponent],
  template: `
    @if (isEnrollmentProvisioningRequest() && units().length) {
      <section class="block">
        <h2>Organizational Unit:</h2>
        <app-pick-list placeholder="Select OU" [options]="units()" [(value)]="unit" />
      </section>
    }
  `,
})
export class RequestUpnOuListComponent {
  private readonly approverService = inject(ApproverService);

  readonly request = input<{ id: number }>();
  readonly isAdminMode = input(false);
  readonly isEnrollmentProvisioningRequest = input(false);

  private readonly isWanted = signal(false);
  private readonly options = loaded({
    params: () => (this.isWanted() ? this.request()?.id : undefined),
    load: (id) => this.approverService.getOrganizationUnitsbyRequestId(id, this.isAdminMode()),
    isQuiet: true,
  });
  protected readonly units = computed(() =>
    (this.options.value()?.canonicalOuList ?? []).map((text) => ({ text, value: text })),
  );
  protected readonly unit = linkedSignal(() => this.options.value()?.ouDisplay);

  getUPNListandOUList() {
    this.isWanted.set(true);
  }
}
