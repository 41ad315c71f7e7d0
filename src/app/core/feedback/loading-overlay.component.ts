import { Component, inject } from '@angular/core';
import { LayoutService } from '../ui/layout.service';
import { AuthService } from '../session/auth.service';
import { LoadingService } from './loading.service';

/**
 * Covers the page while data loads. Appears after a short delay, so that quick responses don't
 * cause flicker.
 */
@Component({
  selector: 'app-loading-overlay',
  template: `
    <div class="ring">
      @for (turn of turns; track turn) {
        <i [style.rotate.deg]="turn * 30" [style.animation-delay.s]="turn * 0.05 - 0.6"></i>
      }
      <img src="assets/images/svg/Q-Quillon.svg" alt="" />
    </div>
  `,
  styles: `
    :host {
      position: absolute;
      inset: calc(56px + var(--ion-safe-area-top, 0px)) 0 0 0;
      display: grid;
      place-items: center;
      background: color-mix(in srgb, var(--canvas) 60%, transparent);
      animation: appear 160ms 200ms both;
    }
    :host(.quillon-quarter-loader) {
      left: 95px;
    }
    :host(.quillon-full-loader) {
      left: 304px;
    }
    .ring {
      position: relative;
      display: grid;
      place-items: center;
      width: 96px;
      height: 96px;
    }
    i {
      position: absolute;
      width: 4px;
      height: 14px;
      border-radius: 2px;
      background: var(--primary);
      transform: translateY(-38px);
      animation: fade 0.6s linear infinite;
    }
    img {
      width: 40px;
      height: 40px;
      animation: turn 1.2s linear infinite;
    }
    :host-context([data-theme='dark']) img {
      filter: invert(1);
    }
    @keyframes appear {
      from {
        visibility: hidden;
        opacity: 0;
      }
    }
    @keyframes fade {
      from {
        opacity: 1;
      }
      to {
        opacity: 0.15;
      }
    }
    @keyframes turn {
      to {
        rotate: 1turn;
      }
    }
  `,
  host: {
    role: 'status',
    'aria-label': 'Loading',
    '[class]': 'loaderMargin()',
    '[style.z-index]': 'loading.layer()',
  },
})
export class LoadingOverlayComponent {
  private readonly auth = inject(AuthService);
  private readonly layout = inject(LayoutService);
  protected readonly loading = inject(LoadingService);
  protected readonly turns = Array.from({ length: 12 }, (_, turn) => turn);

  /**
   * Returns the CSS class that keeps the overlay off the side menu, so that the user can open
   * another page while data loads.
   */
  protected loaderMargin() {
    return !this.auth.loggedUser() || document.querySelector('ion-modal')
      ? 'quillon-collapsed-loader'
      : `quillon-${this.layout.menuState()}-loader`;
  }
}
