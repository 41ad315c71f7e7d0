import { inject, Service, signal, type WritableSignal } from '@angular/core';
import { Router } from '@angular/router';
import { decisionDraftKey } from '../api/approver/request-decisions';
import { PhoneShell } from '../device/phone-shell';
import { reopenPage } from '../events/on-screen';
import { RecordChanges } from '../events/record-changes';
import { whenTypingStops } from '../events/when-typing-stops';
import { UtilityService } from '../feedback/utility.service';
import { backgroundRequestContext } from '../http/request-options';
import type { DecodedUserData } from '../session/access-token';
import { AuthService } from '../session/auth.service';
import { DraftStore } from '../storage/draft-store';
import { StorageService } from '../storage/storage.service';
import { StorageKeys } from '../constants/storage-keys';
import { DeviceRegistry } from './device-registry';
import { PushDecisions } from './push-decisions';
import { PushGateway } from './push-gateway';
import type { PushMessage } from './push-provider';
import {
  recordOf,
  parsePushSubject,
  textsOf,
  type RequestRecord,
  type PushSubject,
} from './push-message';
import { PushToasts } from './push-toasts';

/** Topic that every phone subscribes to. */
const TOPIC = 'QuillonPassgate';

const INBOX = '/approver/requests';

/**
 * Pages on which browsers show no dialog about new requests, because it would interrupt the user in
 * the middle of a task.
 */
const uninterruptedPages = ['/create/final-result', '/connectors', '/reset', '/change'];

/** Texts of a dialog that offers to open a request. Without a request, it opens the inbox. */
interface Offer {
  header: string | undefined;
  message: string;
  request?: RequestRecord | undefined;
}

@Service()
export class PushService {
  private readonly auth = inject(AuthService);
  private readonly drafts = inject(DraftStore);
  private readonly decisions = inject(PushDecisions);
  private readonly gateway = inject(PushGateway);
  private readonly changes = inject(RecordChanges);
  private readonly registry = inject(DeviceRegistry);
  private readonly router = inject(Router);
  private readonly shell = inject(PhoneShell);
  private readonly storage = inject(StorageService);
  private readonly toasts = inject(PushToasts);
  private readonly utility = inject(UtilityService);
  /** New requests that the open dialog announces. Undefined if there is no such dialog. */
  private newRequests?: WritableSignal<Offer & { count: number }> | undefined;

