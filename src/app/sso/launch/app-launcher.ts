import { HttpErrorResponse } from '@angular/common/http';
import { computed, inject, Injectable, signal } from '@angular/core';
import { Router } from '@angular/router';
import { concatMap, lastValueFrom, tap } from 'rxjs';
import { PhoneShell } from '../../core/device/phone-shell';
import { WindowOpener, type PendingWindow } from '../../core/device/window-opener';
import { createPageCheck } from '../../core/events/page-check';
import { showError } from '../../core/feedback/show-error';
import { UtilityService } from '../../core/feedback/utility.service';
import { isSessionOver } from '../../core/http/outcome';
import { AuthService } from '../../core/session/auth.service';
import { StorageService } from '../../core/storage/storage.service';
import { StorageKeys } from '../../core/constants/storage-keys';
import { DashboardApps } from '../dashboard/dashboard-apps';
import { appNames, type AppId, type SsoApp } from '../sso-app';
import { SsoAppsService } from '../sso-apps.service';
import { logFailure } from '../sso-api';
import { strip } from './cipher';
import { ExtensionBridge } from './extension-bridge';
import { signatureOf, type FormSignatureRecord } from './form-signature';
import { InAppLaunch } from './in-app-launch';
import { isSafeUrl, launchUrl, type LaunchSession } from './launch-url';

/** Error that the user can resolve. Its message explains how. */
class LaunchNotPossible extends Error {}
/** Error for an application that only the browser extension can open. */
class ExtensionMissing extends Error {
  readonly app: SsoApp;

  constructor(app: SsoApp) {
    super();
    this.app = app;
  }
}
/**
 * Error for a launch that was stopped because the user has left the page. A window must not open
 * over the next page.
 */
class UserLeftPage extends Error {}

/**
 * Opens applications, and marks their tiles as open. If no window opens, the mark is removed again.
 */
@Injectable()
export class AppLauncher {
  private readonly auth = inject(AuthService);
  private readonly extension = inject(ExtensionBridge);
  private readonly inAppLaunch = inject(InAppLaunch);
  private readonly isPhone = inject(PhoneShell).isPhone;
  private readonly dashboardApps = inject(DashboardApps);
  private readonly storage = inject(StorageService);
  private readonly utility = inject(UtilityService);
  private readonly windows = inject(WindowOpener);
  private readonly untilLogout = inject(SsoAppsService).untilLogout;
  private readonly router = inject(Router);
  /**
   * IDs of the applications whose credentials are loading. A second tap on one of them is ignored.
   */
  private readonly loadingIds = signal<ReadonlySet<AppId>>(new Set());
  readonly isFetching = computed(() => this.loadingIds().size > 0);

  /**
   * Opens one or more applications. If several fail for the same reason, only one error message
   * appears.
   */
  async goToAppSite(...apps: SsoApp[]) {
    const appsForExtension: SsoApp[] = [];
    for (const launch of await (this.isPhone
      ? this.launchOneByOne(apps)
      : this.launchTogether(apps))) {
      if (launch.status === 'fulfilled') continue;
      const error: unknown = launch.reason;
      if (error instanceof UserLeftPage) continue;
      if (error instanceof ExtensionMissing) {
        appsForExtension.push(error.app);
        continue;
      }
      if (error instanceof HttpErrorResponse) logFailure(error);
      else if (!(error instanceof LaunchNotPossible) && !isSessionOver(error))
        console.error('Error going to app site', (error as Error).stack ?? '');
      showError(this.utility, error, error instanceof LaunchNotPossible ? error.message : '');
    }
    if (appsForExtension.length) {
      const text = `Install the browser extension to open ${appNames(appsForExtension)}.`;
      showError(this.utility, new Error(text), text);
    }
  }

  private launchTogether(apps: SsoApp[]) {
    return Promise.allSettled(apps.map((app) => this.tryGoToAppSite(app)));
  }

  /**
   * Opens applications one after the other, because a phone has only one window for them. Each
   * application opens when the user has closed the previous one.
   */
  private async launchOneByOne(apps: SsoApp[]) {
    const mayOpen = this.createOpenCheck();
    const launches = [];
    this.inAppLaunch.markClosed();
    for (const app of apps) {
      await this.inAppLaunch.waitUntilClosed();
      if (!mayOpen()) return launches;
      launches.push(...(await this.launchTogether([app])));
    }
    return launches;
  }

