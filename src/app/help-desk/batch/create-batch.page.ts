import { Component, inject, signal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonInput } from '@ionic/angular/ion-input';
import { map } from 'rxjs';
import { environment } from '../../../settings/environment';
import { onBackButton, onPageLeave } from '../../core/events/on-screen';
import { requireResponse, parseOutcome } from '../../core/http/outcome';
import { pageAction } from '../../core/http/page-action';
import { AppMessages } from '../../core/constants/app-messages';
import { ReturnCode } from '../../core/constants/return-codes';
import { FileFieldComponent } from '../../shared/files/file-field.component';
import { PageActionsComponent } from '../../shared/forms/page-actions.component';
import { JOB_LIST } from './batch-job';
import { BprService } from './bpr.service';
import { userUpload } from './user-upload';

/** Creates a batch password reset job, and uploads a file of users to it. */
@Component({
  selector: 'app-create-batch',
  imports: [FileFieldComponent, IonButton, IonContent, IonFooter, IonInput, PageActionsComponent],
  templateUrl: './create-batch.page.html',
  styles: `
    .name {
      display: flex;
      gap: var(--space-2);
      align-items: end;
    }
    ion-button {
      flex: none;
    }
  `,
})
export class CreateBatchPage {
  private readonly bpr = inject(BprService);

  protected readonly template = environment.batchPasswordTemplateUrl;
  protected readonly sending = pageAction(() => this.job()?.name);
  private readonly upload = userUpload(this.sending);
  protected readonly name = signal('');
  protected readonly errorMessage = signal('');
  /** The job that was created last. The file is uploaded to this job. */
  protected readonly job = signal<{ id: number; name: string } | undefined>(undefined);
  protected readonly files = signal<readonly File[]>([]);
  protected readonly uploadWarning = signal('');

  constructor() {
    onBackButton(JOB_LIST);
    onPageLeave(() => {
      this.job.set(undefined);
      this.files.set([]);
      for (const text of [this.name, this.errorMessage, this.uploadWarning]) text.set('');
    });
  }

  protected async createJobId() {
    const jobName = this.name();
    if (!jobName) return;
    this.errorMessage.set('');
    // If the agent presses "Create" again after the job was created, don't send the same name. The
    // server would report that the name already exists, as if no job had been created.
    if (jobName === this.job()?.name) return;
    const reply = await this.sending.run(() =>
      this.bpr.createBatchJob({ jobName }).pipe(map(requireResponse)),
    );
    if (!reply) return;
    const outcome = parseOutcome(reply);
    const showRefusal = (text: string) =>
      this.sending.showRefusal((text) => this.errorMessage.set(text), text);
    if (reply.responseCode === ReturnCode.UNKNOWN_FAILURE) {
      showRefusal('This job name already exists. Please choose another one.');
    } else if (outcome.kind === 'refused') {
      showRefusal(outcome.text);
    } else if (typeof reply.jobId_Created === 'number') {
      // Select the new job, so that the agent can upload a file to it. If they have left the page,
      // they find the job in the list of jobs.
      if (this.sending.isStillOnPage()) this.job.set({ id: reply.jobId_Created, name: jobName });
    } else {
      showRefusal(AppMessages.SOMETHING_WENT_WRONG);
    }
  }

  protected async uploadUserFileForJob() {
    const [job, file] = [this.job(), this.files().at(0)];
    if (!job || !file) return;
    this.uploadWarning.set('');
    const result = await this.upload(job.id, file);
    // If the agent left the page during the upload, don't show the result here.
    if (this.job() !== job) return;
    if (result === 'accepted') await this.sending.navigateIfStillOnPage(JOB_LIST);
    if (result === 'partly') {
      this.uploadWarning.set(
        'The accepted users were added. Fix the skipped lines, then upload a file with only the heading row and those lines.',
      );
    }
    if (result === 'unknown') {
      this.uploadWarning.set(
        "We couldn't confirm the upload. Before you try again, open the job and check for the users.",
      );
    }
  }
}
