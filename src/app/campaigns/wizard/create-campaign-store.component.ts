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
import { failWithServerMessage } from '../fail-with-server-message';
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
   * Tree of roles and privileges. It loads while the user is still on another step, so an error is
   * displayed in this step and not in a dialog.
   */
  protected readonly thingsToAudit = pageResource({
    load: () =>
      this.campaignService.getThingsToAudit(false).pipe(failWithServerMessage('message', 'title')),
    hidesErrorDialog: true,
  });
  /** Nodes that the user has opened. The children of the last one are displayed. */
  protected readonly thingsToAuditParents = signal<readonly ThingToAuditNode[]>([]);
  /**
   * Name of the folder that the user opened last, "Roles" or "Privileges". It determines the icon
   * of the items.
   */
  protected readonly selectedAudit = signal('');
  protected readonly displayThingsToAudit = computed(() => {
    const parent = this.thingsToAuditParents().at(-1);
    const nodes = childrenOf(parent ?? { children: this.thingsToAudit.value() ?? [] });
    return nodes.filter((node) => isShown(node, this.filter()));
  });
  /**
   * Selected roles and privileges. There may be thousands. This separate signal prevents them from
   * being processed again when another part of the draft changes, such as the name.
   */
  private readonly auditItems = computed(() => this.draft().campaignTemplate.auditItems ?? []);
  protected readonly selectionStateOf = computed(() =>
    selectionStates(this.auditItems(), this.filter()),
  );
  protected readonly childrenOf = childrenOf;

  /**
   * For each node, the items within it that were selected before the user last clicked its
   * checkbox. The next click restores them.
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
    // The click has already changed the checkbox. Set it again, because the node may be only partly
    // selected now.
    checkbox.checked = this.selectionStateOf()(node) === 'all';
  }
}
