import { Component, computed, inject } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonItem } from '@ionic/angular/ion-item';
import { toDateString, toIsoString } from '../../core/formats/dates';
import { UtilityService } from '../../core/feedback/utility.service';
import { AuthService } from '../../core/session/auth.service';
import { ListPageComponent } from '../../shared/list/list-page.component';
import { ListRowDirective } from '../../shared/list/list-slots.directive';
import { selection } from '../../shared/list/selection';
import { unpagedList } from '../../shared/list/unpaged-list';
import { accountOf } from '../../shared/people/person-name';
import { LifecycleFlow } from '../lifecycle-flow';
import { lifecycleTarget } from '../lifecycle-target';
import { RemoveAccessService, type ActivePrivilege } from './remove-access.service';

@Component({
  selector: 'app-remove-access',
  imports: [IonButton, IonItem, ListPageComponent, ListRowDirective],
  template: `
    <app-list-page
      emptyText="This user has no privileges."
      [list]="list"
      [rowHeight]="104"
      [placeholderCount]="4"
    >
      <div titleBar class="title-bar">
        <hgroup>
          <h1>Privileges</h1>
          <p class="muted">{{ account() }}</p>
        </hgroup>
        <ion-button fill="solid" [disabled]="list.state() !== 'ready'" (click)="removeAccess()">
          Remove
        </ion-button>
      </div>
      <ion-item *listRow="let privilege of list">
        <label class="ticked-row">
          <input
            type="checkbox"
            class="choice-mark"
            [attr.aria-label]="privilege.objectName"
            [checked]="selectedPrivileges.has(privilege)"
            (change)="selectedPrivileges.toggle(privilege)"
          />
          @if (privilege.objectImageFile) {
            <img alt="" width="30" height="30" [src]="pictures + privilege.objectImageFile" />
          }
          <div>
            <h2>{{ privilege.objectName }}</h2>
            <p class="muted">Resource: {{ privilege.resourceName }}</p>
            <p class="muted">Submit date: {{ toDateString(privilege.submitDate) }}</p>
            <p class="muted">Type: {{ privilege.typeText }}</p>
          </div>
        </label>
      </ion-item>
    </app-list-page>
  `,
  styleUrl: '../ticked-row.scss',
})
export class RemoveAccessPage {
  private readonly service = inject(RemoveAccessService);
  private readonly utility = inject(UtilityService);
  protected readonly pictures = `${inject(AuthService).baseUrl}/Img/`;
  protected readonly toDateString = toDateString;

  private readonly flow = new LifecycleFlow();
  /**
   * The stored record, in which the date may be missing. In that case, the current time is sent.
   * `flow.target()` can't be used here, because it replaces a missing date with an empty text.
   */
  private readonly storedTarget = lifecycleTarget.injectRecord();
  protected readonly account = computed(() => accountOf(this.flow.person()));
  protected readonly list = unpagedList({
    query: this.flow.person,
    load: ({ domain, userId }) => this.service.getUserActivePrivileges(domain, userId),
    id: (privilege: ActivePrivilege) => privilege,
    text: ({ objectName, resourceName }) => [objectName, resourceName].join(' '),
  });
  protected readonly selectedPrivileges = selection(
    this.list.rows,
    // Identify privileges only by the IDs that are sent. Other fields may differ when the list
    // reloads, and the selection would be lost.
    ({ privilegeId, requestID }) => `${privilegeId}/${requestID}`,
    this.flow.draft.field('privileges', () => []),
  );

  protected async removeAccess() {
    const { domain, userId, justification, isAdmin } = this.flow.target();
    const updateTime = this.storedTarget()?.mainSchDateTime ?? toIsoString(new Date());
    const items = this.selectedPrivileges.selected().map(({ privilegeId, requestID }) => ({
      privilegeID: privilegeId,
      requestID,
      selfRevoke: true as const,
    }));
    if (!items.length) return this.utility.displayErrorAlert('Select a privilege.');
    const isAccepted = await this.flow.send(() =>
      this.service.removeAccess(domain, userId, items, justification, updateTime, isAdmin),
    );
    if (!isAccepted) return;
    await this.flow.finish('Success', { opensMenuImmediately: true });
  }
}
