/*
 * Guides the user through selecting a file, reviewing its rows and seeing the result of each row.
 * The signals `fileContent` and `uploadCompleted` determine the current step: without content the
 * page offers the file field, with content it lists the rows, and after the request it lists the
 * results in the same place. `step` derives the label and the action of the footer button from
 * them. Reading, confirming and sending all run through `sending`, and leaving the page clears the
 * state.
 */
import { Component, computed, inject, signal } from '@angular/core';
import { Router } from '@angular/router';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { map } from 'rxjs';
import { LcmService, type ExpirationRow } from '../../core/api/users/lcm.service';
import { onBackButton, onPageLeave } from '../../core/events/on-screen';
import { UtilityService } from '../../core/feedback/utility.service';
import { shortenList } from '../../core/formats/shorten-list';
import { isNeverDate } from '../../core/formats/dates';
import { throwIfRefused } from '../../core/http/outcome';
import { pageAction } from '../../core/http/page-action';
import { environment } from '../../../settings/environment';
import { FileFieldComponent } from '../../shared/files/file-field.component';
import { PageActionsComponent } from '../../shared/forms/page-actions.component';
import { LcHeaderComponent } from '../../shared/headers/lc-header.component';
import { lifecycleEntry } from '../flow-addresses';
import { accountOf } from '../../shared/people/person-name';
import { fileReport, hasFailed, failedExpirationsText, type ExpirationFile } from './batch-report';
import { CaeCreateReviewComponent } from './cae-create-review.component';
import { ExpirationSegmentComponent } from './expiration-segment.component';

/**
 * Page for changing the expiration of many accounts with a file. The user selects a file, reviews
 * its rows, and sends all rows in one request.
 */
@Component({
  selector: 'app-batch-change-account-expiration',
  imports: [
    CaeCreateReviewComponent,
    ExpirationSegmentComponent,
    FileFieldComponent,
    IonContent,
    IonFooter,
    LcHeaderComponent,
    PageActionsComponent,
  ],
  template: `
    <app-expiration-segment chosen="batch" />
    <ion-content>
      <app-lc-header [menuEntry]="menuEntry" />
      @if (users(); as users) {
        <app-cae-create-review
          [users]="users"
          [isDone]="uploadCompleted()"
          (dropped)="removeRow($event)"
        />
      } @else {
        <div class="card form">
          <div>
            <h2>Select a CSV file:</h2>
            @if (template) {
              <a target="_blank" rel="noopener" [href]="template">Download template</a>
            }
          </div>
          <app-file-field label="Select a CSV file" accept=".csv,.xlsx" [(files)]="files" />
        </div>
      }
    </ion-content>
    <ion-footer [hidden]="!files().length">
      <app-page-actions
        [hasCancel]="false"
        [message]="report().join('<br>')"
        [continueLabel]="step().label"
        [disabled]="!uploadCompleted() && users()?.length === 0"
        (continued)="step().run()"
      />
    </ion-footer>
  `,
})
export class BatchChangeAccountExpirationPage {
  private readonly lcm = inject(LcmService);
  private readonly router = inject(Router);
  private readonly utility = inject(UtilityService);
  /**
   * Takes the title from a function, because `menuEntry` is initialized only after this field.
   */
  private readonly sending = pageAction(() => this.menuEntry.title);

  protected readonly template = environment.expirationTemplateUrl;
  protected readonly menuEntry = {
    ...lifecycleEntry('account-expiration')!,
    title: 'Batch Change Account Expiration',
  };
  protected readonly files = signal<readonly File[]>([]);
  /**
   * Content of the selected file. Undefined until the user has pressed "Upload", which only reads
   * the file and doesn't send it.
   */
  private readonly fileContent = signal<ExpirationFile | undefined>(undefined);
  /**
   * Undefined means that no file has been read, whereas an empty array means that the user has
   * removed all rows. In the second case the page stays in the review, with the button disabled.
   */
  protected readonly users = computed(() => this.fileContent()?.users);
  protected readonly uploadCompleted = signal(false);
  /** Warnings about the file, which are displayed until its rows have been sent. */
  protected readonly report = computed(() => {
    const fileContent = this.fileContent();
    return fileContent && !this.uploadCompleted() ? fileReport(fileContent) : [];
  });
  /**
   * Checks for undefined rather than for rows: an empty array is truthy, so removing the last row
   * doesn't bring back "Upload".
   */
  protected readonly step = computed(() => {
    if (!this.users()) return { label: 'Upload', run: () => this.upload() };
    if (!this.uploadCompleted()) return { label: 'Execute', run: () => this.execute() };
    return { label: 'Finish', run: () => this.finish() };
  });

