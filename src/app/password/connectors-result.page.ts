import { Component, computed, inject, signal } from '@angular/core';
import { ActivatedRoute, Router } from '@angular/router';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonIcon } from '@ionic/angular/ion-icon';
import { addIcons } from 'ionicons';
import { checkmarkCircle, closeCircleOutline } from 'ionicons/icons';
import type { Connector, ConnectorResult } from '../core/api/pm/password-records';
import { UtilityService } from '../core/feedback/utility.service';
import { firstFew } from '../core/formats/first-few';
import { AuthService } from '../core/session/auth.service';
import { menuEntryOf } from '../core/session/menu-entry-of';
import { ReturnCode } from '../core/vocabulary/return-codes';
import { PmHeaderComponent } from '../shared/headers/pm-header.component';
import { PasswordStepsComponent } from '../shared/passwords/password-steps.component';
import { PageActionsComponent } from '../shared/forms/page-actions.component';
import { OwnAccountsService } from './own-accounts.service';
import { SystemPictureComponent } from '../shared/passwords/system-picture.component';

/** How a new password was taken by each system. That can't be stepped back from: the one way is on. */
@Component({
  selector: 'app-connectors-result',
  imports: [
    IonContent,
    IonFooter,
    IonHeader,
    IonIcon,
    PageActionsComponent,
    PmHeaderComponent,
    PasswordStepsComponent,
    SystemPictureComponent,
  ],
  templateUrl: './connectors-result.page.html',
  styleUrl: './systems-table.scss',
})
export class ConnectorsResultPage {
  private readonly auth = inject(AuthService);
  private readonly accounts = inject(OwnAccountsService);
  private readonly router = inject(Router);
  private readonly utility = inject(UtilityService);

  private readonly subModule = inject(ActivatedRoute).snapshot.paramMap.get('sub-module') ?? '';
  protected readonly menuEntry = computed(() => menuEntryOf(this.auth, 'pm', this.subModule));
  protected readonly userId = signal<string | undefined>(undefined);

  private readonly results = signal<ConnectorResult[] | undefined>(undefined);
  private readonly connectors = signal<Connector[]>([]);
  protected readonly rows = computed(() =>
    (this.results() ?? []).flatMap((result) => {
      const system = this.connectors().find((row) => row.connectorId === result.connectorId);
      return system ? { ...result, system, isDone: result.resultCode === ReturnCode.SUCCESS } : [];
    }),
  );
  /** The systems are still to be told. */
  protected readonly isFiled = computed(() => this.results()?.length === 0);
  private readonly isRefused = computed(
    () => !!this.results()?.length && this.results()!.every(isRefusal),
  );

  constructor() {
    addIcons({ checkmarkCircle, closeCircleOutline });
  }

  ionViewWillEnter() {
    this.userId.set(this.auth.getDecodedUserData()?.UserId);
    this.results.set(this.accounts.results());
    this.connectors.set(this.accounts.chosen());
  }

  protected onContinue() {
    void (this.isRefused() ? this.beginAgain() : this.signOut());
  }

  private async beginAgain() {
    const pressed = await this.utility.ask({
      type: 'error',
      header: 'Nothing has changed.',
      message: 'No system accepted the new password. Your old one is still the right one.',
    });
    if (pressed) await this.router.navigateByUrl(`/pm/${this.subModule}/connectors`);
  }

  /** Which password is right where. That of the person's own domain signs them in here. */
  private partText() {
    const refused = this.rows().filter(({ isDone }) => !isDone);
    const names = refused.map(({ system }) => system.connectorName);
    const domain = this.auth.getDecodedUserData()?.UserPrimaryDomain.toLowerCase();
    const isOldRight = names.some((name) => name.toLowerCase() === domain);
    return `Your old password is still the right one for ${firstFew(names)}. Now login with your ${isOldRight ? 'old' : 'new'} credentials.`;
  }

  private async signOut() {
    const isChange = this.subModule === 'change';
    const pressed = await this.utility.ask(
      this.results()?.some(isRefusal)
        ? { type: 'warning', header: 'Not everywhere.', message: this.partText() }
        : {
            type: 'success',
            header: isChange ? 'Did it.' : 'Easy.',
            message: `${isChange ? 'Great job!' : 'You got this.'} Now login with your new credentials.`,
          },
    );
    if (!pressed) return;
    // Without a session there is none to end, unless it is somebody else's, in another tab.
    if (this.auth.loggedIn()) void this.auth.doLogoutUser(false);
    await this.router.navigateByUrl('/login');
  }
}

function isRefusal({ resultCode }: ConnectorResult) {
  return resultCode !== ReturnCode.SUCCESS;
}
