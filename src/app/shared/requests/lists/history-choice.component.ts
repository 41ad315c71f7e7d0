/*
 * Lets the user choose which past requests to see and whose, and turns that choice into query
 * parameters for a page. The whole choice is a single object in a two-way bound model. Each
 * handler merges a partial change into it, so the parent receives a complete new choice after
 * every edit. The conversion to query parameters is a separate pure function that needs the
 * signed-in user as a fallback.
 */
import { Component, inject, input, model } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonItem } from '@ionic/angular/ion-item';
import { IonRadio } from '@ionic/angular/ion-radio';
import { IonRadioGroup } from '@ionic/angular/ion-radio-group';
import type { UserRow } from '../../../core/api/users/user-record';
import { pictureUrl } from '../../../core/formats/data-url';
import type { PersonId } from '../../../core/people/user.service';
import { AvatarComponent } from '../../people/avatar.component';
import { PeopleDialogs } from '../../people/people-dialogs.service';
import { accountOf } from '../../people/person-name';

export type StatusType = 'inProcess' | 'accessHistory' | 'reqHistory';

export interface HistoryChoice {
  statusType: StatusType;
  userType: 'submitter' | 'target';
  /**
   * User whose requests are displayed. The signed-in user must be their manager. Undefined to
   * display the signed-in user's own requests.
   */
  user?: UserRow;
}

/**
 * Returns the query parameters for the page with past requests. Filter dialogs return them to the
 * page that opened them.
 */
export function toHistoryQueryParams({ statusType, userType, user }: HistoryChoice, me: PersonId) {
  // Without a chosen user, the domain and ID of the signed-in user are taken, so the parameters
  // name a person in either case.
  const { domain, userId } = user ?? me;
  return { isRequestHistory: true, statusType, userType, domain, userId };
}

/** Form fields to select which past requests are displayed, and whose. */
@Component({
  selector: 'app-history-choice',
  imports: [AvatarComponent, IonButton, IonIcon, IonItem, IonRadio, IonRadioGroup],
  templateUrl: './history-choice.component.html',
  styles: `
    :host {
      display: block;
    }
    ion-radio::part(label) {
      white-space: normal;
      overflow-wrap: anywhere;
    }
  `,
})
export class HistoryChoiceComponent {
  private readonly people = inject(PeopleDialogs);

  readonly choice = model.required<HistoryChoice>();
  readonly me = input.required<PersonId>();

  /**
   * Templates can only reach members of the class, so the imported functions are exposed as
   * fields.
   */
  protected readonly accountOf = accountOf;
  protected readonly pictureUrl = pictureUrl;
  protected readonly types: { value: StatusType; text: string; icon: string }[] = [
    {
      value: 'inProcess',
      text: 'In-Process',
      icon: 'assets/images/svg/approver-request/in-process.svg',
    },
    {
      value: 'accessHistory',
      text: 'Access History',
      icon: 'assets/images/svg/approver-request/access-history.svg',
    },
    {
      value: 'reqHistory',
      text: 'Request History',
      icon: 'assets/images/svg/approver-request/request-history.svg',
    },
  ];

  protected change(changes: Partial<HistoryChoice>) {
    // Creates a new object, because a signal doesn't notify its readers if the same object is
    // changed in place.
    this.choice.update((choice) => ({ ...choice, ...changes }));
  }

  protected chooseUserType(userType: HistoryChoice['userType']) {
    // The explicit `undefined` is needed: the spread in `change` would otherwise keep the
    // previously chosen user. Switching to "target" leaves `user` as it is.
    this.change(userType === 'submitter' ? { userType, user: undefined } : { userType });
  }

  protected async presentUserPrompt() {
    const user = await this.people.chooseManagedUser();
    // If the prompt returns no user, the previous choice stays.
    if (user) this.change({ user });
  }
}
