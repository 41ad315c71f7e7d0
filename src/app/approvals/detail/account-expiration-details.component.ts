/*
 * Joins the expirations that a request asks for with the target user's connectors, which are
 * loaded separately. The requested expirations determine the rows, so the table already shows its
 * dates while the connectors are loading or after they failed to load. Without requested
 * expirations nothing is rendered, not even the failure text.
 */
import { Component, computed, inject, input } from '@angular/core';
import type { RequestedExpiration } from '../../core/api/approver/request-record';
import { LcmService } from '../../core/api/users/lcm.service';
import { toMediumDate } from '../../core/formats/dates';
import { pageResource } from '../../core/http/page-resource';
import type { PersonId } from '../../core/people/user.service';
import { AuthService } from '../../core/session/auth.service';

/** Shows the requested expiration date of each of the user's accounts. */
@Component({
  selector: 'app-account-expiration-details',
  template: `
    @if (rows().length) {
      <section class="block">
        <div class="panel table" role="region" aria-label="User connectors" tabindex="0">
          <table>
            <thead>
              <tr>
                <th scope="col">System</th>
                <th scope="col">User</th>
                <th scope="col">Expiration</th>
              </tr>
            </thead>
            <tbody>
              @for (row of rows(); track $index) {
                <tr>
                  <td>
                    @if (row.icon) {
                      <img alt="" width="24" height="24" [src]="row.icon" />
                    }
                    {{ row.system }}
                  </td>
                  <td>{{ row.user }}</td>
                  <td>{{ row.expiration }}</td>
                </tr>
              }
            </tbody>
          </table>
        </div>
        @if (systems.failure()) {
          <p class="error" role="alert">{{ systems.failure() }}</p>
        }
      </section>
    }
  `,
  styleUrl: '../../shared/requests/changes/block-table.scss',
  styles: `
    img {
      margin-right: var(--space-2);
      vertical-align: middle;
    }
    .error {
      grid-column: 1 / -1;
    }
  `,
})
export class AccountExpirationDetailsComponent {
  private readonly auth = inject(AuthService);
  private readonly lcm = inject(LcmService);

  readonly connectorsIds = input<RequestedExpiration[]>();
  readonly targetUser = input<PersonId>();

  /**
   * The failure text appears below the table, so the error dialog is turned off.
   */
  protected readonly systems = pageResource({
    params: this.targetUser,
    load: (user) => this.lcm.getConnectors(user),
    hidesErrorDialog: true,
  });
  /**
   * Public, so that a parent can wait until the connectors have loaded.
   */
  readonly isLoading = this.systems.isLoading;
  /**
   * Keeps the order of the input. For example, if connectors 7 and 8 are requested and only 7 is
   * found, the second row has an expiration but blank system and user cells.
   */
  protected readonly rows = computed(() =>
    (this.connectorsIds() ?? []).map(({ connectorId, expires, expirationDate }) => {
      // An entry without a user ID is skipped even if its connector ID matches, so a later entry
      // with the same ID can still supply the row.
      const system = this.systems
        .value()
        ?.response?.systemConnectors?.find(
          (each) => each.connectorId === connectorId && each.systemUserUserId,
        );
      // Without an image path, `icon` stays falsy and the template omits the image, instead of
      // requesting the bare base URL. If `expires` is false, the row says "Never", whatever
      // `expirationDate` contains.
      return {
        icon: system?.iconImagePath && this.auth.baseUrl + system.iconImagePath,
        system: system?.connectorName,
        user: system?.systemUserUserId,
        expiration: expires ? toMediumDate(expirationDate) : 'Never',
      };
    }),
  );
}
