import { Component, inject, input } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonModalToken } from '@ionic/angular/ion-modal-token';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { DialogFrameComponent } from '../../forms/dialog-frame.component';
import { SearchFieldComponent } from '../../list/search-field.component';
import { RequestedGroupsComponent } from './requested-groups.component';
import { requestedGroups } from './requested-lists';

/**
 * Dialog with the nested groups of a new group that a user has requested. Each search blocks the
 * screen while it loads, so a search starts only when the user presses Enter.
 */
@Component({
  selector: 'app-gss-membership-modal',
  imports: [
    DialogFrameComponent,
    IonContent,
    IonToolbar,
    RequestedGroupsComponent,
    SearchFieldComponent,
  ],
  template: `
    <app-dialog-frame heading="Nested Groups" isReadOnly (cancelled)="dialog.dismiss()">
      <ion-toolbar>
        <div class="tools">
          <app-search-field
            #field
            placeholder="Search Group Memberships"
            (typed)="$event || groups.search('')"
            (keyup.enter)="groups.search(field.text())"
          />
        </div>
      </ion-toolbar>
    </app-dialog-frame>
    <ion-content><app-requested-groups emptyText="No groups added" [list]="groups" /></ion-content>
  `,
})
export class GssMembershipModal {
  protected readonly dialog = inject(IonModalToken);

  readonly request = input.required<{ id: number }>();
  /**
   * Whether the request was opened in the "Admin" mode of the list, in which workflow
   * administrators work on the requests of other users.
   */
  readonly isAdminMode = input(false);

  protected readonly groups = requestedGroups(() => ({
    id: this.request().id,
    isAdmin: this.isAdminMode(),
  }));
}
