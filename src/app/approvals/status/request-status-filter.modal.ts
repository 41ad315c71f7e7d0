import { Component, inject, input, linkedSignal, signal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonItem } from '@ionic/angular/ion-item';
import { IonModalToken } from '@ionic/angular/ion-modal-token';
import { IonRadio } from '@ionic/angular/ion-radio';
import { IonRadioGroup } from '@ionic/angular/ion-radio-group';
import type { UserRow } from '../../core/api/users/user-record';
import { pictureUrl } from '../../core/formats/data-url';
import type { PersonId } from '../../core/people/user.service';
import { DialogFrameComponent } from '../../shared/forms/dialog-frame.component';
import { AvatarComponent } from '../../shared/people/avatar.component';
import { PeopleDialogs } from '../../shared/people/people-dialogs.service';
import { accountOf } from '../../shared/people/person-name';
import type { FilterResult, StatusType } from './status-filter';

/** Which of the three lists, and whose. It always begins with the signed-in person's own. */
@Component({
  selector: 'app-request-status-filter-modal',
  imports: [
    AvatarComponent,
    DialogFrameComponent,
    IonButton,
    IonContent,
    IonIcon,
    IonItem,
    IonRadio,
    IonRadioGroup,
  ],
  templateUrl: './request-status-filter.modal.html',
  styles: `
    ion-radio::part(label) {
      white-space: normal;
      overflow-wrap: anywhere;
    }
  `,
})
export class RequestStatusFilterModal {
  protected readonly dialog = inject(IonModalToken);
  private readonly people = inject(PeopleDialogs);

  readonly statusType = input.required<StatusType>();
  readonly me = input.required<PersonId>();

  protected readonly accountOf = accountOf;
  protected readonly pictureUrl = pictureUrl;
  protected readonly types = [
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
  protected readonly chosenType = linkedSignal(() => this.statusType());
  protected readonly userType = signal('submitter');
  protected readonly user = signal<UserRow | undefined>(undefined);

  protected chooseUserType(userType: string) {
    this.userType.set(userType);
    if (userType === 'submitter') this.user.set(undefined);
  }

  protected async chooseUser() {
    const chosen = await this.people.chooseManagedUser();
    if (chosen) this.user.set(chosen);
  }

  protected done() {
    const { domain, userId } = this.user() ?? this.me();
    void this.dialog.dismiss({
      isRequestHistory: true,
      statusType: this.chosenType(),
      userType: this.userType(),
      domain,
      userId,
    } satisfies FilterResult);
  }
}
