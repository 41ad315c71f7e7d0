import {
  ChangeDetectorRef,
  Component,
  computed,
  type ElementRef,
  inject,
  signal,
  viewChild,
} from '@angular/core';
import { ActivatedRoute, Router, type ParamMap } from '@angular/router';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { defer, firstValueFrom, map } from 'rxjs';
import { isBackOrForward } from '../../core/events/history-steps';
import { onBackButton, whileOnScreen } from '../../core/events/on-screen';
import { UtilityService } from '../../core/feedback/utility.service';
import { pageResource } from '../../core/http/page-resource';
import { Refusal, requireResult } from '../../core/http/outcome';
import { pageAction } from '../../core/http/page-action';
import { savedDraft } from '../../core/storage/draft-store';
import { StepsComponent } from '../../shared/forms/steps.component';
import { LoadFailedComponent } from '../../shared/list/load-failed.component';
import { CAMPAIGN_DASHBOARD, CampaignPseudoType, campaignWizardUrl } from '../campaign';
import { CampaignService } from '../campaign.service';
import { CampaignImportTransfer, type CampaignImportData } from '../campaign-import-transfer';
import { withoutNullValues } from '../readable-campaign';
import { failWithServerMessage } from '../fail-with-server-message';
import {
  draftFiles,
  createDraft,
  toCampaignRequest,
  toTemplateRequest,
  draftFromCampaign,
  mergeChanges,
  withDraftFiles,
  type CampaignDraft,
} from './campaign-draft';
import { validateView } from './checks';
import { CreateCampaignNameDateComponent } from './create-campaign-name-date.component';
import { CreateCampaignResultComponent } from './create-campaign-result.component';
import { CreateCampaignSetUpComponent } from './create-campaign-set-up.component';
import { CreateCampaignStoreComponent } from './create-campaign-store.component';
import { CreateCampaignUserComponent } from './create-campaign-user.component';
import {
  moveToStep,
  stepBefore,
  stepLabels,
  stepsForType,
  type CampaignStep,
} from './wizard-steps';

/**
 * Task of the wizard: to edit the campaign with this `id`, or to create a new one. A new campaign
 * may be based on an import.
 */
interface WizardTask {
  url: string;
  id?: string;
  importData?: CampaignImportData;
}

/**
 * Wizard for creating or editing a campaign. All steps stay in the page, and only the current one
 * is visible. This way, the others keep their state.
 */
@Component({
  selector: 'app-create-campaign',
  imports: [
    CreateCampaignNameDateComponent,
    CreateCampaignResultComponent,
    CreateCampaignSetUpComponent,
    CreateCampaignStoreComponent,
    CreateCampaignUserComponent,
    IonButton,
    IonContent,
    IonHeader,
    IonToolbar,
    LoadFailedComponent,
    StepsComponent,
  ],
  templateUrl: './create-campaign.page.html',
  host: { class: 'board' },
})
export class CreateCampaignPage {
  private readonly campaignService = inject(CampaignService);
  private readonly importTransfer = inject(CampaignImportTransfer);
  private readonly router = inject(Router);
  private readonly utility = inject(UtilityService);
  private readonly changeDetector = inject(ChangeDetectorRef);
  private readonly content = viewChild.required(IonContent);
  private readonly title = viewChild.required<ElementRef<HTMLElement>>('title');
  private readonly setUp = viewChild(CreateCampaignSetUpComponent);
  private readonly result = viewChild(CreateCampaignResultComponent);

  private readonly task = signal<WizardTask | undefined>(undefined);
  protected readonly isEdit = computed(() => !!this.task()?.id);
  protected readonly stored = pageResource({
    params: () => this.task()?.id,
    load: (id) => this.getCampaign(id),
  });
  private readonly initialDraft = computed(() => {
    const task = this.task();
    if (!task) return undefined;
    if (!task.id) return createDraft(task.importData);
    const campaign = this.stored.value();
    return campaign && draftFromCampaign(campaign);
  });
  private readonly draftStorage = savedDraft(
    () => this.task() && campaignWizardUrl(this.task()?.id),
  );
  private readonly enteredDraft = this.draftStorage.field('entered', () => this.initialDraft());
  /**
   * The selected file. It's stored separately from the rest of the draft, because it's kept only in
   * memory and is lost on a reload.
   */
  private readonly files = this.draftStorage.field('files', () => draftFiles(this.initialDraft()), {
    memoryOnly: true,
  });
  protected readonly draft = computed(() => {
    const entered = this.enteredDraft();
    return entered && withDraftFiles(entered, this.files());
  });
  /**
   * The current step. After a reload, the wizard starts at the first step, which asks for the lost
   * file again.
   */
  protected readonly topMenuState = this.draftStorage.field<CampaignStep>('step', () => 'setup', {
    memoryOnly: true,
  });
  protected readonly steps = computed(() =>
    stepsForType(this.draft()?.campaignTemplate.campaignType ?? CampaignPseudoType.LCM),
  );
  protected readonly labels = computed(() => this.steps().map((step) => stepLabels[step]));
  protected readonly stepLabels = stepLabels;
  protected readonly saving = pageAction(() => this.draft()?.campaignTemplate.name);
  /** Whether the campaign is being saved, or a file is being read or uploaded. */
  protected readonly isBusy = computed(
    () =>
      this.saving.isBusy() || !!this.setUp()?.isReading() || !!this.result()?.uploading.isBusy(),
  );

