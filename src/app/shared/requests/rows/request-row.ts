import { NgTemplateOutlet } from '@angular/common';
import {
  booleanAttribute,
  computed,
  Directive,
  inject,
  input,
  output,
  type Signal,
} from '@angular/core';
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
import type { RequestUser } from '../../../core/api/approver/request-record';
import { ToastService } from '../../../core/feedback/toast.service';
import { UserSummaryAuthType } from '../../../core/constants/user-summary-auth-type';
import { HelpPopoverComponent } from '../../people/card/help-popover.component';
import {
  UserSummaryComponent,
  type UserSummaryOptions,
} from '../../people/card/user-summary.component';
import { picturesFor } from '../../people/pictures-for';
import { pastTense } from '../deciding/action-labels';
import type { ViewBy, ViewMode } from '../lists/views';

interface PersonOfRow {
  user: RequestUser;
  options: UserSummaryOptions;
}

/** Data that a row displays, independent of the type of its record. */
export interface RowContent {
  title: string;
  /**
   * Whether the "Details" layout omits the text that says what the approver has to do, and shows
   * only the users' cards.
   */
  hidesAction?: boolean;
  isRead: boolean;
  isFlagged: boolean;
  /** Icon, defined by its name or by its URL. */
  icon: { name?: string; src?: string; color?: string };
  /** Decision that the icon represents, or "Undecided". A tap on the icon shows this text. */
  decision?: string;
  /** Line below the title, with a label such as "Campaign:". */
  subject?: { label: string; text: string };
  /** Attributes of the account in the target system, displayed as "Mapped properties". */
  properties?: { attributeName: string; attributeValue?: string | null }[];
  /** Whether the user has no permission to decide on the record. */
  isViewOnly?: boolean;
  /**
   * Whether the user doesn't have to decide on the record. If a request was approved for a later
   * date, administrators can still stop it.
   */
  needsNoDecision?: boolean;
  /**
   * Whether the title is also a button on the record's own page. By default, it's plain text there.
   */
  opensFromPageHeader?: boolean;
  /** Lines about the requester and the target user, for the "List" layout. */
  peopleLines: string[];
  /** Icon of the request type: a file name under assets/images/svg/main-menu/. */
  image: string;
  age?: { text: string; color: string };
  /** Users whose cards are displayed above the required action, in the "Details" layout. */
  peopleAbove: PersonOfRow[];
  /** Users whose cards are displayed below the required action, in the "Details" layout. */
  peopleBelow: PersonOfRow[];
}

/**
 * Returns two lists, in the order of the selected view: one with the card of the target user, and
 * one with the card of the requester. If a user is unknown, their list is empty. Only the first
 * card can show the user's risk and accounts.
 */
export function peopleOfRow(
  { submittingUser, targetUser }: { submittingUser?: RequestUser; targetUser?: RequestUser },
  view: ViewBy,
  isBrief = false,
  isKnown = ({ userId }: RequestUser) => !!userId,
): PersonOfRow[][] {
  const people = [
    { user: targetUser, title: 'FOR USER' },
    { user: submittingUser, title: 'REQUESTED BY' },
  ];
  if (view === 'Requestor') people.reverse();
  return people.map(({ user, title }, index) => {
    const ignored = isBrief || index > 0;
    const options = { title, ignoreRisk: ignored, ignoreConnectors: ignored };
    return user && isKnown(user) ? [{ user, options }] : [];
  });
}

/** Components and directives that `request-row.html` uses. */
export const rowParts = [
  HelpPopoverComponent,
  IonIcon,
  IonSkeletonText,
  NgTemplateOutlet,
  UserSummaryComponent,
];

/**
 * Base class for the row of a request in a list. Each type of record has its own component, which
 * provides the data for the shared template.
 */
@Directive()
export abstract class RequestRow<Request> {
  private readonly toasts = inject(ToastService);

  readonly request = input<Request>();
  /** Other users who have the request open. Their names are separated by line breaks. */
  readonly views = input<{ count?: number; viewers?: string }>();
  /** What comes first in the row if `viewMode` is "Details". */
  readonly selectedView = input<ViewBy>('Action Required');
  /** Layout of the row: "List" or "Details". */
  readonly viewMode = input<ViewMode>('List');
  /**
   * Shows a selection circle instead of the status icons, such as "Unread" and "Flagged". Rows of
   * access reviews keep these icons, and also show an earlier decision, so that users don't overrule
   * it by accident.
   */
  readonly selectMode = input(false, { transform: booleanAttribute });
  readonly isSelected = input(false, { transform: booleanAttribute });
  /** Whether the row can't be selected together with the rows that are already selected. */
  readonly isDisabled = input(false);
  /**
   * Whether the row is the header of the record's own page. There, a tap on the row doesn't open
   * the record.
   */
  readonly isPageHeader = input(false, { transform: booleanAttribute });
  /** Whether the record no longer needs a decision, so that no action is required. */
  readonly isDecided = input(false);
  readonly loadingMode = input(false, { transform: booleanAttribute });
  readonly loadingItems = input(1);
  /**
   * Whether tapping a user's card opens the user's details. If false, the tap opens or selects the
   * row.
   */
  readonly propagateUserPage = input(true);
  readonly selected = output<Request>();

  /** Data that the template displays. Only read if `request` is defined. */
  protected abstract readonly facts: Signal<RowContent>;

  /**
   * Earlier decision in words, such as "Approved". Empty unless rows are being selected. There, its
   * icon alone would look like a second selection mark.
   */
  protected readonly earlierDecision = computed(() => {
    const { decision } = this.facts();
    return this.selectMode() && decision && decision !== 'Undecided' ? pastTense(decision) : '';
  });
  /**
   * Accessible name of the title. Also contains the names of the users, because several rows can
   * have the same title, and users of screen readers can jump from title to title.
   */
  protected readonly name = computed(() => {
    const { title, subject, peopleLines } = this.facts();
    return [title || 'Request', this.earlierDecision(), subject?.text, ...peopleLines]
      .filter(Boolean)
      .join(', ');
  });
  protected readonly authType = UserSummaryAuthType.APPROVER;
  protected readonly placeholders = computed(() => Array.from({ length: this.loadingItems() }));
  protected readonly isPeopleFirst = computed(() => this.selectedView() !== 'Action Required');
  protected readonly blocks = computed(() =>
    this.isPeopleFirst() ? ['picture', 'icon', 'picture'] : ['icon', 'picture', 'picture'],
  );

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
    picturesFor(() => {
      if (!this.request() || this.viewMode() === 'List') return [];
      const { peopleAbove, peopleBelow } = this.facts();
      return [...peopleAbove, ...peopleBelow].map(({ user }) => user);
    });
  }

  protected openTitle(request: Request) {
    this.selected.emit(request);
  }

  /** Shows the meaning of a decision icon as text. */
  protected presentToast(tap: Event, decision: string) {
    tap.stopPropagation();
    void this.toasts.present(`Action: ${decision}`, [], 3000);
  }
}
