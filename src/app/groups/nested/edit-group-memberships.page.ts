import { Component, inject, signal, viewChild } from '@angular/core';
import { StorageService } from '../../core/storage/storage.service';
import { StorageKeys } from '../../core/constants/storage-keys';
import { routeGroup } from '../route-group';
import { NestedChoiceComponent } from './nested-choice.component';
import { nestedGroups, type NestedSearch } from './nested-groups';

/** Page for removing nested groups. */
@Component({
  selector: 'app-edit-group-memberships',
  imports: [NestedChoiceComponent],
  template: `
    <app-nested-choice kind="remove" [group]="group()" [list]="list" (searched)="search($event)" />
  `,
})
export class EditGroupMembershipsPage {
  private readonly storage = inject(StorageService);
  private readonly nestedChoice = viewChild.required(NestedChoiceComponent);

  protected readonly group = routeGroup().group;
  private readonly query = signal<NestedSearch | undefined>(undefined);
  protected readonly list = nestedGroups(this.query);

  ionViewWillEnter() {
    const text = this.storage.localGet(StorageKeys.MEMBERSHIP_SEARCH_INPUT, false) ?? '';
    // The list is filtered by the search text from the previous page. Show that text in the field,
    // so that the user can see and clear it.
    this.nestedChoice().searchField().reset(text);
    this.search(text);
  }

  protected search(text: string) {
    this.query.set({ id: this.group().id, text });
  }
}
