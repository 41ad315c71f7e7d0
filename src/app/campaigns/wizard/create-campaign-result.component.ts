import { Component, computed, DestroyRef, inject, model } from '@angular/core';
import { pageAction } from '../../core/http/page-action';
import { FileFieldComponent } from '../../shared/files/file-field.component';
import { evidenceUpload } from '../../shared/requests/deciding/evidence-upload';
import { FactsComponent } from '../../shared/requests/sections/facts.component';
import { CampaignSummaryComponent } from '../campaign-summary.component';
import { isImport, toTemplateRequest, type CampaignDraft } from './campaign-draft';

/**
 * Last wizard step, with a summary of the campaign. For a new campaign, the user can also upload
 * evidence files here.
 */
@Component({
  selector: 'app-create-campaign-result',
  imports: [CampaignSummaryComponent, FactsComponent, FileFieldComponent],
  template: `
    <app-campaign-summary
      isPlanned
      tabindex="0"
      role="region"
      aria-label="Campaign"
      [campaign]="draft().campaign"
      [campaignTemplate]="campaignTemplate()"
    >
      @if (!draft().stored) {
        <section class="block">
          <h2>Add evidences</h2>
          <app-file-field
            label="Add evidences"
            [multiple]="true"
            [files]="files()"
            (filesChange)="change($event)"
          />
        </section>
        @if (isImport(draft().campaignTemplate)) {
          <section class="block">
            <h2>Assignment Import</h2>
            <dl
              [appFacts]="[
                ['Name', draft().assignmentImportName],
                ['File Name', draft().selectedFileName],
              ]"
            ></dl>
          </section>
        }
      }
    </app-campaign-summary>
  `,
})
export class CreateCampaignResultComponent {
  private readonly evidence = evidenceUpload();
  private readonly destroyRef = inject(DestroyRef);
  private lastUpload: Promise<unknown> = Promise.resolve();

  readonly draft = model.required<CampaignDraft>();
  /**
   * State of the evidence upload. The user can save the campaign only after the upload has
   * finished.
   */
  readonly uploading = pageAction();
  protected readonly isImport = isImport;
  /** Settings that will be sent to the server. */
  protected readonly campaignTemplate = computed(() => toTemplateRequest(this.draft()));
  private readonly evidences = computed(() => this.draft().evidences);
  /**
   * Values for the file field, which displays only the names of the files. The files are empty,
   * because after a reload only their names are known.
   */
  protected readonly files = computed(() => this.evidences().map(({ name }) => new File([], name)));

  constructor() {
    this.destroyRef.onDestroy(() => this.uploading.cancel());
  }

  protected async change(files: readonly File[]) {
    const displayedFiles = this.files();
    this.draft.update((draft) => ({
      ...draft,
      evidences: draft.evidences.filter((_, at) => files.includes(displayedFiles[at])),
    }));
    const newFile = files.find((file) => !displayedFiles.includes(file));
    if (newFile) await this.uploadFile(newFile);
  }

  /** Uploads a file. If another upload is still running, waits until it has finished. */
  private async uploadFile(file: File) {
    const upload = this.lastUpload.then(() => this.upload(file));
    this.lastUpload = upload;
    const [id] = (await upload) ?? [];
    if (id === undefined) return;
    const evidence = { id, name: file.name };
    this.draft.update((draft) => ({ ...draft, evidences: [...draft.evidences, evidence] }));
  }

  private upload(file: File) {
    if (this.destroyRef.destroyed) return undefined;
    return this.uploading.run(() => this.evidence.upload([file]), this.evidence.showFailure);
  }
}