  constructor() {
    const route = inject(ActivatedRoute);
    whileOnScreen(() => route.queryParamMap.subscribe((query) => this.start(query)));
    onBackButton(
      () => void this.backPage(),
      () => !!stepBefore(this.steps(), this.topMenuState()),
    );
  }

  private getCampaign(id: string) {
    return this.campaignService
      .getCampaign(id)
      .pipe(map(withoutNullValues), failWithServerMessage('message', 'title'));
  }

  private start(query: ParamMap) {
    const transferred = this.importTransfer.takeOnce();
    const { url } = this.router;
    const isBack = !transferred && isBackOrForward(this.router);
    if (isBack && this.task()?.url === url) return;
    this.clearTask();
    const task: WizardTask = {
      url,
      id: query.get('id') ?? undefined,
      importData: transferred ?? importDataFromUrl(query),
    };
    this.task.set(task);
    if (!task.importData || task.id || isBack) return;
    // Store the import in a new draft now, because `takeOnce` returns it only once.
    this.draftStorage.clear();
    this.change(createDraft(task.importData));
  }

  protected change(draft: CampaignDraft) {
    this.files.set(draftFiles(draft));
    this.enteredDraft.set(withDraftFiles(draft, draftFiles()));
  }

  protected async goToNext() {
    const step = this.topMenuState();
    if (step === 'result') await this.save();
    else this.changeView(this.steps()[this.steps().indexOf(step) + 1]);
  }

  protected goToStep(label: string) {
    this.changeView(this.steps().find((step) => stepLabels[step] === label)!);
  }

  /** Opens another step of the wizard, unless an earlier step isn't complete. */
  private changeView(target: CampaignStep) {
    const draft = this.draft();
    if (!draft) return;
    const { step, error } = moveToStep(this.steps(), this.topMenuState(), target, (passed) =>
      validateView(passed, draft),
    );
    this.show(step);
    if (error) void this.utility.displayErrorAlert(error);
  }

  private show(step: CampaignStep) {
    if (step === this.topMenuState()) return;
    this.topMenuState.set(step);
    void this.content().scrollToTop();
    // Move the focus to the heading. Otherwise, it would stay on the pressed button, which now does
    // something else.
    this.title().nativeElement.focus();
  }

  private async backPage() {
    const before = stepBefore(this.steps(), this.topMenuState());
    if (before) return this.show(before);
    const answer = await this.utility.ask({
      type: 'warning',
      message: 'You have unsaved changes. By going back your work will be lost.',
      buttons: [{ text: 'Cancel', role: 'cancel' }, { text: 'OK' }],
    });
    if (answer !== 'OK') return;
    await this.router.navigateByUrl(CAMPAIGN_DASHBOARD);
    this.draftStorage.clear();
    this.clearTask();
  }

  /**
   * Clears the task and removes the steps from the page immediately. The steps would otherwise keep
   * their state, such as opened folders, for the next campaign.
   */
  private clearTask() {
    if (!this.task()) return;
    this.task.set(undefined);
    this.changeDetector.detectChanges();
  }

  private async save() {
    const [task, draft] = [this.task(), this.draft()];
    if (!task || !draft) return;
    const send = async () => {
      await (task.id ? this.editCampaign(task.id, draft) : this.createCampaign(draft));
      const done = draft.stored ? 'edited' : 'created';
      void this.utility.displaySuccessAlert(`Campaign successfully ${done}!`);
      // The user may have left this page and started another campaign. Its draft must not be
      // cleared.
      if (this.task() !== task || !(this.saving.isStillOnPage() || this.draft() === draft)) return;
      await this.saving.navigateIfStillOnPage(CAMPAIGN_DASHBOARD);
      this.draftStorage.clear();
      this.clearTask();
    };
    await this.saving.run(() =>
      defer(send).pipe(
        this.draftStorage.trackResponse(!task.id),
        failWithServerMessage('message', 'title'),
      ),
    );
  }

  private async createCampaign(draft: CampaignDraft) {
    const service = this.campaignService;
    const template = requireResult(
      await firstValueFrom(service.createCampaignTemplate(toTemplateRequest(draft))),
    );
    const reply = await firstValueFrom(service.createCampaign(toCampaignRequest(draft, template)));
    if (!reply) throw new Error('The answer is empty.');
    throwIfNotSaved(reply);
  }

  private async editCampaign(id: string, draft: CampaignDraft) {
    const unanswered = this.draftStorage
      .unconfirmedValues<CampaignDraft>('entered')
      .map(toTemplateRequest);
    const { campaignTemplate } = await firstValueFrom(this.getCampaign(id));
    const changed = mergeChanges(campaignTemplate, draft, unanswered);
    throwIfNotSaved(await firstValueFrom(this.campaignService.editCampaign(changed)));
  }
}

/**
 * Throws an error if the response has a message but no result. All other responses mean that the
 * campaign was saved, even empty ones.
 */
function throwIfNotSaved(reply: { result?: unknown; message?: string } | null) {
  if (reply?.message && !reply.result) throw new Refusal(reply.message);
}

/** Returns the import and its file from the URL, or undefined if one of them is missing. */
function importDataFromUrl(query: ParamMap): CampaignImportData | undefined {
  const [id, fileName, fileContent] = ['assignmentImportId', 'fileName', 'fileContent'].map(
    (name) => query.get(name),
  );
  if (!id || !fileName || !fileContent) return undefined;
  // If a "+" in a URL isn't encoded, it's read as a space. Base64 doesn't contain spaces, so all
  // spaces can be changed back.
  return {
    assignmentImportId: Number(id),
    fileName,
    fileContent: fileContent.replaceAll(' ', '+'),
  };
}
