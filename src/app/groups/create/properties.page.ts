import { Component, computed, inject, signal } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonInput } from '@ionic/angular/ion-input';
import { IonTextarea } from '@ionic/angular/ion-textarea';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { forkJoin, map, switchMap, tap, throwError } from 'rxjs';
import { GssService } from '../../core/api/groups/gss.service';
import { onBack } from '../../core/events/on-screen';
import { isNeverDate, minDate, toIsoString } from '../../core/formats/dates';
import { loaded } from '../../core/http/loaded';
import { acceptedChange, acceptedReply, Refusal } from '../../core/http/outcome';
import { sending } from '../../core/http/sending';
import { AuthService } from '../../core/session/auth.service';
import { QuillonDatepickerComponent } from '../../shared/dates/quillon-datepicker.component';
import { PickListComponent } from '../../shared/forms/pick-list.component';
import { LoadFailedComponent } from '../../shared/list/load-failed.component';
import { GroupTitleBarComponent } from '../group-title-bar.component';
import { GroupDraft, type Step } from './group-draft';
import {
  choicesOf,
  fittedChoices,
  fittedEnd,
  lifespanOf,
  verifyGroupInfo,
  type CheckedProperties,
  type GroupConnector,
  type GroupProperties,
} from './group-properties';
import { WizardStepsComponent } from './wizard-steps.component';

/** The wizard's first step: where the group is to lie, its name and its life span. */
@Component({
  selector: 'app-create-properties',
  imports: [
    GroupTitleBarComponent,
    IonContent,
    IonHeader,
    IonInput,
    IonTextarea,
    IonToolbar,
    LoadFailedComponent,
    PickListComponent,
    QuillonDatepickerComponent,
    WizardStepsComponent,
  ],
  templateUrl: './properties.page.html',
})
export class PropertiesPage {
  private readonly auth = inject(AuthService);
  private readonly draft = inject(GroupDraft);
  private readonly gss = inject(GssService);
  private readonly checking = sending();

  protected readonly properties = signal(this.draft.begin());
  protected readonly now = signal(toIsoString(new Date()));
  /** The connector whose details are loaded, once the list has confirmed it. A new one brings its presets. */
  private readonly inUse = signal<{ id: number; isNew: boolean } | undefined>(undefined);
  private isEndChosen = false;
  /** What was chosen for the connectors that were left. Whoever returns to one finds it again. */
  private readonly former = new Map<number, Partial<GroupProperties>>();
  private wasLeft = false;

  private readonly connectors = loaded({
    load: () =>
      this.gss.getGrConnectors().pipe(
        map((reply): GroupConnector[] => acceptedReply(reply).connectorList),
        tap((list) => {
          const id = this.properties().selectedConnector?.connectorID;
          this.setConnector(list.find(({ connectorID }) => connectorID === id) ?? list.at(0));
        }),
      ),
  });
  private readonly choices = loaded({
    params: this.inUse,
    load: ({ id, isNew }) =>
      forkJoin([this.gss.getOULevel(id, ''), this.gss.getConnectorGroupTypes(id)]).pipe(
        map(([ous, types]) =>
          choicesOf(acceptedReply(ous).ouList, acceptedReply(types).groupTypeList),
        ),
        tap((choices) => this.fit(fittedChoices(this.properties(), choices, isNew))),
      ),
  });
  protected readonly lifespan = loaded({
    params: this.inUse,
    isQuiet: true,
    load: ({ id }) =>
      this.gss.GetGroupLifeSpanDetails(id).pipe(
        map((reply) => lifespanOf(reply.grMaxDaysExpiration, reply.grAllowGroupWithNoExpireDate)),
        tap((lifespan) => {
          const chosen = this.isEndChosen ? this.properties().expirationDateTime : undefined;
          this.fit({ expirationDateTime: fittedEnd(chosen, lifespan) });
        }),
      ),
  });
  protected readonly failed = computed(() =>
    [this.connectors, this.choices].find(({ failure }) => failure()),
  );

