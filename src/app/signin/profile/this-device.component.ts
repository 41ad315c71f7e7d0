import { Component, inject, signal } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonItem } from '@ionic/angular/ion-item';
import { IonLabel } from '@ionic/angular/ion-label';
import { IonList } from '@ionic/angular/ion-list';
import { addIcons } from 'ionicons';
import { browsersOutline, phonePortraitOutline } from 'ionicons/icons';
import { PhoneShell } from '../../core/device/phone-shell';
import { getPosition } from '../../core/device/position';

/** Shows the current device. Put buttons for the device inside this component. */
@Component({
  selector: 'app-this-device',
  imports: [IonIcon, IonItem, IonLabel, IonList],
  template: `
    <ion-list>
      <ion-item>
        <ion-icon
          slot="start"
          [name]="isMobile ? 'phone-portrait-outline' : 'browsers-outline'"
          aria-hidden="true"
        />
        <ion-label>
          <h3>{{ currentDevice() }}</h3>
          <p>This Session</p>
        </ion-label>
        <ng-content />
      </ion-item>
    </ion-list>
  `,
})
export class ThisDeviceComponent {
  private readonly phone = inject(PhoneShell);

  protected readonly isMobile = this.phone.isPhone || matchMedia('(pointer: coarse)').matches;
  protected readonly currentDevice = signal('');

  constructor() {
    addIcons({ browsersOutline, phonePortraitOutline });
    void this.describe();
    // For privacy reasons, log only whether the position is known.
    void getPosition().then((position) =>
      console.log(`The position is ${position ? 'known' : 'unknown'}`),
    );
  }

  private async describe() {
    const { manufacturer, model, webViewVersion } = await this.phone.device();
    if (!this.isMobile && !(manufacturer && webViewVersion))
      return this.currentDevice.set(browserName());
    const maker = this.isMobile ? manufacturer : `${manufacturer} ${webViewVersion}`;
    this.currentDevice.set(`${maker} - ${model}`);
  }
}

/**
 * Returns the name and version of Firefox and Safari. They are read from the user agent, because
 * `PhoneShell` finds no manufacturer for Firefox and no version for Safari.
 */
function browserName() {
  const { userAgent } = navigator;
  const firefox = /Firefox\/(\d+)/.exec(userAgent);
  const safari = /Version\/(\d+).*Safari/.exec(userAgent);
  if (firefox) return `Firefox ${firefox[1]}`;
  return safari ? `Safari ${safari[1]}` : 'Browser';
}
