import { Component, computed, ElementRef, inject, linkedSignal, viewChild } from '@angular/core';
import { ActivatedRoute, Router } from '@angular/router';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { catchError, map, of, shareReplay, switchMap, type Observable } from 'rxjs';
import { onBackButton, onScreenChange } from '../../core/events/on-screen';
import { UtilityService } from '../../core/feedback/utility.service';
import { pageResource } from '../../core/http/page-resource';
import { requireResult } from '../../core/http/outcome';
import { pageAction } from '../../core/http/page-action';
import { savedDraft } from '../../core/storage/draft-store';
import { goToPreviousPage } from '../../shared/forms/previous-page';
import { LoadFailedComponent } from '../../shared/list/load-failed.component';
import type { ChosenFile, NewAssignmentImport } from '../assignment-import';
import { CAMPAIGN_DASHBOARD } from '../campaign';
import { CampaignService } from '../campaign.service';
import { CampaignImportTransfer } from '../campaign-import-transfer';
import { failWithServerMessage } from '../fail-with-server-message';
import {
  transferMapping,
  currentMapping,
  missingColumnError,
  requiredFirst,
  toMappingRequest,
  type ColumnMapping,
  type UploadedImport,
} from './column-mapping';
import { CreateAssignmentImportMappingComponent } from './create-assignment-import-mapping.component';
import { CreateAssignmentImportSetupComponent } from './create-assignment-import-setup.component';
import { noFile } from './import-file';

interface SentUpload {
  upload: NewAssignmentImport;
  id: Observable<number>;
}

const CREATED = 'Import Campaign Mapping successfully created.';

/**
 * Uploads a file of assignments and maps its columns to properties. For an existing import, the
 * user can only change the mapping, not the file.
 */
@Component({
  selector: 'app-create-assignment-import',
  imports: [
    CreateAssignmentImportMappingComponent,
    CreateAssignmentImportSetupComponent,
    IonButton,
    IonContent,
    IonHeader,
    IonToolbar,
    LoadFailedComponent,
  ],
  templateUrl: './create-assignment-import.page.html',
  styles: `
    p {
      margin: var(--space-3) var(--space-4);
    }
  `,
})
export class CreateAssignmentImportPage {
  private readonly campaignService = inject(CampaignService);
  private readonly importTransfer = inject(CampaignImportTransfer);
  private readonly router = inject(Router);
  private readonly utility = inject(UtilityService);
  private readonly content = viewChild.required(IonContent);
  private readonly title = viewChild.required<ElementRef<HTMLElement>>('title');
  private readonly setup = viewChild(CreateAssignmentImportSetupComponent);

  /** ID of the existing import. Undefined while the user creates a new one. */
  protected readonly id = inject(ActivatedRoute).snapshot.paramMap.get('id') ?? undefined;
  private readonly draft = savedDraft();
  protected readonly step = this.draft.field<'setup' | 'mapping'>('step', () =>
    this.id ? 'mapping' : 'setup',
  );
  protected readonly sending = pageAction(
    () => this.uploaded()?.assignmentImport.symbolicName ?? this.symbolicName(),
  );
  protected readonly isReading = computed(() => !!this.setup()?.isReading());

  protected readonly symbolicName = this.draft.field('name', () => '');
  protected readonly file = this.draft.field<ChosenFile | undefined>('file', () => undefined, {
    memoryOnly: true,
  });
  /**
   * The last upload. If the user goes back and continues with the same name and file, no second
   * import is created.
   */
  private readonly lastUpload = this.draft.field<SentUpload | undefined>('sent', () => undefined, {
    memoryOnly: true,
  });

  protected readonly existingImport = pageResource({
    params: () => this.id,
    load: (id) => this.getUploaded(id),
  });
  private readonly createdImport = this.draft.field<UploadedImport | undefined>(
    'created',
    () => undefined,
  );
  /**
   * The import whose columns are mapped. While an existing import is reloaded, the previous value
   * is displayed.
   */
  protected readonly uploaded = linkedSignal<
    UploadedImport | undefined,
    UploadedImport | undefined
  >({
    source: () => this.existingImport.value() ?? this.createdImport(),
    computation: (read, before) => read ?? (this.id ? before?.value : undefined),
  });
  protected readonly chosen = this.draft.field<ColumnMapping | undefined>(
    'mapping',
    () => undefined,
  );
  protected readonly mapping = computed(() => {
    const uploaded = this.uploaded();
    return uploaded && currentMapping(uploaded, this.chosen());
  });
  private isDone = false;

  constructor() {
    onBackButton(
      () => this.backPage(),
      () => this.hasPreviousStep(),
    );
    onScreenChange((isOnScreen) => {
      if (isOnScreen || !this.isDone) return;
      this.isDone = false;
      this.draft.clear();
    });
  }

  private getUploaded(id: number | string) {
    return this.campaignService.getAssignmentImport(id).pipe(
      switchMap((assignmentImport) =>
        this.campaignService.getAgProperties().pipe(
          map((properties): UploadedImport => ({
            assignmentImport,
            agProperties: requiredFirst(properties),
          })),
        ),
      ),
      failWithServerMessage('message'),
    );
  }

  protected continueToNextStep() {
    if (this.step() === 'setup') void this.mapUploadedFiles();
    else void this.createAssignmentImportMapping();
  }