  /**
   * Opens an application, if possible immediately, because browsers block windows that open too
   * long after a tap. Only applications with a sign-in form must wait until their credentials have
   * loaded.
   */
  private async tryGoToAppSite(app: SsoApp) {
    if (this.loadingIds().has(app.Id)) return;
    const undoMark = this.dashboardApps.markLaunched(app.Id);
    const search = this.dashboardApps.searchInput();
    let hasOpened = false;
    let pendingWindow: PendingWindow | undefined;
    try {
      const address = launchUrl(app, this.session());
      if (app.isWebFormAuth) {
        this.loadingIds.update((ids) => new Set([...ids, app.Id]));
        // Prepare a window during the tap, because Safari blocks windows that open later. The
        // browser extension doesn't need it, because it opens its own window.
        if (!this.isPhone && !this.extension.isInstalled())
          pendingWindow = this.windows.openLater();
        const mayOpen = this.createOpenCheck();
        const opened = this.auth.getAllItems(app.AccessKey).pipe(
          concatMap(async (record) => {
            const launchUrl = await this.launchUrlOf(record, app, address);
            // On a phone, another application may have opened while the credentials were loading.
            // Wait until the user has closed it.
            if (!hasOpened) await this.inAppLaunch.waitUntilClosed();
            if (!mayOpen()) throw new UserLeftPage();
            this.openNewTab(launchUrl, app, record, hasOpened ? undefined : pendingWindow);
            pendingWindow = undefined;
          }),
          tap(() => (hasOpened = true)),
        );
        await lastValueFrom(opened);
      } else this.openNewTab(address, app);
      // Clear the search, unless the user has changed it while the application was opening.
      if (this.dashboardApps.searchInput() === search) this.dashboardApps.search('');
    } catch (error) {
      if (!hasOpened) undoMark();
      throw error;
    } finally {
      pendingWindow?.close();
      this.loadingIds.update((ids) => new Set([...ids].filter((id) => id !== app.Id)));
    }
  }

  /** Returns a function that checks whether the user is still signed in and on the same page. */
  private createOpenCheck() {
    const session = this.untilLogout();
    const isStillOnPage = createPageCheck(this.router);
    return () => !session.aborted && isStillOnPage();
  }

  /** Returns the URL of an application's sign-in form. */
  private async launchUrlOf(
    record: FormSignatureRecord,
    { AccessKey }: SsoApp,
    defaultUrl: string,
  ) {
    const signature = signatureOf(record);
    const href = signature?.HrefBytes_Mobile ?? signature?.HrefBytes;
    const supported = this.isPhone && record.Signature?.Mobile_Supported?.ValueBytes;
    if (supported && (await strip(supported, AccessKey)) === 'false')
      throw new LaunchNotPossible(
        "This application can't be opened on mobile. Please open it from browser.",
      );
    return (href ? await strip(href, AccessKey) : defaultUrl) ?? '';
  }

  private openNewTab(
    address: string,
    app: SsoApp,
    record?: FormSignatureRecord,
    later?: PendingWindow,
  ) {
    if (!isSafeUrl(address)) throw new Error('The application has no address that can be opened.');
    if (!this.isPhone && record?.Signature !== undefined) {
      later?.close();
      this.extension.launch(toExtensionRecord(record, address, app.AccessKey));
      if (!this.extension.isInstalled()) throw new ExtensionMissing(app);
    } else if (this.isPhone) {
      if (!this.inAppLaunch.open(address, app, record)) throw new Error('No window came.');
    } else if (!(later ? later.show(address) : this.windows.open(address))) {
      throw new LaunchNotPossible(
        `Your browser has blocked a new window. Allow pop-ups for ${location.host} to open your applications.`,
      );
    }
  }

  private session(): LaunchSession {
    return {
      baseUrl: this.auth.baseUrl,
      token: this.storage.localGet(StorageKeys.SSO_TOKEN, false) ?? '',
      oidc: this.storage.localGet<LaunchSession['oidc']>(StorageKeys.OIDC_DATA),
    };
  }
}

function toExtensionRecord(record: FormSignatureRecord, Href: string, ntkylf: string) {
  const { Signature, Signatures } = record;
  if (Signature) return { ...record, Signature: { ...Signature, Href }, ntkylf };
  if (!Signatures?.length) throw new Error('The application has no form to fill.');
  return { ...record, Signatures: [{ ...Signatures[0], Href }, ...Signatures.slice(1)], ntkylf };
}
