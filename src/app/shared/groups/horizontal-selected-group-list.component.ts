import { Component, model, output } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { addIcons } from 'ionicons';
import { close } from 'ionicons/icons';

interface SelectedGroup {
  name: string;
  /** URL of the group's icon. */
  image?: string;
}

/** Shows the selected groups in a row. A tap on a group removes it from the selection. */
@Component({
  selector: 'app-horizontal-selected-group-list',
  imports: [IonIcon],
  template: `
    @for (group of selectedGroups(); track group) {
      <button type="button" [attr.aria-label]="'Remove ' + group.name" (click)="remove(group)">
        <ion-icon class="picture" [src]="group.image" aria-hidden="true" />
        <ion-icon class="badge" name="close" aria-hidden="true" />
        <span>{{ group.name }}</span>
      </button>
    }
  `,
  styles: `
    :host {
      display: flex;
      gap: var(--space-2);
      padding: var(--space-1) var(--space-4);
      overflow-x: auto;
      scrollbar-width: thin;
    }
    button {
      position: relative;
      display: grid;
      flex: none;
      justify-items: center;
      min-width: 4.75rem;
      max-width: 10rem;
      padding: var(--space-1) 0;
      background: none;
      color: var(--ink);
      font-size: var(--text-s);
    }
    .picture {
      width: 40px;
      height: 40px;
    }
    .badge {
      position: absolute;
      top: 0;
      right: calc(50% - 24px);
      padding: 2px;
      border-radius: 50%;
      background: var(--primary);
      color: var(--on-color);
      font-size: 14px;
    }
    span {
      max-width: 100%;
      overflow: hidden;
      text-overflow: ellipsis;
      white-space: nowrap;
    }
  `,
})
export class HorizontalSelectedGroupListComponent<Group extends SelectedGroup> {
  readonly selectedGroups = model.required<Group[]>();
  readonly onRemove = output<Group>();

  constructor() {
    addIcons({ close });
  }

  /**
   * Removes the group from the selection. Also removes it from the original array, which the parent
   * component may still use.
   */
  protected remove(group: Group) {
    this.onRemove.emit(group);
    const groups = this.selectedGroups();
    const at = groups.indexOf(group);
    if (at >= 0) groups.splice(at, 1);
    this.selectedGroups.set([...groups]);
  }
}