  /**
   * Starts to receive push messages. Errors are only logged, because everything else works without
   * push messages.
   */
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
    await this.listenOnPhone(loggedIn);
    if (await this.takeToken()) await this.gateway.subscribeTo(TOPIC);
  }

  private listenOnPhone(loggedIn: boolean) {
    return this.gateway.listen({
      received: this.registerPushNotificationReceivedListener(loggedIn),
      tapped: this.registerPushNotificationActionPerformedListener(loggedIn),
    });
  }

  /**
   * Gets the push token. A new token is registered at once. Otherwise, the user would get no
   * messages until their next sign-in.
   */
  private async takeToken() {
    const token = await this.gateway.getToken();
    if (token && token !== this.registry.firebaseToken) {
      console.log('Firebase token: received');
      this.storage.localSet(StorageKeys.FIREBASE_TOKEN, token);
      const user = this.auth.loggedIn() && this.auth.getDecodedUserData();
      if (user) await this.registry.checkFirebaseToken(token, user);
    }
    return token;
  }

  checkFirebaseToken(firebaseToken: string, user: DecodedUserData) {
    return this.registry.checkFirebaseToken(firebaseToken, user);
  }

  clearFirebaseToken() {
    return this.registry.clearFirebaseToken();
  }

  /**
   * Removes the displayed notifications, because the next user must not see them.
   *
   * On a phone, the application must also receive messages while nobody is signed in. Otherwise,
   * the phone would collect the messages and deliver them to the next user.
   */
  async logout() {
    if (this.shell.isPhone) await this.listenOnPhone(false);
    await this.gateway.clearShown();
  }

  onReceiveMsg(message: PushMessage) {
    console.log('UUI notification received:', message.data?.notificationType ?? 'plain');
    if (!message.data || !message.notification || !this.auth.loggedIn()) return;
    const { title, body } = textsOf(message);
    const subject = parsePushSubject(message);
    if (subject.kind !== 'report') this.countRequests();
    switch (subject.kind) {
      case 'request':
      case 'new-requests':
        if (uninterruptedPages.some((page) => this.router.url.includes(page))) return;
        return void this.announceRequests(subject, { header: title, message: body });
      case 'report':
        return void this.toasts.promptReportToast(title, subject.report);
      default:
        return void this.toasts.promptToast(title, body);
    }
  }

  registerPushNotificationReceivedListener(loggedIn: boolean) {
    return (message: PushMessage) => {
      const { action, textInput } = message.data ?? {};
      if (action && textInput) {
        if (action !== 'approve' && action !== 'deny') return;
        return void (loggedIn
          ? this.decide(message, action, textInput)
          : this.decisions.reportUndecided(message));
      }
      const { title, body } = textsOf(message);
      const subject = parsePushSubject(message);
      if (!loggedIn) return this.storeForSignIn(subject);
      if (subject.kind !== 'report') this.countRequests();
      switch (subject.kind) {
        case 'request':
        case 'new-requests':
          return void this.announceRequests(subject);
        case 'report':
          return void this.toasts.promptReportToast(title, subject.report);
        default:
          return void this.toasts.promptToast(title, body);
      }
    };
  }

  /**
   * Sends a decision that the user has entered in a notification. Such a decision contains no
   * dates.
   *
   * If the user has already selected dates on the request's page, offers to open that page instead.
   * Without the dates, an account that should be deleted next month would be deleted at once.
   */
  private decide(message: PushMessage, decision: 'approve' | 'deny', comment: string) {
    const request = recordOf(message);
    if (decision === 'deny' || !request || !this.drafts.hasDraft(decisionDraftKey(request)))
      return this.decisions.decide(message, decision, comment);
    const offer = {
      header: 'Not approved yet',
      message: 'Open this request to approve it with the dates you chose?',
      request,
    };
    return this.offerToOpenRequest(() => offer);
  }

  registerPushNotificationActionPerformedListener(loggedIn: boolean) {
    return async (message: PushMessage) => {
      const subject = parsePushSubject(message);
      if (!loggedIn) return this.storeForSignIn(subject);
      switch (subject.kind) {
        case 'request':
          await this.openRequest(subject.request);
          break;
        case 'new-requests':
          await this.openRequest();
          break;
        case 'request-history':
          return void this.openStatus(subject.request);
        case 'report':
          return void this.toasts.onDownloadClick(subject.report);
      }
      // The session may have ended while the page was opening.
      if (!this.auth.loggedIn()) this.storeForSignIn(subject);
    };
  }

  /** Updates the number next to "Pending Requests" after a new request or a finished decision. */
  private countRequests() {
    this.changes.reportFinishedWork();
    if (this.auth.loggedIn()) {
      this.auth
        .GetApproverRequestsCount(backgroundRequestContext())
        .subscribe({ error: () => undefined });
    }
  }

  /**
   * Offers to open new requests. If the dialog about earlier ones is still open, it shows the total
   * number instead, because many dialogs would cover the page.
   */
  private async announceRequests(
    { request, count = 1 }: { request?: RequestRecord; count?: number },
    texts?: Pick<Offer, 'header' | 'message'>,
  ) {
    const earlier = this.newRequests;
    const total = count + (earlier?.().count ?? 0);
    const ending = total > 1 ? 's' : '';
    const offer = {
      count: total,
      header: `You have ${total} new request${ending}`,
      message: `Do you want to see the request${ending} now?`,
    };
    if (earlier) return earlier.set(offer);
    this.newRequests = signal({ ...offer, ...texts, request });
    await this.offerToOpenRequest(this.newRequests).finally(() => (this.newRequests = undefined));
  }

  /** Asks whether to open a request. The dialog shows the current texts of the offer. */
  private async offerToOpenRequest(offer: () => Offer) {
    const wasSignedIn = this.auth.loggedIn();
    await whenTypingStops();
    if (this.auth.loggedIn() !== wasSignedIn) return;
    const answer = await this.utility.ask({
      type: 'notification',
      get header() {
        return offer().header;
      },
      get message() {
        return offer().message;
      },
      buttons: [{ text: 'No', role: 'cancel' }, { text: 'Yes' }],
      isForAnyPage: true,
    });
    if (answer === 'Yes') void this.openRequest(offer().request);
  }

  private openRequest(request?: RequestRecord) {
    if (!request) return this.openInbox();
    this.storage.localSet(StorageKeys.APPROVER_DETAIL, {
      request,
      isAdminMode: false,
      fromNotification: true,
    });
    return this.router.navigateByUrl(`/approver/requests/${request.id}`);
  }

  /**
   * Opens the inbox for a message about several new requests. Clears the filter and loads the list
   * again, because the new requests may be hidden by the filter or not be loaded yet.
   */
  private openInbox() {
    this.drafts.startNewDraft(INBOX);
    return this.router.url === INBOX ? reopenPage() : this.router.navigateByUrl(INBOX);
  }

  private openStatus(request: RequestRecord) {
    this.storage.localSet(StorageKeys.REQUEST_STATUS_DETAIL, request);
    return this.router.navigateByUrl(`/approver/request-status/${request.id}`);
  }

  /**
   * Stores what the message is about until the next sign-in. The request or inbox then opens, but
   * only for the user that the device was registered to.
   */
  private storeForSignIn(subject: PushSubject) {
    if (subject.kind === 'request') this.storeNotification('approver/detail', subject.request);
    else if (subject.kind === 'new-requests')
      this.storeNotification('approver/requests', subject.count);
  }

  private storeNotification(target: string, data: RequestRecord | number) {
    this.storage.localSet(StorageKeys.REDIRECT_FOR_NOTIFICATION, target);
    this.storage.localSet(StorageKeys.NOTIFICATION_TYPE, 'request');
    this.storage.localSet(StorageKeys.NOTIFICATION_DATA, data);
    this.storage.localSet(StorageKeys.NOTIFICATION_PERSON, this.registry.person ?? '');
  }
}
