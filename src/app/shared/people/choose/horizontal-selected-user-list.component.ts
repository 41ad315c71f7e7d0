import { Component, model, output } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { addIcons } from 'ionicons';
import { closeOutline } from 'ionicons/icons';
import type { UserRow } from '../../../core/api/users/user-record';
import { pictureUrl } from '../../../core/formats/data-url';
import { UserService } from '../../../core/people/user.service';
import { AvatarComponent } from '../avatar.component';
import { nameOf } from '../person-name';

/**
 * Shows the selected users side by side. When the user taps one of them, the page should deselect
 * that user.
 */
@Component({
  selector: 'app-horizontal-selected-user-list',
  imports: [AvatarComponent, IonIcon],
  template: `
    @for (user of selectedUsers(); track user) {
      <div role="listitem">
        <button
          [disabled]="isPrimary(user)"
          [attr.aria-label]="(isPrimary(user) ? 'Primary owner ' : 'Remove ') + nameOf(user)"
          (click)="onRemoveUser.emit(user)"
        >
          <span class="photo">
            <app-avatar [name]="nameOf(user)" [picture]="pictureUrl(user.image)" />
            <span class="badge" [class.primary]="isPrimary(user)">
              @if (!isPrimary(user)) {
                <ion-icon name="close-outline" aria-hidden="true" />
              }
            </span>
          </span>
          <span class="name">{{ nameOf(user) }}</span>
        </button>
      </div>
    }
  `,
  styles: `
    :host {
      display: flex;
      overflow-x: auto;
      padding: var(--space-1) var(--space-2);
      scrollbar-width: thin;
    }
    /* Users outside the visible area aren't rendered, so that a large selection doesn't slow down
       the page. */
    [role='listitem'] {
      flex: none;
      width: 6.75rem;
      content-visibility: auto;
      contain-intrinsic-size: 6.75rem 64px;
    }
    button {
      display: grid;
      justify-items: center;
      width: 100%;
      padding: var(--space-1);
      border-radius: var(--radius);
      background: none;
      color: inherit;
      font-size: var(--text-s);
    }
    button:focus-visible {
      outline-offset: -2px;
    }
    .photo {
      position: relative;
      display: grid;
    }
    .badge {
      position: absolute;
      top: -2px;
      right: -6px;
      display: grid;
      place-items: center;
      width: 20px;
      height: 20px;
      border: 2px solid var(--surface);
      border-radius: 50%;
      background: var(--primary);
      color: var(--on-color);
      font-size: 14px;
      --ionicon-stroke-width: 56px;
    }
    .primary {
      background: #64d85c;
    }
    .name {
      max-width: 100%;
      overflow: hidden;
      text-overflow: ellipsis;
      white-space: nowrap;
    }
  `,
  host: {
    role: 'list',
    'aria-label': 'Selected users',
  },
})
export class HorizontalSelectedUserListComponent {
  /** This component never changes the selection. The page does so when `onRemoveUser` emits. */
  readonly selectedUsers = model<UserRow[]>([]);
  readonly onRemoveUser = output<UserRow>();
  protected readonly nameOf = nameOf;
  protected readonly pictureUrl = pictureUrl;

  constructor() {
    addIcons({ closeOutline });
  }

  protected isPrimary({ ordinal }: UserRow) {
    return ordinal === UserService.PRIMARY_OWNER;
  }
}
