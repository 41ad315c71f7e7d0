import { computed, Directive, input, linkedSignal } from '@angular/core';
import type { PortalRecord } from '../sso-app';

const NO_PICTURE = 'assets/images/svg/sso/no-picture.svg';

/**
 * Shows an application's picture in an `img` element. If the picture is missing or fails to load,
 * shows a placeholder.
 */
@Directive({
  selector: 'img[appPicture]',
  host: {
    loading: 'lazy',
    'aria-hidden': 'true',
    '[src]': 'address()',
    '[class.neutral]': 'isNeutral()',
    '[class.see-through]': 'isSeeThrough()',
    '(error)': 'showDefaultPicture()',
  },
})
export class AppPictureDirective {
  readonly appPicture = input.required<Pick<PortalRecord, 'Name' | 'SmallImageFileName'>>();

  private readonly pictureUrl = computed(() => this.appPicture().SmallImageFileName);
  protected readonly address = linkedSignal(() => this.pictureUrl() || NO_PICTURE);
  protected readonly isNeutral = computed(() => this.address() === NO_PICTURE);
  protected readonly isSeeThrough = computed(() => this.appPicture().Name?.includes('Apple'));

  protected showDefaultPicture() {
    this.address.set(NO_PICTURE);
  }
}
