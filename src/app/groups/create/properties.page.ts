import { Component, computed, ElementRef, inject, signal } from '@angular/core';
import { toObservable } from '@angular/core/rxjs-interop';
import { IonContent } from '@ionic/angular/ion-content';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonInput } from '@ionic/angular/ion-input';
import { IonTextarea } from '@ionic/angular/ion-textarea';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { first, forkJoin, map, switchMap, tap } from 'rxjs';
import { GssService } from '../../core/api/groups/gss.service';
import { onBackButton } from '../../core/events/on-screen';
import { UtilityService } from '../../core/feedback/utility.service';
import { isNeverDate, minDate, toIsoString } from '../../core/formats/dates';
import { pageResource } from '../../core/http/page-resource';
import { throwIfRefused } from '../../core/http/outcome';
import { pageAction } from '../../core/http/page-action';
import { AuthService } from '../../core/session/auth.service';
import { QuillonDatepickerComponent } from '../../shared/dates/quillon-datepicker.component';
import { PickListComponent } from '../../shared/forms/pick-list.component';
import { LoadFailedComponent } from '../../shared/list/load-failed.component';
import { GroupTitleBarComponent } from '../group-title-bar.component';
import { GroupDraft, type GroupStep } from './group-draft';
import {
  placementOptions,
  emptyProperties,
  matchingPlacement,
  allowedExpirationDate,
  createLifespan,
  findMissingField,
  type CompleteGroupProperties,
  type GroupSystem,
  type GroupProperties,
  type RequiredField,
} from './group-properties';
import { WizardStepsComponent } from './wizard-steps.component';

/**
 * Values that depend on the connector. The previous connector's values are removed immediately.
 * Otherwise, they would be sent if those of the new connector fail to load.
 */
const emptySystemValues = {
  selectedOU: undefined,
  selectedGroupType: undefined,
  expirationDateTime: '',
};

