/*
 * Connects the shared search dialog to the group search. A submitted text becomes a new `query`,
 * from which `groups` gets its results, and `rows` converts these for display. The picker reports
 * only the index of the chosen row, which is then used to return the original group.
 */
import { Component, computed, inject, input, signal, viewChild } from '@angular/core';
import { IonModalToken } from '@ionic/angular/ion-modal-token';
import { availableGroups, type GroupSearch } from '../../shared/groups/available-groups';
import { groupToParty, withoutOtherParty, type OtherParty } from './party';
import { PartyPickerComponent } from './party-picker.component';

/**
 * Dialog for finding a group by name. Returns the selected group, or undefined if the user cancels.
 */
@Component({
  selector: 'app-group-selector-modal',
  imports: [PartyPickerComponent],
  template: `
    <app-party-picker
      heading="Select a group"
      placeholder="Enter managed group name"
      empty="No groups found."
      [list]="groups"
      [rows]="rows()"
      (searched)="search($event)"
      (picked)="dialog.dismiss(groups.rows()[$event])"
    />
  `,
})
export class GroupSelectorModal {
  protected readonly dialog = inject(IonModalToken);
  readonly guidsToExclude = input<string[]>([]);
  readonly otherParty = input<OtherParty>();
  private readonly picker = viewChild.required(PartyPickerComponent);

  /**
   * Undefined until the first search. It must be declared before `groups`, whose initializer uses
   * it.
   */
  private readonly query = signal<GroupSearch | undefined>(undefined);
  protected readonly groups = withoutOtherParty(
    availableGroups(this.query),
    groupToParty,
    this.otherParty,
  );
  /**
   * Must keep the order and length of `groups.rows()`, because the picked index is looked up
   * there.
   */
  protected readonly rows = computed(() => this.groups.rows().map(groupToParty));

  protected search(text: string) {
    const guidsToExclude = this.guidsToExclude();
    this.query.set({ groupType: 0, connectorId: 1, text, guidsToExclude });
  }

  /**
   * Ionic calls this once the dialog has finished opening.
   */
  ionViewDidEnter() {
    this.picker().field().focus();
  }
}
