import { Component, inject } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { map } from 'rxjs';
import { HdService } from '../../core/api/users/hd.service';
import { pageResource } from '../../core/http/page-resource';
import { LoadFailedComponent } from '../../shared/list/load-failed.component';
import { AnotherUserComponent } from '../another-user.component';
import { AssistedHeaderComponent } from '../assisted-header.component';
import { helpDeskPage } from '../assisted-page';

/** Lists the user ID that a caller has on each system. */
@Component({
  selector: 'app-view-mapped-ids',
  imports: [
    AnotherUserComponent,
    AssistedHeaderComponent,
    IonContent,
    IonFooter,
    LoadFailedComponent,
  ],
  template: `
    <ion-content>
      <app-assisted-header [page]="page" />
      @if (mappedIds.value(); as rows) {
        <div class="panel table" role="region" aria-label="Mapped IDs" tabindex="0">
          <table>
            <thead>
              <tr>
                <th scope="col">System</th>
                <th scope="col">Mapped ID</th>
              </tr>
            </thead>
            <tbody>
              @for (row of rows; track row.system) {
                <tr>
                  <th scope="row">{{ row.system }}</th>
                  <td>{{ row.id }}</td>
                </tr>
              } @empty {
                <tr>
                  <td colspan="2">This user has no mapped IDs.</td>
                </tr>
              }
            </tbody>
          </table>
        </div>
      } @else if (mappedIds.failure()) {
        <app-load-failed class="below" [text]="mappedIds.failure()" (retry)="mappedIds.reload()" />
      }
    </ion-content>
    <ion-footer><app-another-user subModule="mapped-ids" /></ion-footer>
  `,
  styles: `
    .table {
      max-height: none;
    }
    tbody :is(th, td) {
      overflow-wrap: anywhere;
    }
  `,
})
export class ViewMappedIdsPage {
  private readonly hd = inject(HdService);
  protected readonly page = helpDeskPage('mapped-ids');
  protected readonly mappedIds = pageResource({
    params: this.page.visibleTarget,
    load: ({ domain, userId, userGuid }) =>
      this.hd.getAccountMappedIds(domain, userId, userGuid).pipe(
        map(({ mappedIds }) => mappedIds ?? {}),
        // Sort by character code, so that uppercase letters come before lowercase letters.
        map((ids) =>
          Object.keys(ids)
            .sort()
            .map((system) => ({ system, id: ids[system] })),
        ),
        this.page.delayFailure,
      ),
    hidesErrorDialog: true,
  });
}
