import { Component, inject, input, signal } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonModalToken } from '@ionic/angular/ion-modal-token';
import { addIcons } from 'ionicons';
import { chevronDownOutline } from 'ionicons/icons';
import type { AccountRecord } from '../../core/api/users/user-record';
import { ModulesHeaderComponent } from '../../shared/headers/modules-header.component';
import { SystemPictureComponent } from '../../shared/passwords/system-picture.component';
import type { Target } from '../../shared/help-desk/target.service';
import { AccountOwnerComponent } from './account-owner.component';

const facts: [label: string, field: keyof AccountRecord][] = [
  ['Domain:', 'connectorName'],
  ['Display Name:', 'systemUserDisplayName'],
  ['Full Name:', 'systemUserFullName'],
  ['Account Expires:', 'systemUserAccountExpires'],
  ['Account Disabled:', 'systemUserAccountDisabled'],
  ['Account Locked:', 'systemUserAccountLocked'],
  ['Password Expires:', 'systemUserPasswordExpires'],
  ['Password Age:', 'systemUserPasswordAge'],
  ['Last Logon:', 'systemUserLastLogon'],
];

/** Shows the details of a user's account on each system, exactly as the server returns them. */
@Component({
  selector: 'app-user-systems',
  imports: [
    AccountOwnerComponent,
    IonContent,
    IonIcon,
    ModulesHeaderComponent,
    SystemPictureComponent,
  ],
  template: `
    <app-modules-header headerImg="general" [isModal]="true" (backEvent)="dialog.dismiss()" />
    <ion-content>
      <div class="page-head"><h1>Systems</h1></div>
      <app-account-owner [user]="targetUser()" [picture]="targetUserImage()" />
      <div class="record stacked">
        @for (system of userConnectors(); track system.connectorId) {
          @let isOpen = openSystemIds().includes(system.connectorId);
          <section class="block">
            <h2>
              <button [attr.aria-expanded]="isOpen" (click)="toggle(system)">
                <app-system-picture [system]="system" />
                {{ titleOf(system) }}
                <ion-icon name="chevron-down-outline" aria-hidden="true" />
              </button>
            </h2>
            @if (isOpen) {
              <dl class="facts">
                @for (fact of facts; track $index) {
                  <dt>{{ fact[0] }}</dt>
                  <dd>{{ system[fact[1]] }}</dd>
                }
              </dl>
            }
          </section>
        }
      </div>
    </ion-content>
  `,
  styles: `
    app-system-picture {
      flex: none;
    }
    [aria-expanded='true'] ion-icon {
      rotate: 180deg;
    }
  `,
})
export class UserSystemsModal {
  protected readonly dialog = inject(IonModalToken);

  readonly userConnectors = input.required<AccountRecord[]>();
  readonly targetUser = input.required<Target>();
  readonly targetUserImage = input<string>();

  protected readonly facts = facts;
  protected readonly openSystemIds = signal([1]);

  constructor() {
    addIcons({ chevronDownOutline });
  }

  protected titleOf({ connectorName, systemUserUserId }: AccountRecord) {
    return [connectorName, systemUserUserId].filter(Boolean).join('/');
  }

  protected toggle({ connectorId }: AccountRecord) {
    this.openSystemIds.update((ids) =>
      ids.includes(connectorId) ? ids.filter((id) => id !== connectorId) : [...ids, connectorId],
    );
  }
}
