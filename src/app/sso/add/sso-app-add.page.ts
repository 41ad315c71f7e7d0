/*
 * Displays a catalog as tiles and sends the user's selection. Entries flow from `portalData`
 * through the text filter in `matchingApps` to `renderedApps`, which holds what is drawn so far.
 * The selection lives in `AddSession`, which is provided by this component and therefore belongs
 * to this page alone. `add()` hands over to it and uses its `AddResult` to decide whether to stay
 * or return. `ionViewWillEnter` starts each visit with an empty selection and search.
 */
import { Component, computed, inject, signal, viewChild, ViewEncapsulation } from '@angular/core';
import { ActivatedRoute, Router } from '@angular/router';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { addIcons } from 'ionicons';
import { chevronDownOutline } from 'ionicons/icons';
import { onBackButton } from '../../core/events/on-screen';
import { preload } from '../../core/events/preload';
import { UtilityService } from '../../core/feedback/utility.service';
import { pageResource } from '../../core/http/page-resource';
import { pageAction } from '../../core/http/page-action';
import { LoadFailedComponent } from '../../shared/list/load-failed.component';
import { renderInSteps } from '../../shared/list/render-in-steps';
import { ScrollToHideDirective } from '../../shared/list/scroll-to-hide.directive';
import { SearchFieldComponent } from '../../shared/list/search-field.component';
import { placeholders } from '../placeholders';
import { appNames } from '../sso-app';
import { ssoAppsFilter } from '../sso-apps-filter';
import { SsoAppsService } from '../sso-apps.service';
import { SsoEditNoAppsComponent } from '../sso-edit-no-apps.component';
import { AppPictureDirective } from '../tile/app-picture.directive';
import { CheckMarkComponent } from '../tile/check-mark.component';
import { IconTileComponent } from '../tile/icon-tile.component';
import { SIZES, views, type View } from '../views';
import { AddSession, loadDuplicateDialog } from './add-session';
import { tileSizeStyle } from './tile-size-style';
import { SsoAppAddService } from './sso-app-add.service';

const DASHBOARD_URL = '/sso/dashboard';
/**
 * Milliseconds between adding the applications and returning to the dashboard if no success
 * message follows.
 */
const RETURN_DELAY = 500;
const SUCCESS_MESSAGE_DELAY = 3000;
/** Minimum window width in pixels for zooming. Narrower windows have no room for larger tiles. */
const MIN_ZOOM_WIDTH = 320;

/** Shows the company's catalog of applications, from which users can add some to "My Apps". */
@Component({
  selector: 'app-sso-app-add',
  imports: [
    AppPictureDirective,
    CheckMarkComponent,
    IconTileComponent,
    IonButton,
    IonContent,
    IonHeader,
    IonIcon,
    IonToolbar,
    LoadFailedComponent,
    ScrollToHideDirective,
    SearchFieldComponent,
    SsoEditNoAppsComponent,
  ],
  providers: [AddSession, SsoAppAddService],
  templateUrl: './sso-app-add.page.html',
  styleUrls: ['../tiles.scss', './sso-app-add.page.scss'],
  encapsulation: ViewEncapsulation.None,
  host: { class: 'my-apps board' },
})
export class SsoAppAddPage {
  private readonly addService = inject(SsoAppAddService);
  /**
   * Taken off the service as a plain function and later called with the page as `this`, so it must
   * not rely on its own `this`.
   */
  private readonly untilLogout = inject(SsoAppsService).untilLogout;
  private readonly route = inject(ActivatedRoute);
  private readonly router = inject(Router);
  private readonly utility = inject(UtilityService);
  protected readonly session = inject(AddSession);
  private readonly sending = pageAction(() => appNames(this.session.selectedAddApps()));

  private readonly searchControl = viewChild(SearchFieldComponent);
  protected readonly searchInput = signal('');
  protected readonly portalData = pageResource({
    load: () => this.addService.getAddApplications(),
  });
  protected readonly matchingApps = computed(() =>
    ssoAppsFilter(this.portalData.value(), this.searchInput()),
  );
  protected readonly renderedApps = renderInSteps(this.matchingApps, (entry) => entry);
  protected readonly loadingItems = placeholders(2, 125);
  protected readonly isAdding = this.sending.isBusy;

  protected readonly views = views;
  protected readonly view = signal(views[0]);
  /** Zoom step of each view. Undefined for views that the user hasn't opened yet. */
  private readonly sizeSteps = signal<Partial<Record<string, number>>>({});
  /**
   * A view without a zoom step uses the smallest size. For the view "icon" at step 0, the result
   * is `--tile: 125px; --name: 0.8125rem`, because 13 / 16 = 0.8125. The view's name must be a key
   * of the size table in `tileSizeStyle`.
   */
  protected readonly sizes = computed(() => {
    const { name } = this.view();
    return tileSizeStyle(name, this.sizeSteps()[name] ?? 0);
  });

  constructor() {
    addIcons({ chevronDownOutline });
    preload(loadDuplicateDialog);
    onBackButton(DASHBOARD_URL);
  }

  /**
   * Ionic calls this on every entry, also when it shows a page again that it has kept, whereas the
   * constructor runs once per instance.
   */
  ionViewWillEnter() {
    // The first view whose query parameter has a non-empty value wins. An empty value counts as
    // missing, and without a match the first view is used.
    const requestedView = views.find(({ query }) => this.route.snapshot.queryParamMap.get(query));
    this.view.set(requestedView ?? views[0]);
    // A requested view counts as opened, so choosing it again moves it to step 1. Without a
    // request, the first choice of a view gives step 0, even for the default view.
    this.sizeSteps.set(requestedView ? { [requestedView.name]: 0 } : {});
    this.session.reset();
    this.clearAllFilters();
  }

  /**
   * Switches to a view and also advances its zoom step, including when the user comes back to it
   * from another view. A new view starts at (-1 + 1) % SIZES = 0, and the last step wraps to 0.
   * Steps are indexes into the arrays of `tileSizeStyle`, which have six entries each, so SIZES
   * must not exceed that.
   */
  protected show(view: View) {
    this.view.set(view);
    // Narrow windows still change the view, but keep its step.
    if (innerWidth < MIN_ZOOM_WIDTH) return;
    this.sizeSteps.update((steps) => ({
      ...steps,
      [view.name]: ((steps[view.name] ?? -1) + 1) % SIZES,
    }));
  }

  protected clearAllFilters() {
    // The query is undefined until the search field has been rendered, which may be later than the
    // first entry. The signal is cleared separately, so the list is unfiltered either way.
    this.searchControl()?.reset();
    this.searchInput.set('');
  }

  protected async add() {
    const result = await this.sending.run(() => this.session.addSelectedApplications());
    // The delayed return checks the page when the timer fires, so a user who has moved on
    // meanwhile isn't pulled back.
    if (result === 'return')
      setTimeout(() => void this.sending.navigateIfStillOnPage(DASHBOARD_URL), RETURN_DELAY);
    if (result !== 'congratulate') return;
    void this.sending.navigateIfStillOnPage(DASHBOARD_URL);
    // Obtained before the wait, so that a logout during these three seconds suppresses the
    // message. Leaving the page doesn't suppress it.
    const session = this.untilLogout();
    setTimeout(() => {
      if (!session.aborted)
        void this.utility.displaySuccessAlert('Congratulations, your application(s) was added!');
    }, SUCCESS_MESSAGE_DELAY);
  }

  protected async goToDashboard() {
    await this.router.navigateByUrl(DASHBOARD_URL);
  }
}
