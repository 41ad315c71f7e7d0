/*
 * Takes one job through its steps: upload users, close the upload, execute. The job's status and
 * its user list load separately, and `step` combines them into the button for the next action.
 * Uploads, deletions and status changes share `sending`, and a success either updates the local
 * state or reloads the list. Closing the upload and executing first load the users again, and stop
 * if they differ from those on the page.
 */
import { Component, computed, inject, signal, viewChild } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { IonButton } from '@ionic/angular/ion-button';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonIcon } from '@ionic/angular/ion-icon';
import { addIcons } from 'ionicons';
import { closeOutline, createOutline } from 'ionicons/icons';
import { map, switchMap, type Observable } from 'rxjs';
import { onBackButton } from '../../core/events/on-screen';
import { onUnknownOutcome } from '../../core/events/record-changes';
import { UtilityService } from '../../core/feedback/utility.service';
import { pageResource } from '../../core/http/page-resource';
import { Refusal, throwIfRefused } from '../../core/http/outcome';
import { pageAction } from '../../core/http/page-action';
import { shortenList } from '../../core/formats/shorten-list';
import { createDuplicateCheck } from '../../core/formats/duplicate-check';
import type { PersonId } from '../../core/people/user.service';
import { ExecutionState, LoadState } from '../../core/constants/batch-job-states';
import { UserSummaryAuthType } from '../../core/constants/user-summary-auth-type';
import { FileFieldComponent } from '../../shared/files/file-field.component';
import { PageActionsComponent } from '../../shared/forms/page-actions.component';
import { ListPageComponent } from '../../shared/list/list-page.component';
import { ListRowDirective } from '../../shared/list/list-slots.directive';
import { LoadFailedComponent } from '../../shared/list/load-failed.component';
import { RowActionsComponent, type RowAction } from '../../shared/list/row-actions.component';
import { unpagedList } from '../../shared/list/unpaged-list';
import { UserSummaryComponent } from '../../shared/people/card/user-summary.component';
import { accountOf } from '../../shared/people/person-name';
import { JOB_LIST } from './batch-job';
import { BprService } from './bpr.service';
import { JobStatusComponent } from './job-status.component';
import { userUpload } from './user-upload';

/**
 * A user in the job. The server also returns the user's password, but the page doesn't store it.
 */
type JobUser = PersonId & { uniqueId: number };

/** Shows a batch password reset job and its users, from the upload of a file until the job runs. */
@Component({
  selector: 'app-batch-detail',
  imports: [
    FileFieldComponent,
    IonButton,
    IonFooter,
    IonIcon,
    JobStatusComponent,
    ListPageComponent,
    ListRowDirective,
    LoadFailedComponent,
    PageActionsComponent,
    RowActionsComponent,
    UserSummaryComponent,
  ],
  templateUrl: './batch-detail.page.html',
  styles: `
    app-user-summary {
      flex: 1;
      min-width: 0;
      padding-block: var(--space-1);
    }
    hgroup p {
      margin-top: var(--space-1);
    }
  `,
})
export class BatchDetailPage {
  private readonly bpr = inject(BprService);
  private readonly utility = inject(UtilityService);
  /**
   * Read once from the snapshot. The route's `namesJob` guard admits only digits, so `Number`
   * doesn't yield NaN here.
   */
  private readonly jobId = Number(inject(ActivatedRoute).snapshot.paramMap.get('id'));
  private readonly fileField = viewChild.required(FileFieldComponent);

  /**
   * The template can reach class members but not imported names, hence this field and the next.
   */
  protected readonly accountOf = accountOf;
  protected readonly helpDesk = UserSummaryAuthType.HD;
  /**
   * The callback reads `jobStatus`, which is declared further down, so it must not run until the
   * fields are initialized. The name is undefined until the status has loaded.
   */
  protected readonly sending = pageAction(() => this.jobStatus.value()?.jobName);
  private readonly upload = userUpload(this.sending);
  private readonly processingUpload = signal(false);

  /**
   * Holds the bare job without the reply around it, so that the steps below can replace single
   * status fields through `update`.
   */
  protected readonly jobStatus = pageResource({
    load: () => this.bpr.getJobStatus(this.jobId).pipe(map(({ job }) => job)),
    hidesErrorDialog: true,
  });
  /**
   * Rows are identified by `uniqueId` and not by account, because the same account can be in the
   * job several times.
   */
  protected readonly list = unpagedList<true, JobUser>({
    load: () => this.getJobUsers(),
    id: ({ uniqueId }) => uniqueId,
    text: accountOf,
  });
  /**
   * Warning about users who are in the job more than once. This happens if the server didn't
   * respond to an upload, and the agent repeats it.
   */
  protected readonly duplicateUsersText = computed(() => {
    // The set names each account once, however many of its repeated entries pass the filter.
    const duplicateAccounts = new Set(
      this.list.all().filter(createDuplicateCheck(accountOf)).map(accountOf),
    );
    return duplicateAccounts.size
      ? `Listed more than once: ${shortenList([...duplicateAccounts])}. Only the last password for each user will be used.`
      : '';
  });
  /**
   * Blank during an upload, so that the page doesn't ask for a file while one is being processed.
   */
  protected readonly empty = computed(() =>
    this.processingUpload()
      ? ''
      : "There are no users yet added to this Batch Password Reset Job. Please add a csv in the option 'Upload new users'.",
  );
  /**
   * False until the status has loaded, which keeps deletion and upload unavailable until then.
   */
  private readonly isOpen = computed(
    () => this.jobStatus.value()?.loadingStatus === LoadState.OPEN_FOR_LOADING,
  );
  /**
   * The button for the next step of the job. Undefined until the list of users has loaded, because
   * the agent must see whose passwords will change.
   */
  protected readonly step = computed(() => {
    // Without a loaded job, the comparison below fails too, so no button is offered. The same goes
    // for a job that is queued, running or finished.
    const job = this.jobStatus.value();
    if (job?.executionstatus !== ExecutionState.NOT_EXECUTED) return undefined;
    if (this.list.state() !== 'ready') return undefined;
    if (job.loadingStatus === LoadState.LOAD_COMPLETE) {
      return { text: 'Execute', run: () => void this.executeJob() };
    }
    if (!this.isOpen()) return undefined;
    // An open job with 0 rows offers the upload, and one with 3 rows offers to close it. After
    // closing, the branch above offers "Execute".
    return this.list.rows().length
      ? { text: 'Done uploading', run: () => void this.markJobUploadAsComplete() }
      : { text: 'Upload new users', run: () => this.fileField().open() };
  });

