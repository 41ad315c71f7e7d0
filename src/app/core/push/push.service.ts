import { inject, Service } from '@angular/core';
import { Router } from '@angular/router';
import { firstValueFrom } from 'rxjs';
import { fillPath } from '../http/fill-path';
import { outcomeOf } from '../http/outcome';
import { queryOf } from '../http/request-options';
import { decodeAccessToken, type DecodedUserData } from '../session/access-token';
import { AuthService } from '../session/auth.service';
import { ApiPaths } from '../vocabulary/api-paths';
import { AppMessages } from '../vocabulary/app-messages';
import { StorageKeys } from '../vocabulary/storage-keys';
import { PushGateway, type PushMessage } from './push-gateway';
import { recordOf, subjectOf, textsOf, type RequestRecord } from './push-message';
import { PushToasts } from './push-toasts';

/** The one topic that every phone follows. */
const TOPIC = 'QuillonPassgate';

/** On these pages a person is in the middle of something that a dialog would spoil. */
const quietPages = ['/creategroup/final-result', '/connectors', '/reset', '/change'];

/** Push messages of this device, and the registry that says whose they are. */
@Service()
export class PushService extends PushToasts {
  private readonly auth = inject(AuthService);
  private readonly gateway = inject(PushGateway);
  private readonly router = inject(Router);

  /** Never fails: without push messages everything else goes on. */
  async setUpFCM(loggedIn: boolean) {
    try {
      await (this.shell.isPhone ? this.setupFCMMobileListeners(loggedIn) : this.setUpWebFCM());
    } catch (error) {
      console.warn(error);
    }
  }

  async setUpWebFCM() {
    await this.gateway.listen({ received: (message) => this.onReceiveMsg(message) });
    await this.takeToken();
  }

  async setupFCMMobileListeners(loggedIn: boolean) {
    await this.gateway.listen({
      received: this.registerPushNotificationReceivedListener(loggedIn),
      tapped: this.registerPushNotificationActionPerformedListener(loggedIn),
    });
    if (await this.takeToken()) await this.gateway.subscribeTo(TOPIC);
  }

  /** A new token is registered at once, or the person would get no messages before their next sign-in. */
  private async takeToken() {
    const token = await this.gateway.getToken();
    if (token && token !== this.firebaseToken) {
      console.log('Firebase token: received');
      this.storage.localSet(StorageKeys.FIREBASE_TOKEN, token);
      const user = this.signedInUser();
      if (user) await this.checkFirebaseToken(token, user);
    }
    return token;
  }

  private signedInUser() {
    return decodeAccessToken(this.storage.localGet(StorageKeys.ACCESS_TOKEN, false));
  }

  /** Stops listening. A browser goes on: its messages end with its place in the registry. */
  logout() {
    if (this.shell.isPhone) void this.gateway.stopListening().catch(() => undefined);
  }

  onReceiveMsg(message: PushMessage) {
    console.log('UUI notification received:', message.data?.notificationType ?? 'plain');
    if (!message.data || !message.notification) return;
    const { title, body } = textsOf(message);
    const subject = subjectOf(message);
    if (subject.kind !== 'report') this.countRequests();
    switch (subject.kind) {
      case 'request':
      case 'new-requests':
        if (quietPages.some((page) => this.router.url.includes(page))) return;
        return this.offer(title, body, 'request' in subject ? subject.request : undefined);
      case 'report':
        return void this.promptReportToast(title, subject.report);
      default:
        return void this.promptToast(title, body);
    }
  }

  registerPushNotificationReceivedListener(loggedIn: boolean) {
    return (message: PushMessage) => {
      const { action, textInput } = message.data ?? {};
      if (action && textInput) {
        if (action === 'approve' || action === 'deny') void this.decide(message, action, textInput);
        return;
      }
      const { title, body } = textsOf(message);
      const subject = subjectOf(message);
      if (subject.kind !== 'report') this.countRequests();
      switch (subject.kind) {
        case 'request':
          return loggedIn ? this.tellOf(1, subject.request) : this.keepForSignIn(subject.request);
        case 'new-requests':
          return loggedIn ? this.tellOf(subject.count) : this.keepForSignIn(subject.count);
        case 'report':
          return void this.promptReportToast(title, subject.report);
        default:
          return void this.promptToast(title, body);
      }
    };
  }

