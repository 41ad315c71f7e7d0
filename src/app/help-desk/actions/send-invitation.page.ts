import { Component, inject } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonInput } from '@ionic/angular/ion-input';
import { HdService } from '../../core/api/users/hd.service';
import { UtilityService } from '../../core/feedback/utility.service';
import { PageActionsComponent } from '../../shared/forms/page-actions.component';
import { AssistedHeaderComponent } from '../assisted-header.component';
import { helpDeskPage } from '../assisted-page';

/**
 * Returns whether the text contains an email address. There may be other text before it, such as a
 * name.
 */
const validateEmail = (text: string) => /\S@\S+\.\S/.test(text);

/**
 * Emails an enrollment invitation. The agent can change the address, which is initially the one
 * from the directory.
 */
@Component({
  selector: 'app-send-invitation',
  imports: [AssistedHeaderComponent, IonContent, IonFooter, IonInput, PageActionsComponent],
  template: `
    <ion-content>
      <app-assisted-header [page]="page" />
      <form
        #form
        class="card form"
        novalidate
        (submit)="sendEnrollInvitation(); $event.preventDefault()"
      >
        <h2>Please enter recipients email address:</h2>
        <ion-input
          aria-label="Recipient's email address"
          inputmode="email"
          autocomplete="off"
          [value]="email()"
          (ionInput)="email.set($event.detail.value ?? '')"
        />
      </form>
    </ion-content>
    <ion-footer>
      <app-page-actions
        [form]="form"
        continueLabel="Send Enrollment Invitation"
        [disabled]="page.isBusy()"
        [message]="page.error()"
        (cancelled)="page.backToMainMenu()"
      />
    </ion-footer>
  `,
})
export class SendInvitationPage {
  private readonly hd = inject(HdService);
  private readonly utility = inject(UtilityService);
  protected readonly page = helpDeskPage('enroll-invite');
  protected readonly email = this.page.draft.field('email', () => this.page.target()?.email ?? '');

  protected async sendEnrollInvitation() {
    if (!validateEmail(this.email())) {
      return this.utility.displayErrorAlert('Invalid email address. Please try again.');
    }
    const reply = await this.page.send(({ domain, userId, userGuid }) =>
      this.hd.sendEnrollInvitation(domain, userId, userGuid, this.email().trim()),
    );
    if (!reply) return;
    await this.page.offerAnother({
      done: "Invitation successfuly sent to the user's email.\n\n",
      question: 'Do you want to manage another user?',
    });
  }
}