  constructor() {
    addIcons({ closeOutline, createOutline });
    onBackButton(JOB_LIST);
    // If the server didn't respond to "Execute", the job may already be running. Reload its status,
    // so that the agent can't run it twice.
    onUnknownOutcome(this.jobStatus.reload);
  }

  private getJobUsers() {
    return this.bpr.getJobUsersInput(this.jobId).pipe(
      map(({ userList }) =>
        (userList ?? []).map(({ uniqueId, userDomain, userName }) => ({
          uniqueId,
          domain: userDomain,
          userId: userName,
        })),
      ),
    );
  }

  protected actionsOf(entry: JobUser): RowAction[] {
    // Users can be deleted only while the job is open. Once the upload is marked complete, the
    // rows lose this action.
    if (!this.isOpen()) return [];
    const run = () => this.deleteUserPrompt(entry);
    return [{ text: 'Delete', icon: 'close-outline', color: 'danger', side: 'end', run }];
  }

  private async deleteUserPrompt(entry: JobUser) {
    const pressed = await this.utility.ask({
      type: 'warning',
      header: accountOf(entry),
      message: 'Are you sure you wish to remove this user from the Batch Password Reset Job?',
      buttons: [{ text: 'Cancel', role: 'cancel' }, { text: 'OK' }],
    });
    // Anything but "OK" leaves the user in the job, including a dialog that ends without a button.
    if (pressed !== 'OK') return;
    // This only prepares the request. `HttpClient` sends it on subscription, which is left to
    // `sending.run`.
    const call = this.bpr.deleteSuccessfulJobUserEntry(this.jobId, entry.uniqueId);
    // A refused reply becomes an error inside the pipe, so the row isn't removed unless the server
    // accepted the deletion.
    if (await this.sending.run(() => call.pipe(map((reply) => throwIfRefused(reply)))))
      this.list.remove(entry);
  }

  protected async uploadUserFileForJob(file: File | undefined) {
    if (!file) return;
    // Empties the field before the upload starts. The local `file` still refers to the selected
    // file.
    this.fileField().files.set([]);
    this.processingUpload.set(true);
    // `finally` also runs if the upload rejects. Otherwise `empty` would stay blank for the rest
    // of the visit.
    const result = await this.upload(this.jobId, file).finally(() =>
      this.processingUpload.set(false),
    );
    // A partly accepted file changes the job too, so the list is loaded again in both cases.
    if (result === 'accepted' || result === 'partly') this.list.reload();
  }

  private async markJobUploadAsComplete() {
    if (!(await this.runIfUsersUnchanged(this.bpr.markJobUploadAsComplete(this.jobId)))) return;
    // Changes the status locally instead of loading it again. `isOpen` becomes false, which
    // removes the delete actions, and `step` moves on to "Execute".
    this.jobStatus.update((job) => ({ ...job, loadingStatus: LoadState.LOAD_COMPLETE }));
    const message = 'There we go. Job is ready to be executed.';
    await this.sending.showOutcome(message);
  }

  /**
   * The order matters: the local status becomes `QUEUED` before the message is awaited, so the
   * "Execute" button is already gone while the agent reads it.
   */
  private async executeJob() {
    if (!(await this.runIfUsersUnchanged(this.bpr.getDetailedUserJobExecute(this.jobId)))) return;
    // The response only means that the server has queued the job. The result isn't known yet.
    this.jobStatus.update((job) => ({ ...job, executionstatus: ExecutionState.QUEUED }));
    const message =
      'Just in time. The batch password reset has started. Some systems may reject the new passwords.';
    await this.sending.showOutcome(message, { hasConfetti: false });
    // Runs after the message has been awaited, so the agent isn't taken to the job list before
    // that.
    await this.sending.navigateIfStillOnPage(JOB_LIST);
  }

  /**
   * Loads the users again and subscribes to `call` only if they match the list. As `call` is a
   * cold `HttpClient` observable, creating it in the caller sends nothing, and a mismatch means
   * that the change is never requested.
   */
  private runIfUsersUnchanged(call: Observable<unknown>) {
    return this.sending.run(() =>
      this.getJobUsers().pipe(
        switchMap((users) => {
          // Users may have been added in another tab. Only change the passwords of users that the
          // agent has seen on this page.
          if (joinedIds(users) === joinedIds(this.list.all())) return call;
          // Must come before the throw, which ends the callback. The agent then gets the current
          // users to review along with the refusal.
          this.list.reload();
          throw new Refusal('The users in this job have changed. Review them and try again.');
        }),
        map((reply) => throwIfRefused(reply)),
      ),
    );
  }
}

/**
 * Users 4, 7 and 9 give "4,7,9". The order counts, so the same users in another order are treated
 * as changed. Two empty lists both give an empty text and match.
 */
function joinedIds(entries: readonly JobUser[]) {
  return entries.map(({ uniqueId }) => uniqueId).join();
}
