import { Component, computed, inject, viewChild, ViewEncapsulation } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { ActivatedRoute, Router } from '@angular/router';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonRefresher } from '@ionic/angular/ion-refresher';
import { IonRefresherContent } from '@ionic/angular/ion-refresher-content';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { addIcons } from 'ionicons';
import { personOutline, trashOutline } from 'ionicons/icons';
import { skip, tap } from 'rxjs';
import { onBackButton, onPageLeave, onScreen } from '../../core/events/on-screen';
import { preload } from '../../core/events/preload';
import { DialogService } from '../../core/feedback/dialog.service';
import { showError } from '../../core/feedback/show-error';
import { UtilityService } from '../../core/feedback/utility.service';
import { pageResource } from '../../core/http/page-resource';
import { pageAction } from '../../core/http/page-action';
import { AuthService } from '../../core/session/auth.service';
import { LoadFailedComponent } from '../../shared/list/load-failed.component';
import { renderInSteps } from '../../shared/list/render-in-steps';
import { ScrollToHideDirective } from '../../shared/list/scroll-to-hide.directive';
import { SearchFieldComponent } from '../../shared/list/search-field.component';
import { placeholders } from '../placeholders';
import { ssoAppsFilter } from '../sso-apps-filter';
import { showSharedSearch, SsoAppsService } from '../sso-apps.service';
import { SsoEditNoAppsComponent } from '../sso-edit-no-apps.component';
import { appNames, type SsoApp } from '../sso-app';
import { SsoService } from '../sso.service';
import { commonTagsOf } from '../tags';
import { IconTileComponent } from '../tile/icon-tile.component';
import { AccountFormComponent, loadPasswordAlert } from './account-form.component';
import { AppCredentials } from './app-credentials';
import {
  APP_NOT_FOUND,
  NOTHING_TO_REMOVE,
  SsoEditMessages,
  tabs,
  type EditMode,
} from './edit-modes';
import { EditSession, type SaveResult } from './edit-session';
import type { TagResult } from './edit-tag.modal';
import { SsoAppTileComponent } from './sso-app-tile.component';
import { SsoEditService } from './sso-edit.service';

const loadTagEditor = () => import('./edit-tag.modal').then((m) => m.EditTagModal);

/** Lets the user select applications, and then change or remove them. */
@Component({
  selector: 'app-sso-app-edit',
  imports: [
    AccountFormComponent,
    IconTileComponent,
    IonButton,
    IonContent,
    IonHeader,
    IonIcon,
    IonRefresher,
    IonRefresherContent,
    IonToolbar,
    LoadFailedComponent,
    ScrollToHideDirective,
    SearchFieldComponent,
    SsoAppTileComponent,
    SsoEditNoAppsComponent,
  ],
  providers: [AppCredentials, EditSession, SsoEditService],
  templateUrl: './sso-app-edit.page.html',
  styleUrl: '../tiles.scss',
  encapsulation: ViewEncapsulation.None,
  host: { class: 'my-apps board' },
})
export class SsoAppEditPage {
  private readonly accounts = inject(AppCredentials);
  private readonly auth = inject(AuthService);
  private readonly dialogs = inject(DialogService);
  private readonly route = inject(ActivatedRoute);
  private readonly router = inject(Router);
  private readonly sso = inject(SsoService);
  private readonly utility = inject(UtilityService);
  private readonly sending = pageAction(() => appNames(this.session.selectedApps()));
  protected readonly isBusy = this.sending.isBusy;
  protected readonly session = inject(EditSession);
  protected readonly ssoAppsService = inject(SsoAppsService);

  private readonly searchControl = viewChild(SearchFieldComponent);
  protected readonly tabs = tabs;
  protected readonly placeholderTiles = placeholders(3, 141);
  /** The user's applications, which the server calls "portal". */
  protected readonly portal = pageResource({
    load: () => {
      this.session.startEditing([]);
      return this.sso.getPortalData().pipe(tap((apps) => this.startEditing(apps)));
    },
    hidesErrorDialog: true,
  });
  protected readonly matchingApps = computed(() =>
    ssoAppsFilter(this.session.portalData(), this.ssoAppsService.searchUpdate()),
  );
  /**
   * Applications whose tiles are rendered. Empty while a tab covers them ("EditApplications" means
   * that no tab is active). When the user returns, the tiles are rendered in steps again.
   */
  protected readonly renderedApps = renderInSteps(
    () => (this.session.headerSelected() === 'EditApplications' ? this.matchingApps() : []),
    ({ Id }) => Id,
  );
  private readonly isOnScreen = onScreen();
  /** True while this page reports its own changes, so that it doesn't reload because of them. */
  private changedEmitted = false;

  constructor() {
    addIcons({ personOutline, trashOutline });
    preload(loadTagEditor, loadPasswordAlert);
    showSharedSearch(this.searchControl);
    this.ssoAppsService.appsUpdate
      .pipe(skip(1), takeUntilDestroyed())
      .subscribe(() => this.changedEmitted || !this.isOnScreen() || this.reloadApps());
    onBackButton(() => {
      if (this.ssoAppsService.searchUpdate()) this.ssoAppsService.OnSearchUpdated('');
      else void this.goToDashboard();
    });
    onPageLeave(() => {
      // After a logout, don't ask the next user about unsaved credentials.
      const isSameUser = this.auth.loggedIn() && !this.router.url.startsWith('/logout');
      if (isSameUser && !this.isBusy()) void this.offerToSave();
      this.session.clearCredentials();
    });
  }

  private startEditing(apps: readonly SsoApp[]) {
    const isAppFound = apps.some(({ Id }) => String(Id) === this.appId());
    this.session.startEditing(apps, isAppFound ? this.appId() : '');
    if (this.appId() && !isAppFound) void this.utility.displayErrorAlert(APP_NOT_FOUND);
  }

