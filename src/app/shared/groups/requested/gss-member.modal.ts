import { Component, inject, input } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonModalToken } from '@ionic/angular/ion-modal-token';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { map, of, switchMap, tap, type Observable } from 'rxjs';
import { ApproverService } from '../../../core/api/approver/approver.service';
import { DialogFrameComponent } from '../../forms/dialog-frame.component';
import { SearchFieldComponent } from '../../list/search-field.component';
import { UserRowsComponent } from '../../people/choose/user-rows.component';
import { requestedPeople } from './requested-lists';

/** Dialog with the members of a new group that a user has requested. */
@Component({
  selector: 'app-gss-member-modal',
  imports: [DialogFrameComponent, IonContent, IonToolbar, SearchFieldComponent, UserRowsComponent],
  template: `
    <app-dialog-frame heading="Group Members" isReadOnly (cancelled)="dialog.dismiss()">
      <ion-toolbar>
        <div class="tools">
          <app-search-field
            #field
            placeholder="Search Members"
            (searched)="members.search($event)"
          />
        </div>
      </ion-toolbar>
    </app-dialog-frame>
    <ion-content><app-user-rows [list]="members" [isWaiting]="field.isTyping()" /></ion-content>
  `,
})
export class GssMemberModal {
  protected readonly dialog = inject(IonModalToken);
  private readonly approver = inject(ApproverService);
  private hasGroupData = false;

  /**
   * Request for the new group. The dialog adds `groupType` and `ouDisplay` to this object, so that
   * the page that opened the dialog can display them.
   */
  readonly request = input.required<{ id: number; groupType?: string; ouDisplay?: string }>();
  /**
   * Whether the request was opened in the "Admin" mode of the list, in which workflow
   * administrators work on the requests of other users.
   */
  readonly isAdminMode = input(false);

  protected readonly members = requestedPeople(
    () => ({ id: this.request().id, isAdmin: this.isAdminMode() }),
    ({ id, isAdmin, text }) =>
      this.getGroupData(id, isAdmin).pipe(
        switchMap(() => this.approver.getCreateGroupMembersDetail(id, isAdmin, 1, text)),
        map(({ members }) => members),
      ),
  );

  private getGroupData(id: number, isAdmin: boolean): Observable<unknown> {
    if (this.hasGroupData) return of(true);
    return this.approver.getCreateGroupDetails(id, isAdmin).pipe(
      tap(({ groupTypeFriendlyName: groupType, ouDisplay }) => {
        Object.assign(this.request(), { groupType, ouDisplay });
        this.hasGroupData = true;
      }),
    );
  }
}
