import { Component, computed, inject, input, output } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonItem } from '@ionic/angular/ion-item';
import { IonList } from '@ionic/angular/ion-list';
import { IonSkeletonText } from '@ionic/angular/ion-skeleton-text';
import { addIcons } from 'ionicons';
import { checkmarkCircle, ellipseOutline } from 'ionicons/icons';
import { titleOf, type ManagedGroup } from '../../core/api/groups/group-record';
import { toDateString } from '../../core/formats/dates';
import { LayoutService } from '../../core/ui/layout.service';
import { LongListComponent } from '../../shared/list/long-list.component';
import { divideName } from './divide-name';

export type GroupView = 'Icons' | 'Details' | 'List';

/** Size of a tile and of its picture in pixels, for each zoom step. */
export const zoomSteps = [
  { tile: 94, picture: 50 },
  { tile: 104, picture: 55 },
  { tile: 114, picture: 60 },
  { tile: 124, picture: 64 },
  { tile: 133, picture: 67 },
  { tile: 143, picture: 72 },
];

/**
 * Displays managed groups as tiles or rows. The parent component sets `isSelected` on each group.
 */
@Component({
  selector: 'app-gss-group-list',
  imports: [IonIcon, IonItem, IonList, IonSkeletonText, LongListComponent],
  templateUrl: './gss-group-list.component.html',
  styleUrl: './gss-group-list.component.scss',
  host: {
    '[style.--step.px]': 'timesClicked()',
    '[style.--side.px]': 'size().tile',
    '[style.--picture.px]': 'size().picture',
  },
})
export class GssGroupListComponent {
  private readonly layout = inject(LayoutService);

  /** View in which the groups are displayed: "Icons", "Details" or "List". */
  readonly topMenuState = input<GroupView>('Icons');
  readonly groupList = input<ManagedGroup[]>([]);
  /** Index of the current zoom step in `zoomSteps`. */
  readonly timesClicked = input(0);
  readonly loadingMode = input(false);
  /** Whether the tiles show a check mark, so that groups can be selected. */
  readonly isGroupEditable = input(false);
  readonly multiple = input(true);
  /** Emits the index of the clicked group. */
  readonly selectNewGroup = output<number>();

  protected readonly size = computed(() => zoomSteps[this.timesClicked()]);
  protected readonly placeholders = computed(() =>
    Array.from({ length: Math.round(this.layout.windowWidth() / 141) * 3 }),
  );
  /**
   * Whether the list allows only one selected group and the user has selected one. All other groups
   * are then disabled.
   */
  protected readonly hasSingleSelection = computed(
    () => !this.multiple() && this.groupList().some(({ isSelected }) => isSelected),
  );
  protected readonly titleOf = titleOf;
  protected readonly divideName = divideName;
  protected readonly idOf = ({ id }: ManagedGroup) => id;

  constructor() {
    addIcons({ checkmarkCircle, ellipseOutline });
  }

  protected countOf({ memberCount }: ManagedGroup) {
    return memberCount === -1 ? '' : String(memberCount ?? '');
  }

  protected detailLines(group: ManagedGroup) {
    const info = { label: 'Info:', text: group.description };
    if (this.topMenuState() === 'List') return [info];
    const [{ createdDate }, members] = [group, this.countOf(group)];
    return [
      { label: 'Domain:', text: group.domain },
      ...(createdDate ? [{ label: 'Created:', text: toDateString(createdDate) }] : []),
      { label: 'Expires:', text: toDateString(group.expirationDateTime) },
      info,
      { label: 'Type:', text: group.groupTypeFriendlyName },
      ...(members ? [{ label: 'Members:', text: members }] : []),
    ];
  }
}