  /** Reloads the applications. The selection and the entered credentials are kept. */
  private reloadApps() {
    this.sso.getPortalData().subscribe({
      next: (apps) => this.session.renew(apps),
      error: () => undefined,
    });
  }

  /**
   * Returns the ID of the application whose form the page opens. The URL must also contain
   * `hasCredentials`, but its value doesn't matter.
   */
  private appId() {
    const query = this.route.snapshot.queryParamMap;
    return (query.get('hasCredentials') && query.get('appId')) ?? '';
  }

  protected refresh(refresher: HTMLIonRefresherElement) {
    this.portal.reload();
    void refresher.complete();
  }

  protected async choose(mode: EditMode) {
    const isRemovable = this.session.selectedApps().some((app) => app.isPersonalApp);
    // Ask nothing about the form of a single application, because it stays open.
    if (mode === 'RemoveApplication' && this.session.isSingleApp() && !isRemovable)
      return this.utility.displayErrorAlert(NOTHING_TO_REMOVE);
    const isForm = this.session.headerSelected() === 'UpdateAccount';
    const leavesForm = isForm && !(mode === 'UpdateAccount' && this.session.isSingleApp());
    if (this.isBusy() || (leavesForm && !(await this.offerToSave()))) return;
    if (!this.session.choose(mode)) {
      if (mode === 'RemoveApplication') void this.utility.displayErrorAlert(NOTHING_TO_REMOVE);
      return;
    }
    if (mode === 'AppTagApplications') void this.tagModal();
    if (mode === 'UpdateAccount') void this.readCredentials();
  }

  /**
   * Offers to save entered credentials when the user leaves their form. Returns false if the user
   * wants to stay on the form, or if saving fails.
   */
  private async offerToSave() {
    const apps = this.session.appsWithUnsavedCredentials();
    if (!apps.length) return true;
    const saves = apps.map((app) => this.accounts.createSave(app));
    const answer = await this.utility.ask({
      type: 'warning',
      message: `Save your changes to ${appNames(apps)}?`,
      buttons: [{ text: "Don't save", role: 'cancel' }, { text: 'Save' }],
      isForAnyPage: !this.isOnScreen(),
    });
    if (answer !== 'Save') {
      for (const app of apps) if (answer) this.accounts.undo(app);
      return !!answer;
    }
    const saved = await this.sending.run(() => Promise.all(saves.map((save) => save())));
    if (!saved) return false;
    this.emitAppsChange();
    // Wait until the user has closed this message, because the next dialog may cover it.
    await this.utility.ask({ type: 'success', message: SsoEditMessages.UpdateAccount });
    return true;
  }

  protected async cancel() {
    this.session.clearCredentials();
    await this.goToDashboard();
  }

  private async readCredentials() {
    const reads = this.session.selectedApps().map((app) => this.accounts.read(app));
    await Promise.all(reads).catch((error) => this.isOnScreen() && showError(this.utility, error));
  }

  private async tagModal() {
    const result = await this.dialogs.ask<TagResult>(
      'Edit Tags',
      loadTagEditor,
      { commonTags: commonTagsOf(this.session.selectedApps()) },
      { cssClass: ['dialog', 'roomy', 'edittag-modal-css'], staysOpenOn: ['backdrop-click'] },
    );
    if (result?.action !== 'saveTagChanges') return;
    if (
      !(await this.sending.run(() => this.throwIfPartlyFailed(this.session.saveTagChanges(result))))
    )
      return;
    this.emitAppsChange();
    await this.sending.showOutcome(SsoEditMessages.UpdateTags);
  }

  protected async updateSelectedApplications() {
    const mode = this.session.headerSelected();
    if (mode === 'EditApplications') return this.goToDashboard();
    if (mode === 'AppTagApplications') return this.finish();
    if (mode === 'RemoveApplication' && !(await this.confirmsRemoval())) return;
    const saved = await this.sending.run(() => this.throwIfPartlyFailed(this.session.save(mode)));
    if (!saved) return;
    await this.finish();
    if (saved.changed) await this.utility.displaySuccessAlert(SsoEditMessages[mode]);
  }

  /**
   * Asks the user to confirm the removal. "Remove" is right below "Done", so users may have pressed
   * it by accident before pressing "Done".
   */
  private async confirmsRemoval() {
    const answer = await this.utility.ask({
      type: 'warning',
      message: `Remove ${appNames(this.session.selectedApps())}? This also removes any stored passwords.`,
      buttons: [{ text: 'Cancel', role: 'cancel' }, { text: 'Remove' }],
    });
    return answer === 'Remove';
  }

  private async finish() {
    this.emitAppsChange();
    this.ssoAppsService.OnSearchUpdated('');
    if (this.isOnScreen()) await this.goToDashboard();
  }

  /**
   * Throws an error if some of the applications couldn't be saved. The changes to the others are
   * still reported to the dashboard.
   */
  private async throwIfPartlyFailed(saving: Promise<SaveResult>) {
    const saved = await saving;
    if (!saved.failures.length) return saved;
    if (saved.changed) this.emitAppsChange();
    throw saved.failures[0];
  }

  private emitAppsChange() {
    const search = this.ssoAppsService.searchUpdate();
    this.changedEmitted = true;
    this.ssoAppsService.OnAppsUpdated();
    this.changedEmitted = false;
    // Restore the search text. The dashboard, which stays alive below this page, clears it when the
    // applications change.
    this.ssoAppsService.OnSearchUpdated(search);
  }

  protected async goToDashboard() {
    await this.router.navigateByUrl('/sso/dashboard');
  }
}
