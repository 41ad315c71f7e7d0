import { Component, computed, inject, model, signal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonCheckbox } from '@ionic/angular/ion-checkbox';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonItem } from '@ionic/angular/ion-item';
import { IonLabel } from '@ionic/angular/ion-label';
import { IonList } from '@ionic/angular/ion-list';
import { IonSkeletonText } from '@ionic/angular/ion-skeleton-text';
import { IonToggle } from '@ionic/angular/ion-toggle';
import { addIcons } from 'ionicons';
import { arrowBackOutline, chevronForward, cogOutline, personOutline } from 'ionicons/icons';
import { pageResource } from '../../core/http/page-resource';
import { LoadFailedComponent } from '../../shared/list/load-failed.component';
import { LongListComponent } from '../../shared/list/long-list.component';
import type { AuditItem, ThingToAuditNode } from '../campaign';
import { CampaignService } from '../campaign.service';
import { failWithServerMessage } from '../server-words';
import type { CampaignDraft } from './campaign-draft';
import { changeTemplate } from './draft-changes';
import {
  childrenOf,
  selectedDescendants,
  isShown,
  selectionStates,
  defaultStoreFilter,
  toggleThing,
  type StoreFilter,
} from './things-to-audit';

/** Wizard step for selecting the roles and privileges to audit from a tree. */
@Component({
  selector: 'app-create-campaign-store',
  imports: [
    IonButton,
    IonCheckbox,
    IonIcon,
    IonItem,
    IonLabel,
    IonList,
    IonSkeletonText,
    IonToggle,
    LoadFailedComponent,
    LongListComponent,
  ],
  templateUrl: './create-campaign-store.component.html',
})
export class CreateCampaignStoreComponent {
  private readonly campaignService = inject(CampaignService);

  readonly draft = model.required<CampaignDraft>();

  protected readonly switches = [
    { field: 'showDisabled', text: 'Show Disabled Items' },
    { field: 'showHidden', text: 'Show Hidden Items' },
    { field: 'showDeleted', text: 'Show Deleted Items' },
  ] as const;
  protected readonly filter = signal(defaultStoreFilter);

  /**
   * The tree loads while the user is on another step. If the request fails, the error is therefore
   * shown in this step instead of a dialog.
   */
  protected readonly thingsToAudit = pageResource({
    load: () =>
      this.campaignService.getThingsToAudit(false).pipe(failWithServerMessage('message', 'title')),
    hidesErrorDialog: true,
  });
  /** Path of opened nodes to the displayed level. */
  protected readonly thingsToAuditParents = signal<readonly ThingToAuditNode[]>([]);
  /**
   * "Roles" or "Privileges", whichever was opened last. Determines the icon of nodes without
   * children.
   */
  protected readonly selectedAudit = signal('');
  protected readonly displayThingsToAudit = computed(() => {
    const parent = this.thingsToAuditParents().at(-1);
    const nodes = childrenOf(parent ?? { children: this.thingsToAudit.value() ?? [] });
    return nodes.filter((node) => isShown(node, this.filter()));
  });
  /**
   * Selected items. With a separate signal, thousands of items aren't processed again each time the
   * user types a letter of the campaign's name.
   */
  private readonly auditItems = computed(() => this.draft().campaignTemplate.auditItems ?? []);
  protected readonly selectionStateOf = computed(() =>
    selectionStates(this.auditItems(), this.filter()),
  );
  protected readonly childrenOf = childrenOf;

  /**
   * Items that were selected within a node before it was last toggled. Toggling the node again
   * restores them.
   */
  private readonly previousSelections = new Map<ThingToAuditNode, AuditItem[]>();

  constructor() {
    addIcons({ arrowBackOutline, chevronForward, cogOutline, personOutline });
  }

  protected showChildren(node: ThingToAuditNode) {
    if (node.name === 'Roles' || node.name === 'Privileges') this.selectedAudit.set(node.name);
    this.thingsToAuditParents.update((parents) => [...parents, node]);
  }

  protected showParent() {
    this.thingsToAuditParents.update((parents) => parents.slice(0, -1));
  }

  protected show(field: keyof StoreFilter, isOn: boolean) {
    this.filter.update((filter) => ({ ...filter, [field]: isOn }));
  }

  protected clearStoreFilters() {
    this.filter.set(defaultStoreFilter);
  }

  protected selectThingToAudit(node: ThingToAuditNode, checkbox: HTMLIonCheckboxElement) {
    const items = this.auditItems();
    const auditItems = toggleThing(items, node, this.filter(), this.previousSelections.get(node));
    this.previousSelections.set(node, selectedDescendants(items, node));
    this.draft.update(changeTemplate({ auditItems }));
    // A click always toggles the checkbox, so set it to the actual state of the node.
    checkbox.checked = this.selectionStateOf()(node) === 'all';
  }
}
