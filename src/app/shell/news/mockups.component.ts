import { Component, ElementRef, inject, input, signal } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonSpinner } from '@ionic/angular/ion-spinner';
import { addIcons } from 'ionicons';
import { chevronBackOutline, chevronForwardOutline } from 'ionicons/icons';

/**
 * Shows a row of screenshots. Users can scroll through it by swiping, with the keyboard, or with
 * the arrow buttons.
 */
@Component({
  selector: 'app-mockups',
  imports: [IonIcon, IonSpinner],
  template: `
    @if (!isLoaded()) {
      <ion-spinner aria-label="Loading" />
    }
    <div class="frame" [hidden]="!isLoaded()">
      <div class="strip" tabindex="0" role="group" aria-label="Screenshots">
        @for (picture of pictures(); track $index) {
          <img
            [src]="picture"
            [alt]="'Screenshot ' + ($index + 1)"
            width="240"
            (load)="isLoaded.set(true)"
          />
        }
      </div>
      @if (pictures().length > 1) {
        <button type="button" aria-label="Previous screenshot" (click)="move(-1)">
          <ion-icon name="chevron-back-outline" aria-hidden="true" />
        </button>
        <button type="button" class="next" aria-label="Next screenshot" (click)="move(1)">
          <ion-icon name="chevron-forward-outline" aria-hidden="true" />
        </button>
      }
    </div>
  `,
  styles: `
    :host {
      display: block;
      margin: var(--space-3) 0;
    }
    .frame {
      position: relative;
      width: 240px;
    }
    .strip {
      display: flex;
      gap: var(--space-2);
      align-items: center;
      overflow-x: auto;
      border: 1px solid var(--line);
      border-radius: var(--radius);
      scroll-snap-type: x mandatory;
      scrollbar-width: none;
    }
    img {
      flex: none;
      scroll-snap-align: start;
    }
    button {
      position: absolute;
      top: calc(50% - 18px);
      left: var(--space-2);
      display: grid;
      place-items: center;
      width: 36px;
      height: 36px;
      border-radius: 50%;
      background: var(--surface);
      color: var(--ink);
      box-shadow: var(--shadow);
    }
    .next {
      right: var(--space-2);
      left: auto;
    }
  `,
})
export class MockupsComponent {
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef);

  /** URLs of the screenshots. */
  readonly pictures = input.required<string[]>();
  protected readonly isLoaded = signal(false);

  constructor() {
    addIcons({ chevronBackOutline, chevronForwardOutline });
  }

  protected move(pictures: number) {
    const strip = this.host.nativeElement.querySelector('.strip')!;
    const prefersReducedMotion = matchMedia('(prefers-reduced-motion: reduce)').matches;
    strip.scrollBy({ left: pictures * 240, behavior: prefersReducedMotion ? 'instant' : 'smooth' });
  }
}
