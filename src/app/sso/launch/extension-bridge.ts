import { Service } from '@angular/core';
import type { FormSignatureRecord } from './form-signature';

/** Function that `src/extension.ts` adds to the window. */
interface ExtensionWindow {
  InstanceLaunchWithCredentials(authType: string, record: FormSignatureRecord): void;
}

const WEB_FORM = '1';

/**
 * Calls the browser extension, which opens web-form applications and fills in their sign-in forms.
 */
@Service()
export class ExtensionBridge {
  isInstalled() {
    return !!document.querySelector('div#QuillonPluginInstalled');
  }

  launch(record: FormSignatureRecord) {
    (window as unknown as ExtensionWindow).InstanceLaunchWithCredentials(WEB_FORM, record);
  }
}
