import { Service } from '@angular/core';
import { Capacitor, registerPlugin } from '@capacitor/core';

/** Its maker gives it out for the phone projects only, where a company adds it. */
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
