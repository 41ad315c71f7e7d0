import { Service } from '@angular/core';
import type { FormSignatureRecord } from './form-signature';

/** What src/extension.ts puts on the page. */
interface ExtensionWindow {
  InstanceLaunchWithCredentials(authType: string, record: FormSignatureRecord): void;
}

const WEB_FORM = '1';

/** The way to the browser extension, which opens web-form applications and fills them. */
@Service()
export class ExtensionBridge {
  isInstalled() {
    return !!document.querySelector('div#QuillonPluginInstalled');
  }

  launch(record: FormSignatureRecord) {
    (window as unknown as ExtensionWindow).InstanceLaunchWithCredentials(WEB_FORM, record);
  }
}