  constructor() {
    // From the list of rows, the back button returns to the file selection. From the file
    // selection, it goes to the main menu.
    onBackButton(
      () => (this.users() ? this.reset() : void this.finish()),
      () => !!this.users(),
    );
    // Ionic can keep the page alive, so the old file and its results could otherwise reappear on
    // the next visit.
    onPageLeave(() => this.reset());
  }

  /**
   * Also keeps late results off the page: `upload` and `execute` compare their file or rows with
   * these signals before they display anything in the list.
   */
  private reset() {
    this.files.set([]);
    this.fileContent.set(undefined);
    this.uploadCompleted.set(false);
  }

  private async upload() {
    const [file] = this.files();
    const fileContent = await this.sending.run(() => this.lcm.batchCAEprocessFile(file));
    // The user may have selected another file or left the page during the reading. The content is
    // then dropped, so that the rows don't belong to a different file than the selected one.
    if (fileContent && file === this.files()[0]) this.fileContent.set(fileContent);
  }

  protected removeRow(row: ExpirationRow) {
    const fileContent = this.fileContent();
    // The rows must not change during a request, because `execute` recognizes them by the identity
    // of the array. A filtered copy would make it skip the results.
    if (!fileContent || this.sending.isBusy()) return;
    const isOtherRow = (_: unknown, at: number) => fileContent.users[at] !== row;
    this.fileContent.set({
      ...fileContent,
      users: fileContent.users.filter(isOtherRow),
      lines: fileContent.lines.filter(isOtherRow),
    });
  }

  private async execute() {
    // The same array is used for the confirmation, the request and the comparison after it.
    const userList = this.users() ?? [];
    if (!(await this.sending.run(() => this.confirmNeverExpiring(userList)))) return;
    const reply = await this.sending.run(() =>
      this.lcm
        .batchChangeAccountExpiration({ userList })
        .pipe(map((answer) => throwIfRefused(answer))),
    );
    // Without a reply the state is unchanged, so the rows stay in the list and the button still
    // says "Execute".
    if (!reply) return;
    // If the reply contains no rows, the sent ones stand in for them. `hasFailed` counts a row
    // without a result code as successful.
    const results = reply.users ?? userList;
    // Display the results only if the page still shows the rows that were sent. The user may have
    // gone back to the file selection during the request.
    const fileContent = this.fileContent();
    if (fileContent?.users === userList) {
      // Moves failed rows to the top, where they are noticed in a long list. The booleans count as
      // 1 and 0, so a failed row compared with a successful one gives -1 and comes first. The sort
      // is stable, so both groups keep their order.
      const users = results.toSorted((one, other) => +hasFailed(other) - +hasFailed(one));
      // After sorting, `lines` no longer matches `users` by position. Only the report needs that
      // match, and it is empty once `uploadCompleted` is set.
      this.fileContent.set({ ...fileContent, users });
      this.uploadCompleted.set(true);
    }
    // The outcome is displayed even if the user has gone back, because the request has been
    // answered all the same.
    const failureText = failedExpirationsText(results);
    await (failureText
      ? this.sending.showOutcome(failureText, { type: 'error' })
      : this.sending.showOutcome('Congratulations! Job executed successfully'));
  }

  /**
   * Asks the user to confirm accounts that will never expire. An empty date is easy to overlook in
   * a long file, and later nobody notices that the account doesn't expire.
   */
  private async confirmNeverExpiring(users: readonly ExpirationRow[]) {
    const neverExpiring = users.filter((row) => isNeverDate(row.expirationIsoDateTime));
    if (!neverExpiring.length) return true;
    const answer = await this.utility.ask({
      type: 'warning',
      message: `These accounts will never expire: ${shortenList(neverExpiring.map(accountOf))}`,
      buttons: [{ text: 'Cancel', role: 'cancel' }, { text: 'Continue' }],
    });
    // Any answer other than "Continue" counts as a refusal, and `execute` then sends nothing.
    return answer === 'Continue';
  }

  private async finish() {
    await this.router.navigateByUrl('/mainmenu');
  }
}
