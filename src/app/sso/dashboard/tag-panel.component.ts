/*
 * Offers the user's own tags and the enterprise tags on two tabs, with one radio button per tag.
 * The selected tag and the active tab are models shared with the parent, while the tags themselves
 * come from `DashboardApps`. "Done" hands both values to `sortMyTags`, and cancelling closes the
 * panel by clearing `dashboardApps.panel`.
 */
import { Component, computed, inject, model } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonItem } from '@ionic/angular/ion-item';
import { IonRadio } from '@ionic/angular/ion-radio';
import { IonRadioGroup } from '@ionic/angular/ion-radio-group';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { AlphabeticSortListPipe } from '../../shared/forms/alphabetic-sort-list.pipe';
import { DialogFrameComponent } from '../../shared/forms/dialog-frame.component';
import { ALL_TAGS, DashboardApps } from './dashboard-apps';

/**
 * Lets the user filter the dashboard by a tag. The panel replaces the dashboard while it is open.
 */
@Component({
  selector: 'app-sso-tag-panel',
  imports: [DialogFrameComponent, IonContent, IonItem, IonRadio, IonRadioGroup, IonToolbar],
  template: `
    <app-dialog-frame
      isPanel
      heading="Tags"
      action="Done"
      (cancelled)="dashboardApps.panel.set(undefined)"
      (confirmed)="dashboardApps.sortMyTags(tagSelection(), isMyTagSelected())"
    >
      <ion-toolbar>
        <div class="tabs">
          <button [attr.aria-pressed]="isMyTagSelected()" (click)="isMyTagSelected.set(true)">
            My Tags
          </button>
          <button [attr.aria-pressed]="!isMyTagSelected()" (click)="isMyTagSelected.set(false)">
            Enterprise Tags
          </button>
        </div>
      </ion-toolbar>
    </app-dialog-frame>
    <ion-content>
      <ion-radio-group
        class="rows dense"
        [attr.aria-label]="isMyTagSelected() ? 'My Tags' : 'Enterprise Tags'"
        [value]="tagSelection()"
        (ionChange)="tagSelection.set($event.detail.value)"
      >
        @for (tag of tags(); track tag) {
          <ion-item lines="full"
            ><ion-radio [value]="tag">{{ tag }}</ion-radio></ion-item
          >
        }
      </ion-radio-group>
    </ion-content>
  `,
  host: { class: 'app-panel' },
})
export class TagPanelComponent {
  protected readonly dashboardApps = inject(DashboardApps);
  /**
   * Choosing a radio button writes to this model at once, so a parent with a two-way binding sees
   * the new tag before "Done" is pressed.
   */
  readonly tagSelection = model.required<string>();
  readonly isMyTagSelected = model.required<boolean>();

  /**
   * Depends on the active tab, so switching tabs replaces the list but leaves `tagSelection` as it
   * is.
   */
  protected readonly tags = computed(() => {
    const tags = this.isMyTagSelected()
      ? this.dashboardApps.myTags()
      : this.dashboardApps.enterpriseTags();
    // `ALL_TAGS` comes first. The set keeps the first occurrence of each text, so `a, a, b` gives
    // `ALL_TAGS, a, b`. The template tracks by the text itself and therefore needs unique values.
    return [...new Set([ALL_TAGS, ...AlphabeticSortListPipe.transformation(tags)])];
  });
}
