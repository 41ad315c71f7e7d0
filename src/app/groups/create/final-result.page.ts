/*
 * Shows a summary of the group collected by the earlier wizard steps and sends the request that
 * creates it. Each time the page is entered, it copies the owners, members and nested groups from
 * the stored draft into one signal, and the displayed lists derive from that copy and from the
 * group's properties. Creation runs in a fixed order: check the people, ask for the workflow,
 * submit, delete the draft, show the outcome, leave the wizard. Deleting the draft has to come
 * before leaving, because the draft only leaves a wizard whose properties are gone.
 */
import { Component, computed, inject, signal, viewChild } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { addIcons } from 'ionicons';
import { chevronForward, chevronUp } from 'ionicons/icons';
import { firstValueFrom, map } from 'rxjs';
import { GssService } from '../../core/api/groups/gss.service';
import { logoutSignal } from '../../core/events/logout-signal';
import { UtilityService } from '../../core/feedback/utility.service';
import { toDateString } from '../../core/formats/dates';
import { pageResource } from '../../core/http/page-resource';
import { throwIfRefused, Refusal } from '../../core/http/outcome';
import { pageAction } from '../../core/http/page-action';
import { MessageConstants } from '../../core/constants/message-constants';
import { GroupMembershipListComponent } from '../../shared/groups/group-membership-list.component';
import { SearchFieldComponent } from '../../shared/list/search-field.component';
import { GssUserListComponent } from '../../shared/people/choose/gss-user-list.component';
import { WorkflowChoice } from '../../shared/requests/deciding/workflow-choice';
import { GroupTitleBarComponent } from '../group-title-bar.component';
import { wizardStepProperties } from './choosing-step';
import { createGroupArguments, missingPeopleError, type GroupSelection } from './group-creation';
import { GroupDraft } from './group-draft';
import { WizardStepsComponent } from './wizard-steps.component';

/**
 * `as const` keeps the ids as literal types, so `openSection` accepts only these four ids.
 */
const sections = [
  { id: 'info', title: 'Group Info' },
  { id: 'owners', title: 'Group Owners' },
  { id: 'members', title: 'Group Member' },
  { id: 'nested-groups', title: 'Nested Groups' },
] as const;

/** Last step of the wizard for a new group: a summary, and the button that creates the group. */
@Component({
  selector: 'app-final-result',
  imports: [
    GroupMembershipListComponent,
    GroupTitleBarComponent,
    GssUserListComponent,
    IonContent,
    IonHeader,
    IonIcon,
    IonToolbar,
    SearchFieldComponent,
    WizardStepsComponent,
  ],
  templateUrl: './final-result.page.html',
})
export class FinalResultPage {
  protected readonly draft = inject(GroupDraft);
  private readonly gss = inject(GssService);
  private readonly utility = inject(UtilityService);
  private readonly workflow = inject(WorkflowChoice);
  private readonly untilLogout = logoutSignal();
  /**
   * Undefined while the view has no search field, for example before the first rendering.
   */
  private readonly searchField = viewChild(SearchFieldComponent);

  protected readonly toDateString = toDateString;
  /**
   * Keeps the last known properties after the draft is deleted, so the summary still has values
   * while the outcome is shown.
   */
  protected readonly properties = wizardStepProperties('Groups');
  protected readonly creating = pageAction(() => this.properties().groupNameWithPrefix);
  protected readonly selection = signal<GroupSelection>({
    owners: [],
    members: [],
    memberships: [],
  });
  protected readonly openSection = signal<(typeof sections)[number]['id'] | undefined>('info');
  private readonly searchText = signal('');
  /**
   * Whether the user can create groups without an approval. While this information is loading, or
   * if it fails to load, the user can only request the group.
   */
  private readonly adminRights = pageResource({
    hidesErrorDialog: true,
    // Only the exact answer `true` counts as admin. Any other value, even a truthy one, gives
    // false.
    load: () =>
      this.gss.checkGrAdmin().pipe(map((answer: unknown) => ({ isAdmin: answer === true }))),
  });

