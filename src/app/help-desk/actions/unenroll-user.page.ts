import { Component, computed, inject } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { HdService } from '../../core/api/users/hd.service';
import { ReturnCode } from '../../core/constants/return-codes';
import { PageActionsComponent } from '../../shared/forms/page-actions.component';
import { accountOf } from '../../shared/people/person-name';
import { AssistedHeaderComponent } from '../assisted-header.component';
import { helpDeskPage, refusalMessage } from '../assisted-page';

/** Removes all of a user's authentication methods so that they can enroll again. */
@Component({
  selector: 'app-unenroll-user',
  imports: [AssistedHeaderComponent, IonButton, IonContent, IonFooter, PageActionsComponent],
  template: `
    <ion-content>
      <app-assisted-header [page]="page" />
      <div class="card"><h2>Are you sure you want to unenroll this user?</h2></div>
    </ion-content>
    <ion-footer>
      <app-page-actions [message]="page.error()">
        <ion-button fill="outline" (click)="page.backToMainMenu()">Cancel</ion-button>
        <ion-button class="named" [disabled]="page.isBusy()" (click)="unenroll()"
          >Unenroll {{ account() }}</ion-button
        >
      </app-page-actions>
    </ion-footer>
  `,
  styles: `
    /* The button contains the user ID, which can be wider than the screen of a phone. */
    .named {
      --padding-top: var(--space-2);
      --padding-bottom: var(--space-2);
      flex-basis: auto;
      max-width: 100%;
      overflow-wrap: anywhere;
      white-space: normal;
    }
  `,
})
export class UnenrollUserPage {
  private readonly hd = inject(HdService);
  protected readonly page = helpDeskPage('unenroll');
  protected readonly account = computed(() => accountOf(this.page.target()));

  protected async unenroll() {
    const reply = await this.page.send(
      ({ domain, userId, userGuid }) => this.hd.unenrollUser(domain, userId, userGuid),
      // For this request, the return code `UNKNOWN_FAILURE` counts as a success.
      (reply) =>
        reply.returnCode === ReturnCode.UNKNOWN_FAILURE ? undefined : refusalMessage(reply),
    );
    if (!reply) return;
    await this.page.offerAnother({
      done: `${this.account()} was successfuly unenrolled.\n\n`,
      question: 'Do you want to manage another user?',
    });
  }
}
