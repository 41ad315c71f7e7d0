/*
 * Shows the given owners with one of them marked, and closes with a newly picked owner only after
 * the user has confirmed the change. The `chosen` signal connects the parts: it starts with the
 * present primary owner, a selection in the list replaces it, and `rows` derives the mark from it.
 * Closing without a value means that nothing is to be changed.
 */
import { Component, computed, inject, input, linkedSignal } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonModalToken } from '@ionic/angular/ion-modal-token';
import type { UserRow } from '../../core/api/users/user-record';
import { UtilityService } from '../../core/feedback/utility.service';
import { DialogFrameComponent } from '../../shared/forms/dialog-frame.component';
import { GssUserListComponent } from '../../shared/people/choose/gss-user-list.component';
import { nameOf } from '../../shared/people/person-name';
import { isPrimary } from './primary-owner';

/**
 * Dialog for selecting another primary owner. Returns that owner, or nothing if the user cancels or
 * keeps the current one.
 */
@Component({
  selector: 'app-gss-owner-modal',
  imports: [DialogFrameComponent, GssUserListComponent, IonContent],
  template: `
    <app-dialog-frame
      heading="Group Owners"
      action="Done"
      (cancelled)="dialog.dismiss()"
      (confirmed)="changePrimaryOwnerAlert()"
    />
    <ion-content>
      <app-gss-user-list
        key="displayName"
        [userDataList]="rows()"
        [allowSelection]="true"
        [multiple]="false"
        [validatePrimaryOwnerRemoval]="false"
        [isOwner]="true"
        [handles]="[]"
        (onSelect)="chosen.set(selectedOwners()[$event.index])"
      />
    </ion-content>
  `,
})
export class GssOwnerModal {
  protected readonly dialog = inject(IonModalToken);
  private readonly utility = inject(UtilityService);
  private isAsking = false;

  readonly selectedOwners = input.required<UserRow[]>();

  /**
   * Starts again from the primary owner whenever the input changes. It is undefined if none of the
   * given owners is primary.
   */
  protected readonly chosen = linkedSignal(() => this.selectedOwners().find(isPrimary));
  /**
   * The mark depends on object identity, and these rows are copies. The template therefore picks
   * from `selectedOwners` by index, which works because both arrays have the same order.
   */
  protected readonly rows = computed(() =>
    this.selectedOwners().map((owner) => ({ ...owner, isSelected: owner === this.chosen() })),
  );

  protected async changePrimaryOwnerAlert() {
    const owner = this.chosen();
    if (!owner || isPrimary(owner)) return void this.dialog.dismiss();
    // Ignores further presses of Done while the question is open, so that it can't appear twice.
    if (this.isAsking) return;
    this.isAsking = true;
    const answer = await this.utility.ask({
      type: 'warning',
      header: nameOf(owner),
      message: 'Are you sure to make this owner as primary owner?',
      buttons: [{ text: 'Cancel', role: 'cancel' }, { text: 'OK' }],
    });
    // Released after either answer. After Cancel the dialog stays open, and the user can pick
    // someone else and press Done again.
    this.isAsking = false;
    if (answer === 'OK') await this.dialog.dismiss(owner);
  }
}
