import { HttpClient } from '@angular/common/http';
import { inject, Service, signal } from '@angular/core';
import { map, tap, type Observable } from 'rxjs';
import { yieldToBrowser } from '../../core/export/yield-to-browser';
import { isOneByte } from '../../core/formats/one-byte-base64';
import { readRows } from '../../core/formats/read-file';
import { fillPath } from '../../core/http/fill-path';
import { requireSuccessfulResponse, type ActionReply } from '../../core/http/outcome';
import { changeRequestContext } from '../../core/http/request-options';
import { AuthService } from '../../core/session/auth.service';
import { ApiPaths } from '../../core/constants/api-paths';
import type { BatchJob, BatchUserEntry } from './batch-job';

export interface UploadReply extends ActionReply {
  /** Users that the server rejected. The format may differ from that of the uploaded users. */
  invalidList?: unknown[] | null;
}

/**
 * Contents of the user file that the agent selected. The fields from `withUnsupportedPassword` to
 * `rejectedLines` list the line numbers of skipped lines.
 */
export interface UserFile {
  userList: BatchUserEntry[];
  /** Line number of each user in `userList`. */
  lines: number[];
  /** Lines whose password contains characters that users can't enter when they sign in. */
  withUnsupportedPassword: number[];
  /** Lines whose password is in quotes. The program that wrote the file may have added them. */
  withQuotedPassword: number[];
  withoutPassword: number[];
  /** Lines that don't have the expected three fields. */
  rejectedLines: number[];
  /** Heading of the column that contains the passwords. */
  passwordColumn: string;
}

/**
 * Returns whether the password is in quotes. Many programs add quotes around text when they export
 * a file. If they became part of the password, the user couldn't sign in.
 */
const isQuoted = (text: string) => /^".*"$/.test(text);

/** Manages jobs that reset the passwords of many users at once. "Bpr" is "batch password reset". */
@Service()
export class BprService {
  private readonly http = inject(HttpClient);
  private readonly auth = inject(AuthService);
  private readonly changeCount = signal(0);
  /**
   * Increases when the server has responded to a request that changes a job. Lists then reload,
   * because a list that was loaded in the meantime may be outdated.
   */
  readonly changes = this.changeCount.asReadonly();

  checkPermission() {
    return this.get(ApiPaths.BATCH_PASSWORD_CHECK);
  }

  createBatchJob(request: { jobName: string }) {
    const url = this.url(ApiPaths.BATCH_PASSWORD_CREATE_JOB);
    return this.http.post<ActionReply & { jobId_Created?: number }>(url, request, {
      context: changeRequestContext(),
    });
  }

  uploadJobUsers(jobId: number, body: { userList: BatchUserEntry[] }) {
    const url = this.url(ApiPaths.BATCH_PASSWORD_UPLOAD_USERS, { jobId });
    return this.change(this.http.post<UploadReply>(url, body, { context: changeRequestContext() }));
  }

  /** Loads the users whose passwords the job will reset. */
  getJobUsersInput(jobId: number) {
    return this.get<{ userList?: BatchUserEntry[] | null }>(
      ApiPaths.BATCH_PASSWORD_LIST_USERS_INPUT_JOB,
      { jobId },
    );
  }

  /** Removes a user from the job. Only for users that the server accepted after the upload. */
  deleteSuccessfulJobUserEntry(jobId: number, entryId: number) {
    const url = this.url(ApiPaths.BATCH_PASSWORD_DELETE_USER_ENTRY_SUCCES_JOB, { jobId, entryId });
    return this.change(this.http.delete<ActionReply>(url, { context: changeRequestContext() }));
  }

  /** Tells the server that all users have been added, so that the job can be executed. */
  markJobUploadAsComplete(jobId: number) {
    const url = this.url(ApiPaths.BATCH_PASSWORD_MARK_JOB_UPLOAD_COMPLETE, { jobId });
    return this.change(this.http.patch<ActionReply>(url, {}, { context: changeRequestContext() }));
  }

  getJobsOwnedByUser() {
    return this.get<{ jobList?: BatchJob[] | null }>(
      ApiPaths.BATCH_PASSWORD_LIST_JOBS_OWNED_BY_USER,
    );
  }

  getJobStatus(jobId: number) {
    return this.get<{ job: BatchJob }>(ApiPaths.BATCH_PASSWORD_JOB_STATUS, { jobId });
  }

  getDetailedUserJobResult(jobId: number) {
    return this.get(ApiPaths.BATCH_PASSWORD_DETAILED_USER_JOB_RESULTS, { jobId });
  }

  /**
   * Starts the job, which resets the passwords of all its users. Despite its name, the method
   * changes data.
   */
  getDetailedUserJobExecute(jobId: number) {
    const url = this.url(ApiPaths.BATCH_PASSWORD_JOB_EXECUTE, { jobId });
    return this.change(this.http.post<ActionReply>(url, {}, { context: changeRequestContext() }));
  }

  async processFile(file: Blob): Promise<UserFile> {
    const { rows, lines, rejectedLines, lastColumnName: passwordColumn } = await readRows(file);
    const entries = rows.map(([userDomain, userName, userPassword], at) => ({
      line: lines[at],
      entry: { uniqueId: 0, userDomain, userName, userPassword, resetMappedAccounts: true },
    }));
    // The server would accept passwords with characters such as "€", but users couldn't sign in
    // with them.
    const unusable = entries.filter(({ entry }) => !isOneByte(entry.userPassword));
    const quoted = entries.filter(({ entry }) => isQuoted(entry.userPassword));
    const empty = entries.filter(({ entry }) => !entry.userPassword);
    const rejected = new Set([...unusable, ...quoted, ...empty]);
    const usable = entries.filter((each) => !rejected.has(each));
    // Let the browser update the screen, because reading the file and then sending thousands of
    // users are both long tasks.
    await yieldToBrowser();
    return {
      userList: usable.map(({ entry }) => entry),
      lines: usable.map(({ line }) => line),
      withUnsupportedPassword: unusable.map(({ line }) => line),
      withQuotedPassword: quoted.map(({ line }) => line),
      withoutPassword: empty.map(({ line }) => line),
      rejectedLines,
      passwordColumn,
    };
  }

  private get<Reply>(path: string, values?: Record<string, number>) {
    return this.http
      .get<ActionReply & Reply>(this.url(path, values))
      .pipe(map(requireSuccessfulResponse));
  }

  private change<Reply>(call: Observable<Reply>) {
    return call.pipe(tap(() => this.changeCount.update((count) => count + 1)));
  }

  private url(path: string, values: Record<string, number> = {}) {
    return this.auth.baseUrl + fillPath(path, values);
  }
}
