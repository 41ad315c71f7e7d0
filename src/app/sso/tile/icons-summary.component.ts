import { Component, computed, input, Service } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { PopoverController } from '@ionic/angular/popover-controller';
import { AlphabeticSortListPipe } from '../../shared/forms/alphabetic-sort-list.pipe';
import type { Badge } from './badges';

/** Says what a tile's badges mean, for those who have no pointer to rest on them. */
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
  /** The application provides none: popovers stay out of the first load. */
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
