import { afterNextRender, Component, DestroyRef, ElementRef, inject, input } from '@angular/core';
import { loadAnimation, loadPlayer, type AnimationName } from './animation';

/** Decorative animation. If it can't be loaded, it takes up no space. */
@Component({
  selector: 'app-animation',
  template: ``,
  styles: `
    :host {
      display: block;
      height: 150px;
    }
  `,
  host: { 'aria-hidden': 'true' },
})
export class AnimationComponent {
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef);
  private readonly destroyed = inject(DestroyRef);

  readonly name = input.required<AnimationName>();
  readonly loop = input(false);

  constructor() {
    afterNextRender(() => {
      this.play().catch((error: unknown) => {
        console.warn("Couldn't play an animation", error);
        this.host.nativeElement.style.height = '0';
      });
    });
  }

  private async play() {
    const [player, data] = await Promise.all([loadPlayer(), loadAnimation(this.name())]);
    if (this.destroyed.destroyed) return;
    const isCalm = matchMedia('(prefers-reduced-motion: reduce)').matches;
    const animation = player.loadAnimation({
      container: this.host.nativeElement,
      renderer: 'svg',
      loop: this.loop(),
      autoplay: !isCalm,
      // Pass a copy, because the player modifies the data.
      animationData: structuredClone(data),
    });
    if (isCalm) animation.goToAndStop(animation.totalFrames - 1, true);
    this.destroyed.onDestroy(() => animation.destroy());
  }
}
