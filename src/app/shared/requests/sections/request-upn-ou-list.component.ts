import {
  Component,
  computed,
  inject,
  input,
  linkedSignal,
  signal,
  type WritableSignal,
} from '@angular/core';
import { ApproverService } from '../../../core/api/approver/approver.service';
import { DialogService } from '../../../core/feedback/dialog.service';
import { pageResource } from '../../../core/http/page-resource';
import type { Option } from '../../forms/pick-list.modal';

/**
 * Section to select the organizational unit (OU) for the account of a user who is being enrolled.
 * Hidden until the page calls `getUPNListandOUList`. The selection isn't sent, because no server
 * call accepts it.
 */
@Component({
  selector: 'app-request-upn-ou-list',
  template: `
    @if (isEnrollmentProvisioningRequest() && units().length) {
      <section class="block">
        <h2>Organizational Unit:</h2>
        <button class="picks" type="button" aria-haspopup="dialog" (click)="chooseUnit()">
          {{ unit() || 'Select OU' }}
        </button>
      </section>
    }
  `,
})
export class RequestUpnOuListComponent {
  private readonly approverService = inject(ApproverService);
  private readonly dialogs = inject(DialogService);

  readonly request = input<{ id: number }>();
  /**
   * Whether the request was opened in the "Admin" mode of the list, in which workflow
   * administrators work on the requests of other users.
   */
  readonly isAdminMode = input(false);
  readonly isEnrollmentProvisioningRequest = input(false);

  private readonly isWanted = signal(false);
  private readonly options = pageResource({
    params: () => (this.isWanted() ? this.request()?.id : undefined),
    load: (id) => this.approverService.getOrganizationUnitsbyRequestId(id, this.isAdminMode()),
    hidesErrorDialog: true,
  });
  protected readonly units = computed(() => this.options.value()?.canonicalOuList ?? []);
  protected readonly unit = linkedSignal(() => this.options.value()?.ouDisplay);
  /** Distinguished name (DN) of the selected organizational unit. */
  readonly unitDn = computed(
    () => this.options.value()?.dnOuList?.[this.units().indexOf(this.unit() ?? '')],
  );
  readonly upnSuffix = linkedSignal(() => this.options.value()?.upnDisplay);

  getUPNListandOUList() {
    this.isWanted.set(true);
  }

  protected chooseUnit() {
    return this.pick('Select OU', this.units(), this.unit);
  }

  /**
   * Lets the user select a suffix for the user principal name (UPN). The section has no button for
   * this, so the page must call this method.
   */
  chooseUpnSuffix() {
    return this.pick('Select UPN Suffix', this.options.value()?.upns ?? [], this.upnSuffix);
  }

  private async pick(heading: string, names: string[], taken: WritableSignal<string | undefined>) {
    const options = names.map((text) => ({ text, value: text }));
    const chosen = await this.dialogs.ask<Option<string>>(
      heading,
      () => import('../../forms/pick-list.modal').then((m) => m.PickListModal),
      { heading, options, value: taken(), action: 'Done' },
    );
    if (chosen) taken.set(chosen.value);
  }
}
