import {
  Component,
  computed,
  effect,
  inject,
  signal,
  viewChild,
  type ElementRef,
} from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { addIcons } from 'ionicons';
import { add, closeOutline } from 'ionicons/icons';
import { map } from 'rxjs';
import { GssService } from '../../core/api/groups/gss.service';
import { LcmService } from '../../core/api/users/lcm.service';
import { userKey, unidentifiedText, type UserRow } from '../../core/api/users/user-record';
import { PhoneShell } from '../../core/device/phone-shell';
import { preload } from '../../core/events/preload';
import { onUnknownOutcome } from '../../core/events/record-changes';
import { DialogService } from '../../core/feedback/dialog.service';
import { UtilityService } from '../../core/feedback/utility.service';
import { pageResource } from '../../core/http/page-resource';
import { personKey } from '../../core/session/access-token';
import { LoadFailedComponent } from '../../shared/list/load-failed.component';
import { ScrollToHideDirective } from '../../shared/list/scroll-to-hide.directive';
import { SearchFieldComponent } from '../../shared/list/search-field.component';
import { GssUserListComponent } from '../../shared/people/choose/gss-user-list.component';
import { accountOf, nameOf } from '../../shared/people/person-name';
import { LifecycleFlow } from '../lifecycle-flow';
import {
  directReportChanges,
  directReportsFilter,
  noChangeError,
  withoutUsers,
} from './report-change';

type Step = 'Current' | 'Add' | 'Remove';

const loadReview = () =>
  import('./direct-reports-review.modal').then((m) => m.DirectReportsReviewModal);

/**
 * Page for changing a user's direct reports. In the "Add" and "Remove" steps, the user selects
 * changes and confirms them with the step's button. The changes are sent only after a review.
 */
@Component({
  selector: 'app-direct-reports',
  imports: [
    GssUserListComponent,
    IonButton,
    IonContent,
    IonFooter,
    IonHeader,
    IonIcon,
    IonToolbar,
    LoadFailedComponent,
    ScrollToHideDirective,
    SearchFieldComponent,
  ],
  templateUrl: './direct-reports.page.html',
  styles: `
    h1 {
      outline: 0;
    }
  `,
})
export class DirectReportsPage {
  private readonly dialogs = inject(DialogService);
  private readonly gss = inject(GssService);
  private readonly lcm = inject(LcmService);
  private readonly utility = inject(UtilityService);
  protected readonly isPhone = inject(PhoneShell).isPhone;
  private readonly searchField = viewChild.required(SearchFieldComponent);
  private readonly content = viewChild.required(IonContent);
  private readonly title = viewChild.required<ElementRef<HTMLElement>>('title');

  private readonly flow: LifecycleFlow = new LifecycleFlow({
    isPastFirstStep: () => this.step() !== 'Current',
    goBack: () => this.goToStep('Current'),
  });
  protected readonly account = computed(() => accountOf(this.flow.person()));
  protected readonly step = this.flow.draft.field<Step>('step', () => 'Current');
  protected readonly searchInput = this.flow.resetForEachPerson(() => '');
  protected readonly isSearchFocused = signal(false);

  protected readonly currentReports = pageResource({
    params: this.flow.person,
    load: ({ domain, userId }) =>
      this.lcm.getUserDirectReports(domain, userId).pipe(map((users) => [...users])),
    hidesErrorDialog: true,
  });
  /**
   * Users to add and to remove, from the completed steps. Only these changes are stored, not the
   * resulting list, because other users may change the direct reports too.
   */
  private readonly added = this.flow.draft.field<UserRow[]>('added', () => []);
  private readonly removed = this.flow.draft.field<UserRow[]>('removed', () => []);
  private readonly remainingReports = computed(() =>
    withoutUsers(this.currentReports.value() ?? [], this.removed()),
  );
  private readonly reportsBeforeStep = computed(() => [
    ...this.remainingReports(),
    ...withoutUsers(this.added(), this.currentReports.value() ?? []),
  ]);
  private readonly markedUsers = this.flow.draft.field<UserRow[]>('marked', () => []);
  /** The direct reports as they will be after the user presses the step's button. */
  private readonly reportsAfterStep = computed(() =>
    this.step() === 'Add'
      ? [...this.reportsBeforeStep(), ...this.markedUsers()]
      : withoutUsers(this.reportsBeforeStep(), this.markedUsers()),
  );
  private readonly change = computed(() =>
    directReportChanges(this.currentReports.value() ?? [], this.reportsAfterStep()),
  );