  private async mapUploadedFiles() {
    const symbolicName = this.symbolicName().trim();
    const upload = { ...(this.file()?.fields ?? noFile), symbolicName };
    const uploaded = await this.sending.run(() =>
      this.upload(upload).pipe(
        this.draft.trackResponse(!this.id),
        switchMap((id) => this.getUploaded(id)),
      ),
    );
    // Don't open the next step if the user has left the page. If they return and continue,
    // `lastUpload` provides the same import.
    if (!uploaded || !this.sending.isStillOnPage()) return;
    const [previous, mapping] = [this.uploaded(), this.mapping()];
    if (previous && mapping && previous.assignmentImport.id !== uploaded.assignmentImport.id)
      this.chosen.set(transferMapping(uploaded, previous, mapping));
    this.createdImport.set(uploaded);
    this.show('mapping');
  }

  private upload(upload: NewAssignmentImport) {
    const lastUpload = this.lastUpload();
    if (lastUpload && isSameUpload(lastUpload.upload, upload)) return lastUpload.id;
    // If the upload fails, `shareReplay` sends it again for the next subscriber.
    const id = this.create(upload).pipe(failWithServerMessage('message'), shareReplay(1));
    this.lastUpload.set({ upload, id });
    return id;
  }

  /**
   * Creates an import and returns its ID. If the server didn't respond to the previous attempt, it
   * may have created the import anyway. The next attempt then finds this import and uses it. If the
   * list of imports can't be loaded, the next attempt creates another one.
   */
  private create(upload: NewAssignmentImport) {
    let knownIds: number[] | undefined;
    return this.campaignService.getAssignmentImports().pipe(
      catchError(() => of(undefined)),
      switchMap((imports) => {
        const newImports = knownIds && imports?.filter(({ id }) => !knownIds!.includes(id));
        const matchingImport = newImports?.find(
          ({ symbolicName }) => symbolicName === upload.symbolicName,
        );
        if (matchingImport) return of(matchingImport.id);
        knownIds = imports?.map(({ id }) => id);
        return this.campaignService.createAssignmentImport(upload).pipe(map(requireResult));
      }),
    );
  }

  private async createAssignmentImportMapping() {
    const mapping = this.mapping();
    if (!mapping) return;
    const missingColumnText = missingColumnError(mapping);
    if (missingColumnText) return void this.utility.displayErrorAlert(missingColumnText);
    if (this.id && !(await this.confirmReplace())) return;
    const isSaved = await this.sending.run(() =>
      this.campaignService
        .createAssignmentImportMapping(toMappingRequest(mapping))
        .pipe(
          this.draft.trackResponse(!this.id),
          map(requireResult),
          failWithServerMessage('title', 'message'),
        ),
    );
    if (!isSaved) return;
    if (this.sending.isStillOnPage()) return this.offerToCreateCampaign(mapping);
    // The user has left this page and may already be working on another import. Clear the draft
    // only if it still belongs to this import.
    if (this.mapping()?.assignmentImportId === mapping.assignmentImportId) this.draft.clear();
    await this.sending.showOutcome(CREATED);
  }

  /**
   * Asks whether to replace the previous mapping. The user can't see that mapping, because the
   * server doesn't return it.
   */
  private async confirmReplace() {
    const answer = await this.utility.ask({
      type: 'warning',
      message: `Save these columns? They'll replace any earlier mapping for "${this.uploaded()?.assignmentImport.symbolicName}".`,
      buttons: [{ text: 'Cancel', role: 'cancel' }, { text: 'Save' }],
    });
    return answer === 'Save';
  }

  private async offerToCreateCampaign({ assignmentImportId }: ColumnMapping) {
    this.isDone = true;
    const answer = await this.utility.ask({
      type: 'success',
      message: `${CREATED} Do you want to create a campaign with this Campaign Import now?`,
      buttons: [{ text: 'No', role: 'cancel' }, { text: 'Yes' }],
    });
    if (!answer && !this.sending.isStillOnPage()) return;
    // After "No" or the browser's Back button, leave this page. The mapping is already saved, and
    // the page would let the user create it again.
    if (answer !== 'Yes') return goToPreviousPage(this.router, CAMPAIGN_DASHBOARD);
    const { originalFileName, data } = this.file()?.fields ?? noFile;
    this.importTransfer.store({
      assignmentImportId,
      fileName: originalFileName || undefined,
      fileContent: data || undefined,
    });
    await this.router.navigateByUrl('/ag/campaign/create');
  }

  private hasPreviousStep() {
    return this.step() === 'mapping' && !this.id;
  }

  private backPage() {
    if (this.hasPreviousStep()) this.show('setup');
    else goToPreviousPage(this.router, CAMPAIGN_DASHBOARD);
  }

  private show(step: 'setup' | 'mapping') {
    this.step.set(step);
    void this.content().scrollToTop();
    // Focus the heading, because the button that the user pressed now belongs to another step.
    this.title().nativeElement.focus();
  }
}

function isSameUpload(one: NewAssignmentImport, other: NewAssignmentImport) {
  const fields = ['symbolicName', 'originalFileName', 'importType', 'data'] as const;
  return fields.every((field) => one[field] === other[field]);
}
