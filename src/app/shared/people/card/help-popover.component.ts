import { Component, inject, input } from '@angular/core';
import { PhoneShell } from '../../../core/device/phone-shell';

/** Explains what it holds when the pointer rests there. Phones have no pointer. */
@Component({
  selector: 'app-help-popover',
  template: `
    <ng-content />
    @if (message() && !isPhone) {
      <span class="tip" [class]="direction()" aria-hidden="true">{{ message() }}</span>
    }
  `,
  styles: `
    :host {
      position: relative;
      display: inline-block;
    }
    .tip {
      position: absolute;
      z-index: 10;
      width: max-content;
      min-width: 120px;
      max-width: 220px;
      padding: var(--space-2);
      border-radius: var(--radius);
      background: #000;
      color: #fff;
      font-size: var(--text-s);
      font-weight: 500;
      line-height: 1.35;
      text-align: center;
      white-space: normal;
      opacity: 0;
      visibility: hidden;
      pointer-events: none;
      transition:
        opacity 0.5s,
        visibility 0.5s;

      &::after {
        position: absolute;
        border: 5px solid transparent;
        content: '';
      }
    }
    :host(:hover) .tip {
      opacity: 1;
      visibility: visible;
    }
    .top,
    .bottom {
      left: 50%;
      translate: -50%;

      &::after {
        left: calc(50% - 5px);
      }
    }
    .left,
    .right {
      top: 50%;
      translate: 0 -50%;

      &::after {
        top: calc(50% - 5px);
      }
    }
    .top {
      bottom: calc(100% + 8px);

      &::after {
        top: 100%;
        border-top-color: #000;
      }
    }
    .bottom {
      top: calc(100% + 8px);

      &::after {
        bottom: 100%;
        border-bottom-color: #000;
      }
    }
    .left {
      right: calc(100% + 8px);

      &::after {
        left: 100%;
        border-left-color: #000;
      }
    }
    .right {
      left: calc(100% + 8px);

      &::after {
        right: 100%;
        border-right-color: #000;
      }
    }
  `,
})
export class HelpPopoverComponent {
  readonly message = input<string>();
  readonly direction = input<'top' | 'bottom' | 'left' | 'right'>('top');
  protected readonly isPhone = inject(PhoneShell).isPhone;
}
