import { NgTemplateOutlet } from '@angular/common';
import { booleanAttribute, Component, computed, input, output } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonSkeletonText } from '@ionic/angular/ion-skeleton-text';
import { addIcons } from 'ionicons';
import {
  addCircle,
  checkmarkCircle,
  chevronForwardOutline,
  closeCircle,
  ellipseOutline,
  eyeOutline,
  flag,
  refreshCircle,
  removeCircle,
} from 'ionicons/icons';
import type { ApproverRequest } from '../../core/api/approver/request-record';
import { UserSummaryAuthType } from '../../core/vocabulary/user-summary-auth-type';
import { HelpPopoverComponent } from '../people/card/help-popover.component';
import { UserSummaryComponent } from '../people/card/user-summary.component';
import { ageColor, convertToDateAgo } from './request-age';
import { actionLook, itemHeader, nameOfUser, requestTypeImage, targetName } from './request-kinds';
import type { ViewBy, ViewMode } from './views';

/** One request in a list: short, or with the cards of who asks and for whom. */
@Component({
  selector: 'app-approver-list-item',
  host: { class: 'marked' },
  imports: [HelpPopoverComponent, IonIcon, IonSkeletonText, NgTemplateOutlet, UserSummaryComponent],
  templateUrl: './approver-list-item.component.html',
  styleUrl: './approver-list-item.component.scss',
})
export class ApproverListItemComponent {
  readonly request = input<ApproverRequest>();
  /** Who else is looking at it; the names are joined by line breaks. */
  readonly views = input<{ count?: number; viewers?: string }>();
  readonly selectedView = input<ViewBy>('Action Required');
  readonly viewMode = input<ViewMode>('List');
  /** A circle to choose the row takes the place of its marks. */
  readonly selectMode = input(false, { transform: booleanAttribute });
  readonly isSelected = input(false, { transform: booleanAttribute });
  /** On top of the request's own page it leads nowhere. */
  readonly isHead = input(false, { transform: booleanAttribute });
  /** Draws placeholders instead of a request. */
  readonly loadingMode = input(false, { transform: booleanAttribute });
  readonly loadingItems = input(1);
  /** Whether a tap on a person opens their page. */
  readonly propagateUserPage = input(true);
  readonly selected = output<ApproverRequest>();

  protected readonly authType = UserSummaryAuthType.APPROVER;
  protected readonly placeholders = computed(() => Array.from({ length: this.loadingItems() }));
  protected readonly isPeopleFirst = computed(() => this.selectedView() !== 'Action Required');
  protected readonly blocks = computed(() =>
    this.isPeopleFirst() ? ['picture', 'icon', 'picture'] : ['icon', 'picture', 'picture'],
  );

  protected readonly look = computed(() => actionLook(this.request()?.type ?? -1));
  protected readonly image = computed(() => requestTypeImage(this.request()?.type ?? -1));
  protected readonly header = computed(() => itemHeader(this.request()!));
  protected readonly submitter = computed(() => nameOfUser(this.request()?.submittingUser));
  protected readonly target = computed(() => targetName(this.request()!));
  protected readonly age = computed(() => {
    const date = this.request()?.submitDate ?? '';
    return { text: convertToDateAgo(date), color: ageColor(date) };
  });

  /** Only the first card shows how risky the person is and which accounts they have. */
  protected readonly cards = computed(() => {
    const { targetUser, submittingUser } = this.request()!;
    const cards = [
      { user: targetUser, title: 'FOR USER' },
      { user: submittingUser, title: 'REQUESTED BY' },
    ];
    if (this.selectedView() === 'Requestor') cards.reverse();
    return cards
      .map(({ user, title }, index) => ({
        user,
        options: { title, ignoreRisk: index > 0, ignoreConnectors: index > 0 },
      }))
      .filter(({ user }) => user?.userId);
  });

  constructor() {
    addIcons({
      addCircle,
      checkmarkCircle,
      chevronForwardOutline,
      closeCircle,
      ellipseOutline,
      eyeOutline,
      flag,
      refreshCircle,
      removeCircle,
    });
  }
}