  registerPushNotificationActionPerformedListener(loggedIn: boolean) {
    return (message: PushMessage) => {
      if (!loggedIn) return;
      const subject = subjectOf(message);
      switch (subject.kind) {
        case 'request':
          return void this.openRequest(subject.request);
        case 'new-requests':
          return void this.openRequest();
        case 'request-history':
          return void this.openStatus(subject.request);
        case 'report':
          return void this.onDownloadClick(subject.report);
      }
    };
  }

  /** A new request or a finished decision changes the number beside "Pending Requests". */
  private countRequests() {
    if (this.auth.loggedIn()) {
      this.auth.GetApproverRequestsCount().subscribe({ error: () => undefined });
    }
  }

  private tellOf(count: number, request?: RequestRecord) {
    const ending = count > 1 ? 's' : '';
    const message = `Do you want to see the request${ending} now?`;
    this.offer(`You have ${count} new request${ending}`, message, request);
  }

  private offer(header: string | undefined, message: string, request?: RequestRecord) {
    void this.utility.displayGenericAlert({
      type: 'notification',
      header,
      message,
      buttons: [
        { text: 'No', role: 'cancel' },
        { text: 'Yes', handler: () => this.openRequest(request) },
      ],
    });
  }

  /** Without a request, as when there are several new ones, the inbox. */
  private async openRequest(request?: RequestRecord) {
    if (!request) return this.router.navigateByUrl('/approver/requests');
    this.storage.localSet(StorageKeys.APPROVER_DETAIL, {
      request,
      isAdminMode: false,
      fromNotification: true,
    });
    return this.router.navigateByUrl(`/approver/requests/${request.id}`);
  }

  private openStatus(request: RequestRecord) {
    this.storage.localSet(StorageKeys.REQUEST_STATUS_DETAIL, request);
    return this.router.navigateByUrl(`/approver/request-status/${request.id}`);
  }

  /** Opens after the next sign-in. */
  private keepForSignIn(data: RequestRecord | number) {
    const target = typeof data === 'number' ? 'approver/requests' : 'approver/detail';
    this.storage.localSet(StorageKeys.REDIRECT_FOR_NOTIFICATION, target);
    this.storage.localSet(StorageKeys.NOTIFICATION_TYPE, 'request');
    this.storage.localSet(StorageKeys.NOTIFICATION_DATA, data);
  }

  /** Carries out what was typed into the notification itself. */
  private async decide(message: PushMessage, decision: string, comment: string) {
    const user = this.signedInUser();
    if (!user) return;
    try {
      const request = recordOf(message);
      const reply = request
        ? await firstValueFrom(
            this.performActionRequests(
              false,
              { ...request, description: comment },
              decision,
              false,
              user,
            ),
          )
        : undefined;
      if (outcomeOf(reply).kind === 'refused') throw new Error('The decision was refused.');
      await this.utility.displaySuccessAlert(AppMessages.SUCCESS_REQUEST_DECISION);
    } catch {
      await this.utility.displayErrorAlert(AppMessages.SOMETHING_WENT_WRONG);
    }
  }

  performActionRequests(
    cc: boolean,
    { id, description }: RequestRecord,
    decision: string,
    adminMode: boolean,
    approver: DecodedUserData,
    ticketed = true,
  ) {
    const body = {
      requestId: id,
      decision,
      comment: description,
      approverDomain: approver.UserPrimaryDomain,
      approverName: approver.UserId,
      adminMode,
      evidences: [],
      isSensitive: false,
    };
    return this.http.post(this.baseUrl + this.createUrl(ApiPaths.ACTION_RESULT, id), body, {
      params: queryOf({ ticketed, fireBaseToken: this.firebaseToken, cc }),
    });
  }

  createUrl(path: string, requestId: number | string) {
    return fillPath(path, { request_id: requestId });
  }
}
