/*
 * Displays the rows of a batch file with their new expirations and, where a row has a result code,
 * the result. The parent owns the list: "Delete" only emits the row, and the parent passes a new
 * array without it. `isDone` removes the delete action, while the result text depends on the row
 * alone.
 */
import { Component, input, output } from '@angular/core';
import { IonList } from '@ionic/angular/ion-list';
import { addIcons } from 'ionicons';
import { closeOutline } from 'ionicons/icons';
import type { ExpirationRow } from '../../core/api/users/lcm.service';
import { ReturnCode } from '../../core/constants/return-codes';
import { UserSummaryAuthType } from '../../core/constants/user-summary-auth-type';
import { LongListComponent } from '../../shared/list/long-list.component';
import { RowActionsComponent, type RowAction } from '../../shared/list/row-actions.component';
import { UserSummaryComponent } from '../../shared/people/card/user-summary.component';
import { accountOf } from '../../shared/people/person-name';
import { expirationText } from './batch-report';

/**
 * Texts for the codes that have a specific message. `Partial` makes a lookup possibly undefined,
 * which `resultOf` handles with a general failure text.
 */
const results: Partial<Record<number, string>> = {
  [ReturnCode.SUCCESS]: 'Expiration successfully changed',
  [ReturnCode.BAD_USERID]: 'User inexistent or unavailable',
};

/**
 * Lists the rows of a file with expirations. After the rows were sent, also shows the result of
 * each row.
 */
@Component({
  selector: 'app-cae-create-review',
  imports: [IonList, LongListComponent, RowActionsComponent, UserSummaryComponent],
  template: `
    @if (users().length) {
      <!-- The list is focusable so that users can scroll it with the keyboard. -->
      <ion-list lines="full" tabindex="0" aria-label="Users">
        <app-long-list
          [rows]="users()"
          [rowId]="rowIdentity"
          [rowText]="accountOf"
          [rowHeight]="200"
        >
          <ng-template let-row>
            <app-row-actions [name]="accountOf(row)" [actions]="actionsOf(row)">
              <div class="row">
                <app-user-summary
                  [actionUser]="row"
                  [authType]="authType"
                  [showExtended]="true"
                  [options]="{ ignoreRisk: true, ignoreConnectors: true }"
                  [propagateUserPage]="false"
                />
                <!--
                  These lines are outside of the user card, because the card hides its content if
                  the user doesn't exist.
                -->
                <div class="lines">
                  <p>New expiration: {{ expirationText(row) }}</p>
                  @if (resultOf(row); as result) {
                    <p [class]="row.resultCode === 0 ? 'success' : 'danger'">{{ result }}</p>
                  }
                </div>
              </div>
            </app-row-actions>
          </ng-template>
        </app-long-list>
      </ion-list>
    } @else {
      <div class="state" role="status"><p>Sorry, there were no users found.</p></div>
    }
  `,
  styles: `
    .row {
      flex: 1;
      min-width: 0;
    }
    .lines {
      margin: var(--space-1) 0 0 calc(40px + var(--space-3));
      font-weight: 600;
      overflow-wrap: anywhere;
    }
  `,
})
export class CaeCreateReviewComponent {
  readonly users = input.required<ExpirationRow[]>();
  readonly isDone = input(false);
  /**
   * Emits the same object that came in through `users`. The parent looks for it by identity, so it
   * wouldn't find a copy.
   */
  readonly dropped = output<ExpirationRow>();

  protected readonly authType = UserSummaryAuthType.HD;
  /**
   * A template can access only members of its class, so the imported functions are assigned to
   * fields.
   */
  protected readonly accountOf = accountOf;
  protected readonly expirationText = expirationText;
  /**
   * The object itself identifies the row, because a file can contain the same user twice and the
   * account name would then not be unique.
   */
  protected readonly rowIdentity = (row: ExpirationRow) => row;

  constructor() {
    addIcons({ closeOutline });
  }

  protected resultOf({ resultCode }: ExpirationRow) {
    // Rows that haven't been sent have no code, and the empty text hides the result line. The
    // check is for the type, because the code for success is 0 and a check for truthiness would
    // hide it too.
    if (typeof resultCode !== 'number') return '';
    return results[resultCode] ?? 'Failed to make operation to user';
  }

  protected actionsOf(row: ExpirationRow): RowAction[] {
    const run = () => this.dropped.emit(row);
    // Once the rows have been sent, deleting one would no longer prevent its change, so there is
    // no action.
    return this.isDone()
      ? []
      : [{ text: 'Delete', icon: 'close-outline', color: 'danger', side: 'end', run }];
  }
}