  /**
   * Leaves out the nested groups if none are selected, because a length of 0 is falsy.
   */
  protected readonly sections = computed(() =>
    sections.filter(({ id }) => id !== 'nested-groups' || this.selection().memberships.length),
  );
  /**
   * A start that is in the past or can't be parsed is shown as today's date with "Now", because
   * comparing NaN gives false.
   */
  protected readonly facts = computed(() => {
    const group = this.properties();
    const startsLater = Date.parse(group.startDateTime) > Date.now();
    return [
      ['Name:', group.groupNameWithPrefix],
      ['Group Type:', group.selectedGroupType.groupTypeDesc],
      ['Connector:', group.selectedConnector.connectorName],
      ['Container:', group.selectedOU.canonicalName],
      ['Description:', group.groupDescription],
      ['Justification:', group.justification],
      [
        'Start:',
        startsLater ? toDateString(group.startDateTime) : `${new Date().toLocaleDateString()} Now`,
      ],
      ['End:', toDateString(group.expirationDateTime)],
    ];
  });
  /**
   * Ignores case and checks each field separately, so "har" finds users of the domain HARBOR.
   * Missing fields count as empty text, and an empty search matches all members.
   */
  protected readonly filteredMembers = computed(() => {
    const searchText = this.searchText().toLowerCase();
    return this.selection().members.filter(({ userId, displayName, domain }) =>
      [userId, displayName, domain].some((text) => (text ?? '').toLowerCase().includes(searchText)),
    );
  });
  /**
   * Adds the flag to copies, so the groups in `selection`, which are sent to the server, stay
   * unchanged.
   */
  protected readonly nestedGroups = computed(() =>
    this.selection().memberships.map((group) => ({ ...group, showGroup: true })),
  );

  constructor() {
    addIcons({ chevronForward, chevronUp });
  }

  /**
   * Ionic can keep a page alive and show it again without constructing it, so the draft is read
   * here and not in the constructor.
   */
  ionViewWillEnter() {
    const { draft } = this;
    this.selection.set({
      owners: draft.owners(),
      members: draft.members(),
      memberships: draft.memberships(),
    });
    this.openSection.set('info');
    this.searchText.set('');
    this.searchField()?.reset();
  }

  /** Filters the members, and opens their section so that the results are visible. */
  protected filterFinalResultMemberData(text: string) {
    // Clearing the text leaves the open section as it is.
    this.searchText.set(text);
    if (text) this.openSection.set('members');
  }

  /**
   * An arrow function, so `this` stays bound when the function is passed on as a callback.
   */
  protected readonly createGroup = async () => {
    // Obtained before the first `await`, so that a logout during any of the later waits is noticed
    // at the end.
    const session = this.untilLogout();
    const missingPeopleText = missingPeopleError(this.selection());
    if (missingPeopleText) throw new Refusal(missingPeopleText);
    // While the rights are unknown, the value is undefined and false is passed. The answer
    // undefined ends the function without a request.
    const asAdmin = await this.workflow.ask(!!this.adminRights.value()?.isAdmin);
    if (asAdmin === undefined) return;

    const properties = this.properties();
    const creation = createGroupArguments(properties, this.selection(), asAdmin);
    const call = this.gss.submitCreateRequestGroup(...creation).pipe(this.draft.trackCreation());
    // If the call fails, the function ends here and the draft stays stored, so the user's
    // selection isn't lost.
    const reply = throwIfRefused(await firstValueFrom(call));
    // Passes the same properties that were sent, so a different group that was started during the
    // request keeps its draft.
    this.draft.finish(properties);
    this.gss.updateGroups = true;
    const text = MessageConstants.SUCCESSFULLY_CREATED_GROUP;
    // Without admin rights in use, a response code other than 0 marks the result as a request.
    // With them, it is never one.
    const isRequest = !asAdmin && reply.responseCode !== 0;
    await this.creating.showOutcome(this.workflow.outcomeText(text, isRequest));
    if (!session.aborted) await this.draft.leaveFinishedWizard();
  };
}