  protected readonly connectorOptions = computed(() =>
    listed(this.connectors.value(), this.properties().selectedConnector).map((value) => ({
      value,
      text: value.connectorName,
      picture: this.auth.baseUrl && value.imagePath && this.auth.baseUrl + value.imagePath,
    })),
  );
  protected readonly containerOptions = computed(() =>
    listed(this.choices.value()?.containers, this.properties().selectedOU).map((value) => ({
      value,
      text: value.canonicalName,
    })),
  );
  protected readonly typeOptions = computed(() =>
    listed(this.choices.value()?.types, this.properties().selectedGroupType).map((value) => ({
      value,
      text: value.groupTypeDesc,
    })),
  );

  constructor() {
    onBack('/mainmenu');
  }

  ionViewWillEnter() {
    // The first time, all of this is new, and the connectors may be here already.
    if (!this.wasLeft) return;
    this.properties.set(this.draft.begin());
    this.now.set(toIsoString(new Date()));
    this.former.clear();
    this.inUse.set(undefined);
  }

  ionViewWillLeave() {
    this.wasLeft = true;
    this.checking.stop();
  }

  /** What the person enters. */
  protected edit(changes: Partial<GroupProperties>) {
    this.fit(changes);
    this.draft.keepTyped(this.properties());
  }

  /** What follows from the answers. */
  private fit(changes: Partial<GroupProperties>) {
    this.properties.update((properties) => ({ ...properties, ...changes }));
  }

  protected setEnd(date: string | null | undefined) {
    this.isEndChosen = true;
    this.edit({ expirationDateTime: date || minDate() });
  }

  protected chooseConnector(connector: GroupConnector | undefined) {
    this.setConnector(connector);
    this.edit({});
  }

  private setConnector(selectedConnector: GroupConnector | undefined) {
    const id = selectedConnector?.connectorID;
    const { selectedOU, selectedGroupType, expirationDateTime, ...before } = this.properties();
    const formerId = before.selectedConnector?.connectorID;
    const isNew = id !== formerId;
    if (isNew && formerId !== undefined) {
      const end = this.isEndChosen && { expirationDateTime };
      this.former.set(formerId, { selectedOU, selectedGroupType, ...end });
    }
    const chosen = isNew && id !== undefined ? this.former.get(id) : undefined;
    // A container of the former connector must not be sent, also when the new one's never come.
    this.fit({ selectedConnector, ...(isNew && { selectedOU: undefined, ...chosen }) });
    if (id === this.inUse()?.id) return;
    this.isEndChosen = chosen ? !!chosen.expirationDateTime : !isNew;
    this.inUse.set(id === undefined ? undefined : { id, isNew: isNew && !chosen });
  }

  protected async verifyInfoAndContinue(step: Step) {
    if (await this.checking.run(() => this.verify(this.properties()))) {
      await this.draft.goToPage(step);
    }
  }

  /** Stores the properties once this page and the server have nothing against them. */
  private verify(properties: GroupProperties) {
    const missing = verifyGroupInfo(properties);
    if (missing) return throwError(() => new Refusal(missing));
    // While it is being typed it keeps its blanks: another word may follow.
    const groupName = properties.groupName.trim();
    const checked = { ...properties, groupName } as CheckedProperties;
    const { justification, selectedOU, startDateTime: start, expirationDateTime: end } = checked;
    const { connectorID } = checked.selectedConnector;
    const { groupType } = checked.selectedGroupType;
    return this.gss
      .verifyPotentialGroup(connectorID, groupType, groupName, justification, selectedOU)
      .pipe(
        // A check that says nothing has checked nothing.
        map((reply) => acceptedChange(reply).groupNameWithPrefix || groupName),
        switchMap((groupNameWithPrefix) =>
          this.gss.verifyPotentialGroupLifeSpan(connectorID, start, end, isNeverDate(end)).pipe(
            map((reply) => acceptedChange(reply)),
            tap(() => this.draft.storeProperties({ ...checked, groupNameWithPrefix })),
          ),
        ),
      );
  }
}

/** While a list isn't here, its field still shows what was chosen, since that is what would be sent. */
function listed<Value>(list: Value[] | undefined, chosen: Value | undefined) {
  return list ?? (chosen ? [chosen] : []);
}
