import { Component, computed, input, Service } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { PopoverController } from '@ionic/angular/popover-controller';
import { AlphabeticSortListPipe } from '../../shared/forms/alphabetic-sort-list.pipe';
import type { Badge } from './badges';

/**
 * Explains the badges of a tile to users who can't hover over them, for example on a touch screen.
 */
@Component({
  selector: 'app-icons-summary',
  imports: [IonIcon],
  template: `
    <ul>
      @for (badge of sorted(); track badge.enum) {
        <li>
          <span>
            <ion-icon
              aria-hidden="true"
              [attr.name]="badge.icon"
              [src]="badge.src"
              [color]="badge.color"
            />
          </span>
          {{ badge.message }}
        </li>
      }
    </ul>
  `,
  styles: `
    ul {
      display: grid;
      gap: var(--space-2);
      margin: 0;
      padding: var(--space-3);
    }
    li {
      display: flex;
      gap: var(--space-3);
      align-items: center;
    }
    span {
      display: grid;
      padding: var(--space-2);
      border-radius: 50%;
      background: var(--fill);
      color: var(--ink-soft);
      font-size: var(--text-l);
    }
  `,
})
export class IconsSummaryComponent {
  readonly helpPopovers = input<readonly Badge[]>([]);
  protected readonly sorted = computed(() =>
    AlphabeticSortListPipe.transformation(this.helpPopovers(), ({ message }) => message),
  );
}

@Service()
export class IconsSummary {
  /** Created here instead of injected, so that popovers aren't part of the initial bundle. */
  private readonly popovers = new PopoverController();

  async show(helpPopovers: readonly Badge[], name: string, target: Element) {
    const popover = await this.popovers.create({
      component: IconsSummaryComponent,
      componentProps: { helpPopovers },
      event: { target } as unknown as Event,
      cssClass: 'icons-summary',
      translucent: true,
      htmlAttributes: { 'aria-label': name },
    });
    await popover.present();
  }
}
