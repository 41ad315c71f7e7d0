import { Service } from '@angular/core';
import type { FormSignatureRecord } from './form-signature';

/** What src/extension.ts puts on the page. */
interface Bridge {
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
    (window as unknown as Bridge).InstanceLaunchWithCredentials(WEB_FORM, record);
  }
}
