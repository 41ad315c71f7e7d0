import {
  afterRenderEffect,
  Component,
  computed,
  inject,
  viewChild,
  type ElementRef,
} from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonInput } from '@ionic/angular/ion-input';
import { catchError, of, throwError } from 'rxjs';
import { pageResource, type PageResource } from '../../core/http/page-resource';
import { StorageService } from '../../core/storage/storage.service';
import { StorageKeys } from '../../core/constants/storage-keys';
import { PageActionsComponent } from '../../shared/forms/page-actions.component';
import { lifecycleUrl } from '../flow-addresses';
import { FlowHeaderComponent } from '../flow-header.component';
import { LifecycleFlow } from '../lifecycle-flow';
import { isOuNotFound, MoveOuService, type OuRecord } from '../ou/move-ou.service';
import { OuListComponent } from '../ou/ou-list.component';
import { ouSearch } from '../ou/ou-search';
import type { RehireOuChoice } from './rehire.service';

type Option = 'current' | 'prior' | 'default' | 'specified';

const NO_OU: OuRecord = { distinguishedName: '', canonicalName: '', isEnabled: false };

/** Page for selecting the organizational unit of a rehired user. */
@Component({
  selector: 'app-ou-action',
  imports: [
    FlowHeaderComponent,
    IonButton,
    IonContent,
    IonFooter,
    IonInput,
    OuListComponent,
    PageActionsComponent,
  ],
  templateUrl: './ou-action.page.html',
  styles: `
    .named {
      display: flex;
      flex: 1;
      flex-wrap: wrap;
      min-width: 0;
      padding: var(--space-2) var(--space-3) var(--space-2) 0;
      overflow-wrap: anywhere;
    }
    .named > :first-child {
      width: 7rem;
      font-weight: 600;
    }
    .not-loaded {
      display: flex;
      gap: var(--space-2);
      align-items: center;
      justify-content: space-between;
      padding-block: 0;
    }
    .not-loaded ion-button {
      flex: none;
    }
    .specified {
      scroll-margin-top: var(--space-4);
      padding: var(--space-2) var(--space-2) var(--space-2) 0;
    }
    .specified ion-input {
      min-width: 0;
    }
  `,
})
export class OuActionPage {
  private readonly moveouService = inject(MoveOuService);
  private readonly storage = inject(StorageService);
  private readonly results = viewChild<ElementRef<HTMLElement>>('results');
  private readonly specifiedSection = viewChild.required<ElementRef<HTMLElement>>('specified');
  protected readonly flow = new LifecycleFlow();

  private readonly currentOU = this.load('getOU');
  private readonly defaultOu = this.load('getDefaultOU');
  private readonly priorOu = this.load('getPriorOU');
  protected readonly ouOptions = computed(() => [
    { value: 'current' as const, label: 'Current OU', ...toOuOption(this.currentOU, false) },
    { value: 'prior' as const, label: 'Prior OU', ...toOuOption(this.priorOu, true) },
    { value: 'default' as const, label: 'Default', ...toOuOption(this.defaultOu, true) },
  ]);
  protected readonly failedOus = computed(() =>
    [this.currentOU, this.defaultOu, this.priorOu].filter((unit) => unit.failure()),
  );

  protected readonly optionSelected = this.flow.draft.field<Option>('ou', () => 'current');
  protected readonly errorMessage = this.flow.resetForEachPerson(() => '');
  protected readonly search = ouSearch(this.flow, () => this.errorMessage.set(''));

  constructor() {
    // Scroll down when the results change, because on small screens they are below the visible
    // area.
    afterRenderEffect((onCleanup) => {
      const results = this.results()?.nativeElement;
      if (!results) return;
      const observer = new ResizeObserver(() =>
        this.specifiedSection().nativeElement.scrollIntoView(),
      );
      observer.observe(results);
      onCleanup(() => observer.disconnect());
    });
  }

  protected choose(option: Option) {
    this.optionSelected.set(option);
    this.search.clearSearch();
    this.errorMessage.set('');
  }

  protected chooseSpecified() {
    if (this.optionSelected() !== 'specified') this.choose('specified');
  }

  protected retryFailed() {
    this.errorMessage.set('');
    for (const unit of this.failedOus()) unit.reload();
  }

  protected selectOU(ou: OuRecord) {
    this.search.selectUnit(ou);
    this.errorMessage.set('');
  }

  /** Stores the selected organizational unit, and opens the next page. */
  protected async goToActionExecution() {
    const option = this.optionSelected();
    const ou = this.selectedOu();
    this.errorMessage.set(ou?.distinguishedName ? '' : 'Select a OU');
    if (!ou?.distinguishedName) return;
    this.storage.localSet(StorageKeys.REHIRE_SELECTED_OU, {
      currentOu: option === 'current',
      defaultOu: option === 'default',
      priorOu: option === 'prior',
      specifiedOu: option === 'specified',
      ouDn: ou.distinguishedName,
      ouCanonical: ou.canonicalName,
    } satisfies RehireOuChoice);
    const { menuEntry } = this.flow;
    const next = menuEntry.subModule === 'rehire' ? 'summary-action' : menuEntry.redirectUrl;
    await this.flow.goToNextStep(lifecycleUrl(menuEntry, next));
  }

  private selectedOu() {
    const offered = this.ouOptions().find(({ value }) => value === this.optionSelected());
    if (offered) return offered.ou;
    const picked = this.search.selectedOu();
    return picked?.canonicalName === this.search.name() ? picked : undefined;
  }

  private load(call: 'getOU' | 'getDefaultOU' | 'getPriorOU') {
    return pageResource({
      params: this.flow.person,
      load: ({ domain, userId }) =>
        this.moveouService[call](domain, userId).pipe(
          catchError((error: unknown) =>
            call !== 'getOU' && isOuNotFound(error) ? of(NO_OU) : throwError(() => error),
          ),
        ),
      hidesErrorDialog: true,
    });
  }
}

function toOuOption({ value, failure }: PageResource<OuRecord>, canBeDisabled: boolean) {
  const ou = value();
  if (!ou) return { text: failure() && "Couldn't load", isBarred: canBeDisabled };
  return canBeDisabled && ou.isEnabled === false
    ? { text: 'None', isBarred: true }
    : { ou, text: ou.canonicalName, isBarred: false };
}
