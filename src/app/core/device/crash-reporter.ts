import { Service } from '@angular/core';
import { Capacitor, registerPlugin } from '@capacitor/core';

/**
 * This plugin isn't available as a package. Companies get it from its vendor, and add it to their
 * phone projects.
 */
const Bugsee = registerPlugin<{ launch(options: { token: string }): Promise<void> }>('Bugsee');

@Service()
export class CrashReporter {
  private isLaunched = false;

  /** Starts crash reporting, at most once until the app closes. */
  launch(token: string) {
    if (this.isLaunched || !token || !Capacitor.isPluginAvailable('Bugsee')) return;
    this.isLaunched = true;
    void Bugsee.launch({ token }).catch((error: unknown) => console.warn(error));
  }
}