/** First step of the wizard for a new group: container, name, type and expiration. */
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
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly gss = inject(GssService);
  private readonly utility = inject(UtilityService);
  private readonly checking = pageAction();

  /**
   * Fields that the user has filled in. All other fields are set to their default values each time
   * the page opens.
   */
  private enteredProperties = this.draft.loadEnteredProperties();
  protected readonly properties = signal(this.initialProperties());
  protected readonly now = signal(toIsoString(new Date()));
  /** ID of the selected connector. Undefined until the list of connectors has loaded. */
  private readonly loadedSystemId = signal<number | undefined>(undefined);
  /**
   * Container, group type and expiration that the user has entered for each connector. They are
   * restored if the user selects the connector again.
   */
  private readonly earlierEntries = new Map<number | undefined, Partial<GroupProperties>>();
  private wasLeft = false;

  private readonly connectors = pageResource({
    load: () =>
      this.gss.getGrConnectors().pipe(
        map(({ connectorList }): GroupSystem[] => connectorList),
        tap((list) => {
          const id = this.enteredProperties.selectedConnector?.connectorID;
          this.setConnector(list.find(({ connectorID }) => connectorID === id) ?? list.at(0));
        }),
      ),
  });
  private readonly placementOptions = pageResource({
    params: this.loadedSystemId,
    load: (id) =>
      forkJoin([this.gss.getOULevel(id, ''), this.gss.getConnectorGroupTypes(id)]).pipe(
        map(([{ ouList }, { groupTypeList }]) => placementOptions(ouList, groupTypeList)),
        tap((choices) => this.updateProperties(matchingPlacement(this.enteredProperties, choices))),
      ),
  });
  protected readonly lifespan = pageResource({
    params: this.loadedSystemId,
    load: (id) =>
      this.gss.GetGroupLifeSpanDetails(id).pipe(
        map((reply) =>
          createLifespan(reply.grMaxDaysExpiration, reply.grAllowGroupWithNoExpireDate),
        ),
        tap((lifespan) =>
          this.updateProperties({
            expirationDateTime: allowedExpirationDate(
              this.enteredProperties.expirationDateTime,
              lifespan,
            ),
          }),
        ),
      ),
  });
  private readonly isLoading = toObservable(
    computed(() =>
      [this.connectors, this.placementOptions, this.lifespan].some(({ isLoading }) => isLoading()),
    ),
  );
  protected readonly failedResource = computed(() =>
    [this.connectors, this.placementOptions, this.lifespan].find(({ failure }) => failure()),
  );

  protected readonly systemOptions = computed(() =>
    optionsWithSelected(this.connectors.value(), this.properties().selectedConnector).map(
      (value) => ({
        value,
        text: value.connectorName,
        picture: this.auth.baseUrl && value.imagePath && this.auth.baseUrl + value.imagePath,
      }),
    ),
  );
  protected readonly containerOptions = computed(() =>
    optionsWithSelected(
      this.placementOptions.value()?.containers,
      this.properties().selectedOU,
    ).map((value) => ({
      value,
      text: value.canonicalName,
    })),
  );
  protected readonly typeOptions = computed(() =>
    optionsWithSelected(
      this.placementOptions.value()?.types,
      this.properties().selectedGroupType,
    ).map((value) => ({
      value,
      text: value.groupTypeDesc,
    })),
  );

  constructor() {
    onBackButton('/mainmenu');
  }

  ionViewWillEnter() {
    // When the page opens for the first time, don't reset the fields. They already have their
    // initial values, and the connectors may have loaded.
    if (!this.wasLeft) return;
    this.enteredProperties = this.draft.loadEnteredProperties();
    this.properties.set(this.initialProperties());
    this.now.set(toIsoString(new Date()));
    this.earlierEntries.clear();
    this.loadedSystemId.set(undefined);
  }

  ionViewWillLeave() {
    this.wasLeft = true;
    this.checking.cancel();
  }

  /** Returns the stored properties, updated with the user's latest input. */
  private initialProperties(): GroupProperties {
    const storedProperties = this.draft.properties();
    return {
      ...emptyProperties(),
      ...storedProperties,
      ...emptySystemValues,
      ...this.enteredProperties,
    };
  }

  /** Applies and stores the user's input. */
  protected edit(changes: Partial<GroupProperties>) {
    this.updateProperties(changes);
    this.enteredProperties = { ...this.enteredProperties, ...changes };
    this.draft.saveEnteredProperties(this.enteredProperties);
  }

  /**
   * Changes the displayed properties without storing the changes as the user's input. Use this
   * method for default values.
   */
  private updateProperties(changes: Partial<GroupProperties>) {
    this.properties.update((properties) => ({ ...properties, ...changes }));
  }

  protected setEnd(date: string | null | undefined) {
    this.edit({ expirationDateTime: date || minDate() });
  }

  protected chooseSystem(selectedConnector: GroupSystem | undefined) {
    this.setConnector(selectedConnector);
    this.edit({ selectedConnector });
  }

  /**
   * Shows the containers and group types of a system. Restores what the user last entered for this
   * system.
   */
  private setConnector(selectedConnector: GroupSystem | undefined) {
    const id = selectedConnector?.connectorID;
    const previousId = this.properties().selectedConnector?.connectorID;
    if (previousId !== undefined && id !== previousId) {
      const { selectedOU, expirationDateTime, ...others } = this.enteredProperties;
      const { selectedGroupType } = others;
      const type = selectedGroupType && { selectedGroupType };
      const end = expirationDateTime && { expirationDateTime };
      this.earlierEntries.set(previousId, { selectedOU, ...type, ...end });
      this.enteredProperties = { ...others, ...this.earlierEntries.get(id) };
      this.updateProperties({ ...emptySystemValues, ...this.enteredProperties });
    }
    this.updateProperties({ selectedConnector });
    this.loadedSystemId.set(id);
  }

  /**
   * Checks the properties and opens another step. Waits for the default values first, because
   * users don't have to fill in these fields.
   */
  protected async verifyInfoAndContinue(step: GroupStep) {
    const verified = this.isLoading.pipe(
      first((isLoading) => !isLoading),
      switchMap(() => {
        const missing = findMissingField(this.properties());
        return missing ? this.askFor(missing) : this.validateAndStore(this.properties());
      }),
    );
    if (await this.checking.run(() => verified)) await this.draft.goToPage(step);
  }

  /** Shows that a field is missing, and then moves the focus to it. */
  private async askFor({ field, message }: RequiredField) {
    await this.utility.ask({ type: 'error', message });
    const control = `[data-field="${field}"] :is(input, textarea, button)`;
    this.element.querySelector<HTMLElement>(control)?.focus();
  }

  /** Stores the properties if the server accepts them. */
  private validateAndStore(properties: GroupProperties) {
    // Trim the name only now. While the user is typing, a space at the end may be followed by
    // another word.
    const groupName = properties.groupName.trim();
    const checked = { ...properties, groupName } as CompleteGroupProperties;
    const { justification, selectedOU, startDateTime: start, expirationDateTime: end } = checked;
    const { connectorID } = checked.selectedConnector;
    const { groupType } = checked.selectedGroupType;
    return this.gss
      .verifyPotentialGroup(connectorID, groupType, groupName, justification, selectedOU)
      .pipe(
        // `throwIfRefused` also rejects an empty response, because it doesn't confirm the name.
        map((reply) => throwIfRefused(reply).groupNameWithPrefix || groupName),
        switchMap((groupNameWithPrefix) =>
          this.gss.verifyPotentialGroupLifeSpan(connectorID, start, end, isNeverDate(end)).pipe(
            map((reply) => throwIfRefused(reply)),
            tap(() => this.draft.storeProperties({ ...checked, groupNameWithPrefix })),
          ),
        ),
      );
  }
}

/**
 * Returns the options for a selection field. Until they have loaded, returns only the selected
 * value, so that the field shows the value that would be sent.
 */
function optionsWithSelected<Value>(list: Value[] | undefined, chosen: Value | undefined) {
  return list ?? (chosen ? [chosen] : []);
}
