import { Service } from '@angular/core';
import { Capacitor, registerPlugin } from '@capacitor/core';

/** The plugin is in no package: a company gets it from its maker, and adds it to the phone projects. */
const Bugsee = registerPlugin<{ launch(options: { token: string }): Promise<void> }>('Bugsee');

@Service()
export class CrashReporter {
  private isLaunched = false;

  /** Once in a run. */
  launch(token: string) {
    if (this.isLaunched || !token || !Capacitor.isPluginAvailable('Bugsee')) return;
    this.isLaunched = true;
    void Bugsee.launch({ token }).catch((error: unknown) => console.warn(error));
  }
}