  /**
   * Number of direct reports in the page title:
   *
   * - "Add" includes the users selected for adding.
   * - "Remove" still includes the users selected for removal, until the user confirms the step.
   * - "Current" omits the users to add, because `pendingText` displays their number.
   */
  protected readonly count = computed(
    () =>
      ({
        Current: this.remainingReports(),
        Add: this.reportsAfterStep(),
        Remove: this.reportsBeforeStep(),
      })[this.step()].length,
  );
  protected readonly selected = computed(
    () =>
      this.change()[this.step() === 'Add' ? 'directReportGuidsToAdd' : 'directReportGuidsToRemove']
        .length,
  );

  /**
   * Text with the number of changes that haven't been sent yet, so that users don't think that the
   * changes are saved.
   */
  protected readonly pendingText = computed(() => {
    const { directReportGuidsToAdd, directReportGuidsToRemove } = this.change();
    const counts = {
      added: directReportGuidsToAdd.length,
      removed: directReportGuidsToRemove.length,
    };
    return Object.entries(counts)
      .filter(([, count]) => count)
      .map(([changeType, count]) => `${count} to be ${changeType}`)
      .join(', ');
  });

  private readonly availableUsers = pageResource({
    params: () => (this.step() === 'Add' ? { search: this.searchInput() } : undefined),
    load: ({ search }) => this.findUsers(search),
  });
  /**
   * The data that the current step displays. If the current direct reports fail to load, every step
   * shows that error, because no step can be completed without them.
   */
  protected readonly activeResource = computed(() =>
    this.step() === 'Add' && !this.currentReports.failure()
      ? this.availableUsers
      : this.currentReports,
  );
  protected readonly displayedUsers = computed(() => {
    const marked = new Set(this.markedUsers().map(userKey));
    const users =
      this.step() === 'Add'
        ? (this.availableUsers.value() ?? [])
        : directReportsFilter(this.reportsBeforeStep(), this.searchInput());
    return users.map((user) => ({ ...user, isSelected: marked.has(userKey(user)) }));
  });

  constructor() {
    addIcons({ add, closeOutline });
    preload(loadReview);
    onUnknownOutcome(this.currentReports.reload);
    effect(() => {
      this.flow.person();
      this.searchField().reset();
    });
  }

  private findUsers(search: string) {
    const { domain, userId } = this.flow.target();
    const guids = this.reportsAfterStep().flatMap(({ objectGUID }) => objectGUID || []);
    // Hide the loading overlay during a search, because it would take the focus from the search
    // field.
    const showLoader = !this.isSearchFocused();
    return this.gss
      .getAvailableUsers(1, undefined, search, guids, 1, '', showLoader)
      .pipe(
        map(({ userList }) =>
          userList.filter(
            (user) => personKey(user.domain, user.userId) !== personKey(domain, userId),
          ),
        ),
      );
  }

  protected goToStep(step: Step) {
    this.searchField().reset();
    this.searchInput.set('');
    this.markedUsers.set([]);
    this.step.set(step);
    void this.content().scrollToTop();
    // The focused button was removed together with its step, so focus the title.
    this.title().nativeElement.focus();
  }

  protected toggle(user: UserRow) {
    this.markedUsers.update((marked) => [
      ...withoutUsers(marked, [user]),
      ...(user.isSelected ? [user] : []),
    ]);
  }

  protected applyStep() {
    const unidentifiedUser = this.markedUsers().find(({ objectGUID }) => !objectGUID);
    // Users without a GUID can't be added or removed, because the server identifies them by it.
    if (unidentifiedUser) {
      return this.utility.displayErrorAlert(unidentifiedText(nameOf(unidentifiedUser)));
    }
    const [present, wanted] = [this.currentReports.value() ?? [], this.reportsAfterStep()];
    this.added.set(withoutUsers(wanted, present));
    this.removed.set(withoutUsers(present, wanted));
    return this.goToStep('Current');
  }

  protected async review() {
    const guidsToChange = this.change();
    const error = noChangeError(guidsToChange);
    if (error) return this.utility.displayErrorAlert(error);
    const inputs = { flow: this.flow, guidsToChange };
    await this.dialogs.open('Review direct reports', loadReview, inputs, { animated: false });
  }
}
