/*
 * Dialog that lists the privileges of one role, opened from the summary of a transfer. The role ID
 * drives the request, and the template shows the result, a message for an empty list, or the
 * failure with a way to retry.
 */
import { Component, inject, input } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonItem } from '@ionic/angular/ion-item';
import { IonLabel } from '@ionic/angular/ion-label';
import { IonList } from '@ionic/angular/ion-list';
import { IonModalToken } from '@ionic/angular/ion-modal-token';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { map } from 'rxjs';
import { pageResource } from '../../core/http/page-resource';
import { LoadFailedComponent } from '../../shared/list/load-failed.component';
import { TransferUserService } from '../transfer/transfer-user.service';

/**
 * The order of the template branches matters. A failure wins over any value, then comes a list
 * with entries, then an empty one. As long as there is neither a failure nor a value, the content
 * stays blank.
 */
@Component({
  selector: 'app-privileges-by-target-role',
  imports: [
    IonButton,
    IonContent,
    IonHeader,
    IonIcon,
    IonItem,
    IonLabel,
    IonList,
    IonToolbar,
    LoadFailedComponent,
  ],
  template: `
    <ion-header>
      <ion-toolbar>
        <div class="title-bar">
          <ion-button fill="clear" aria-label="Back" (click)="dialog.dismiss()">
            <ion-icon slot="icon-only" name="arrow-back-outline" aria-hidden="true" />
          </ion-button>
          <hgroup>
            <h1>{{ roleName() }}</h1>
          </hgroup>
        </div>
      </ion-toolbar>
    </ion-header>
    <ion-content>
      @if (privileges.failure(); as failure) {
        <app-load-failed [text]="failure" (retry)="privileges.reload()" />
      } @else if (privileges.value()?.length) {
        <h2 class="section">Role privileges:</h2>
        <!-- The list is focusable so that users can scroll it with the keyboard. -->
        <ion-list tabindex="0" aria-label="Role privileges">
          @for (privilege of privileges.value(); track $index) {
            <ion-item>
              <ion-label class="ion-text-wrap">{{ privilege.displayName }}</ion-label>
              <span slot="end" class="chip">{{ privilege.privilegeType }}</span>
            </ion-item>
          }
        </ion-list>
      } @else if (privileges.value()) {
        <div class="state"><p>No privileges found</p></div>
      }
    </ion-content>
  `,
})
export class PrivilegesByTargetRoleModal {
  private readonly transfers = inject(TransferUserService);
  protected readonly dialog = inject(IonModalToken);

  readonly roleId = input.required<number>();
  /**
   * Only used as the heading. The request depends on roleId alone.
   */
  readonly roleName = input('');

  /**
   * Because params is the roleId signal, the request follows the input. The template shows a
   * failure inside the dialog, so the separate error dialog is turned off. The Retry event calls
   * reload() on this resource.
   */
  protected readonly privileges = pageResource({
    params: this.roleId,
    // Copying the list throws an error if the response isn't a list. Otherwise, the dialog would
    // show "No privileges found".
    load: (id) => this.transfers.getPrivilegesByTargetRole(id).pipe(map((list) => [...list])),
    hidesErrorDialog: true,
  });
}
