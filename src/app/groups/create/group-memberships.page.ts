/*
 * Lets the user search for groups and select those to nest in the new one. Search text becomes a
 * query signal, from which the list of available groups is built. The picker, the strip and the
 * title bar all work on the one `chosen` signal, which belongs to `step`. The connector and group
 * type of a query are read from `step.properties()`, so both must be set before the page opens.
 */
import { Component, computed, inject, signal, viewChild } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import type { ManagedGroup } from '../../core/api/groups/group-record';
import { availableGroups, type GroupSearch } from '../../shared/groups/available-groups';
import { GroupPickerComponent } from '../../shared/groups/group-picker.component';
import { HorizontalSelectedGroupListComponent } from '../../shared/groups/horizontal-selected-group-list.component';
import { mergePage } from '../../shared/list/merge-page';
import { SearchFieldComponent } from '../../shared/list/search-field.component';
import { GroupTitleBarComponent } from '../group-title-bar.component';
import { selectionStep } from './choosing-step';
import { GroupDraft } from './group-draft';
import { WizardStepsComponent } from './wizard-steps.component';

/**
 * Fourth step of the wizard for a new group, in which the user selects nested groups. These must
 * have the same type and connector as the new group.
 */
@Component({
  selector: 'app-create-group-memberships',
  imports: [
    GroupPickerComponent,
    GroupTitleBarComponent,
    HorizontalSelectedGroupListComponent,
    IonContent,
    IonHeader,
    IonToolbar,
    SearchFieldComponent,
    WizardStepsComponent,
  ],
  template: `
    <ion-header>
      <ion-toolbar>
        <app-group-title-bar
          action="Next"
          step="Groups"
          [heading]="step.title()"
          [selectedCount]="chosen().length"
          (selectAll)="selectAll()"
          (unselectAll)="chosen.set([])"
          (actionClick)="storeMemberships('Result')"
        />
        <app-wizard-steps current="Groups" (moved)="storeMemberships($event)" />
      </ion-toolbar>
      <ion-toolbar>
        <div class="tools">
          <app-search-field placeholder="Search Group Memberships" (searched)="search($event)" />
        </div>
      </ion-toolbar>
    </ion-header>
    <ion-content>
      <div slot="fixed" class="selection">
        <app-horizontal-selected-group-list
          [selectedGroups]="strip()"
          (selectedGroupsChange)="chosen.set($event)"
        />
      </div>
      <app-group-picker
        fromPage="create"
        emptyText="There is no more groups to add."
        [list]="groups"
        [(chosen)]="chosen"
      />
    </ion-content>
  `,
})
export class GroupMembershipsPage {
  private readonly draft = inject(GroupDraft);
  private readonly field = viewChild(SearchFieldComponent);
  /**
   * Undefined until `ionViewWillEnter` sets the first query.
   */
  private readonly query = signal<GroupSearch | undefined>(undefined);

  protected readonly step = selectionStep<ManagedGroup>(
    'Members',
    () => this.draft.memberships(),
    (groups) => this.draft.storeMemberships(groups),
  );
  protected readonly chosen = this.step.chosen;
  /**
   * The template calls this as a member of the page, so `goTo` can't count on `this` being `step`.
   */
  protected readonly storeMemberships = this.step.goTo;
  /**
   * Copy of the selection, because the component that displays it removes groups from its input
   * array.
   */
  protected readonly strip = computed(() => [...this.chosen()]);
  protected readonly groups = availableGroups(this.query);

  /**
   * Ionic calls this on each entry, even if it kept the page alive. The list is therefore queried
   * again with the connector and type that apply now.
   */
  ionViewWillEnter() {
    this.search('', true);
  }

  ionViewWillLeave() {
    // The next entry searches with an empty text, so the field must not keep an old one.
    this.field()?.reset();
  }

  protected search(text: string, showLoader = false) {
    const { selectedConnector, selectedGroupType } = this.step.properties();
    // The excluded groups are a snapshot. With A and B chosen, this query leaves out both.
    // Choosing C afterwards doesn't change the query, so C is excluded only from the next search
    // on. Because a new object is set each time, the signal also notifies its readers if the text
    // is the same.
    this.query.set({
      connectorId: selectedConnector.connectorID,
      groupType: selectedGroupType.groupType,
      guidsToExclude: this.chosen().map(({ groupGUID }) => groupGUID),
      text,
      showLoader,
    });
  }

  protected selectAll() {
    // While the user is typing a search text, don't select the displayed rows, because they are
    // about to be replaced.
    if (this.field()?.isTyping()) return;
    const { rows, id } = this.groups;
    // Adds to the selection instead of replacing it, so groups chosen under an earlier search text
    // aren't lost.
    this.chosen.update((chosen) => mergePage(chosen, rows(), id));
  }
}
