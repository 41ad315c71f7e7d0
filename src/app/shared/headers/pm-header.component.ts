import { Component, computed, inject, input, output } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { addIcons } from 'ionicons';
import { optionsOutline } from 'ionicons/icons';
import { AuthService } from '../../core/session/auth.service';
import type { MenuEntry } from '../../core/constants/menu-items';
import { UserSummaryAuthType } from '../../core/constants/user-summary-auth-type';
import {
  UserSummaryComponent,
  type UserSummaryOptions,
} from '../people/card/user-summary.component';
import { LcHeaderComponent } from './lc-header.component';

/**
 * Header of the password and help-desk pages. Shows the name of the current action, and a card of
 * the user that the action changes.
 */
@Component({
  selector: 'app-pm-header',
  imports: [IonIcon, LcHeaderComponent, UserSummaryComponent],
  template: `
    <app-lc-header [menuEntry]="menuEntry()">
      @if (showFilter()) {
        <div class="tabs">
          <button type="button" (click)="filterEvent.emit()">
            <ion-icon name="options-outline" aria-hidden="true" />Filter
          </button>
        </div>
      }
    </app-lc-header>
    @if (menuEntry() && person(); as person) {
      <app-user-summary
        class="card compact"
        [actionUser]="person"
        [authType]="helpDesk"
        [options]="options()"
      />
    }
  `,
})
export class PmHeaderComponent {
  private readonly isSignedIn = inject(AuthService).loggedIn();

  readonly menuEntry = input.required<MenuEntry | undefined>();
  readonly userDomain = input<string>();
  readonly userId = input<string>();
  readonly showFilter = input(false);
  /**
   * Options of the user's card. By default, the card shows the user's systems, but not their risk
   * score.
   */
  readonly options = input<UserSummaryOptions>({ ignoreRisk: true });
  readonly filterEvent = output();

  protected readonly helpDesk = UserSummaryAuthType.HD;
  protected readonly person = computed(() => {
    const [domain, userId] = [this.userDomain(), this.userId()];
    return this.isSignedIn && domain && userId ? { domain, userId } : undefined;
  });

  constructor() {
    addIcons({ optionsOutline });
  }
}
