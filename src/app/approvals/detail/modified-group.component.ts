/*
 * Loads the modification data for a request and shows one content for it: a single fact, the list
 * of members or owners, or the error message. A fact comes first, then a list, so the error
 * appears only if the request has neither. The section stays hidden while the data loads, and also
 * afterwards if none of the three applies.
 */
import { Component, computed, inject, input } from '@angular/core';
import { ApproverService } from '../../core/api/approver/approver.service';
import type { ApproverRequest } from '../../core/api/approver/request-record';
import { toDateString } from '../../core/formats/dates';
import { pageResource } from '../../core/http/page-resource';
import { RequestType } from '../../core/constants/request-types';
import { FactsComponent, type Fact } from '../../shared/requests/sections/facts.component';
import {
  ApproverMembersListComponent,
  listsByRequestType,
} from './approver-members-list.component';

/** Shows what a request would change in an existing group. */
@Component({
  selector: 'app-modified-group',
  imports: [ApproverMembersListComponent, FactsComponent],
  template: `
    @if (!groupData.isLoading() && (change() || hasList() || groupData.failure())) {
      <section class="block">
        <h2>Modified Group Data:</h2>
        <div>
          @if (change(); as change) {
            <dl [appFacts]="[change]"></dl>
          } @else if (hasList()) {
            <app-approver-members-list
              [request]="request()"
              [isAdmin]="isAdminMode()"
              [listType]="request().type"
            />
          } @else {
            <p class="error" role="alert">{{ groupData.failure() }}</p>
          }
        </div>
      </section>
    }
  `,
})
export class ModifiedGroupComponent {
  private readonly approverService = inject(ApproverService);

  readonly request = input.required<ApproverRequest>();
  /**
   * Whether the request was opened in the "Admin" mode of the list, in which workflow
   * administrators work on the requests of other users.
   */
  readonly isAdminMode = input.required<boolean>();

  protected readonly groupData = pageResource({
    params: () => this.request().id,
    load: (id) => this.approverService.getModifyGroupRequestData(id),
    hidesErrorDialog: true,
  });
  /**
   * The list types are the keys of `listsByRequestType`, so an entry added there also makes the
   * list appear here.
   */
  protected readonly hasList = computed(() => this.request().type in listsByRequestType);
  /**
   * While there is no data, the fallback `{}` leaves both fields undefined, so there is no fact
   * either.
   */
  protected readonly change = computed((): Fact | undefined => {
    const { type } = this.request();
    const { name, expirationDate } = this.groupData.value() ?? {};
    // A blank name doesn't count: a rename to "  " fails this check, then the next one because of
    // its type, and so yields no fact.
    if (type === RequestType.RENAME_GROUP && name?.trim()) return ['Rename to:', name];
    if (type !== RequestType.CHANGE_GROUP_EXPIRATION || !expirationDate) return undefined;
    return ['New expiration:', toDateString(expirationDate)];
  });
}
