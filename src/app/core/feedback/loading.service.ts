import { inject, Service, signal } from '@angular/core';
import { LayoutService } from '../look/layout.service';
import { AuthService } from '../session/auth.service';

/** The one loading overlay. The HTTP pipeline counts the requests and says when it shows. */
@Service()
export class LoadingService {
  private readonly auth = inject(AuthService);
  private readonly layout = inject(LayoutService);

  runningEndpoints = 0;
  runningLoaderRequests = 0;
  /** Pages read it to hold back their texts for an empty list. */
  readonly isLoaderShowing = signal(false);

  showLoader() {
    this.isLoaderShowing.set(true);
  }

  dismissLoader() {
    this.isLoaderShowing.set(false);
  }

  /** Leaves the side menu free, so that it can be used while data loads. */
  loaderMargin() {
    return !this.auth.loggedUser() || document.querySelector('ion-modal')
      ? 'quillon-collapsed-loader'
      : `quillon-${this.layout.menuState()}-loader`;
  }
}
