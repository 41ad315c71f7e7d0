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
import type { ViewBy, ViewMode } from '../lists/views';

interface PersonOfRow {
  user: RequestUser;
  options: UserSummaryOptions;
}

/** What a row says, whatever the record behind it looks like. */
export interface RowFacts {
  title: string;
  /** The "Details" layout has only the people. */
  hidesAction?: boolean;
  isRead: boolean;
  isFlagged: boolean;
  /** An icon by its name or its address. */
  look: { name?: string; src?: string; color?: string };
  /** The decision that the icon stands for. A tap on it says so in words. */
  decision?: string;
  /** A line under the title, after a word that says what it is. */
  subject?: { label: string; text: string };
  /** The account as its own system describes it. */
  properties?: { attributeName: string; attributeValue?: string | null }[];
  /** Nothing can be decided on it. */
  isViewOnly?: boolean;
  /** In `selectMode`, its marks stay beside the circle. */
  keepsMarks?: boolean;
  /** Its title leads somewhere also as the head of its own page. */
  opensFromPageHeader?: boolean;
  /** Who asks and for whom, in the "List" layout. */
  who: string[];
  /** A file under assets/images/svg/main-menu/. */
  image: string;
  age?: { text: string; color: string };
  /** Those whose cards stand above the action, and below it. */
  peopleAbove: PersonOfRow[];
  peopleBelow: PersonOfRow[];
}

/**
 * The two people of a request in the order in which the view names them; an empty place for one who isn't known.
 * At most the first card shows how risky the person is and which accounts they have.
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

/** What `request-row.html` is made of. */
export const rowParts = [
  HelpPopoverComponent,
  IonIcon,
  IonSkeletonText,
  NgTemplateOutlet,
  UserSummaryComponent,
];

/**
 * One request in a list: short, or with the cards of who asks and for whom. Each kind of record has a component
 * of its own, which gives the facts to the template that they share.
 */
@Directive()
export abstract class RequestRow<Request> {
  private readonly toasts = inject(ToastService);

  readonly request = input<Request>();
  /** Who else is looking at it; the names are joined by line breaks. */
  readonly views = input<{ count?: number; viewers?: string }>();
  readonly selectedView = input<ViewBy>('Action Required');
  readonly viewMode = input<ViewMode>('List');
  /** A circle to choose the row takes the place of its marks. */
  readonly selectMode = input(false, { transform: booleanAttribute });
  readonly isSelected = input(false, { transform: booleanAttribute });
  /** It can't be chosen beside what is. */
  readonly isDisabled = input(false);
  /** On top of the request's own page it leads nowhere. */
  readonly isPageHeader = input(false, { transform: booleanAttribute });
  /** Draws placeholders instead of a request. */
  readonly loadingMode = input(false, { transform: booleanAttribute });
  readonly loadingItems = input(1);
  /** Whether a tap on a person opens their page. */
  readonly propagateUserPage = input(true);
  readonly selected = output<Request>();

  /** Read only while there is a request. */
  protected abstract readonly facts: Signal<RowFacts>;

  /** Whoever goes from title to title by ear tells rows of one title apart by this. */
  protected readonly name = computed(() => {
    const { title, subject, who } = this.facts();
    return [title || 'Request', subject?.text, ...who].filter(Boolean).join(', ');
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

  /** Says in words what the picture of a decision means. */
  protected presentToast(tap: Event, decision: string) {
    tap.stopPropagation();
    void this.toasts.present(`Action: ${decision}`, [], 3000);
  }
}
