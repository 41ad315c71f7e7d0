import { Component, computed, input } from '@angular/core';

const bands = [
  'rgb(97, 153, 67)',
  'rgb(125, 157, 64)',
  'rgb(185, 163, 58)',
  'rgb(238, 170, 50)',
  'rgb(243, 129, 39)',
  'rgb(239, 98, 37)',
  'rgb(226, 80, 45)',
  'rgb(215, 64, 51)',
  'rgb(207, 53, 55)',
  'rgb(206, 50, 57)',
];

/**
 * Returns the coordinates of a point on the dial. The value 0 is at the lower left, 100 at the
 * lower right.
 */
function at(value: number, radius: number) {
  const angle = ((135 + value * 2.7) * Math.PI) / 180;
  const [x, y] = [Math.cos(angle), Math.sin(angle)].map((part) => (150 + radius * part).toFixed(1));
  return { x, y, text: `${x} ${y}` };
}

/**
 * Shows a score from 0 to 100 on a dial. Doesn't use a chart library, because that would be larger
 * than the rest of the page.
 */
@Component({
  selector: 'app-risk-gauge',
  template: `
    <svg viewBox="0 0 300 262" role="img" [attr.aria-label]="'Risk score ' + value() + ' of 100'">
      @for (arc of arcs; track arc.path) {
        <path [attr.d]="arc.path" [attr.stroke]="arc.color" fill="none" stroke-width="30" />
      }
      @for (tick of ticks; track tick) {
        <path class="tick" [attr.d]="tick" />
      }
      @for (label of labels; track label.value) {
        <text [attr.x]="label.x" [attr.y]="label.y" dy=".35em">{{ label.value }}</text>
      }
      <g [style.rotate.deg]="shown() * 2.7 - 135" [attr.fill]="color()">
        <path d="M146 152 L149 62 Q150 59 151 62 L154 152 Z" />
        <circle cx="150" cy="150" r="9" />
      </g>
      <text class="value" x="150" y="222">{{ value() }}</text>
    </svg>
  `,
  styles: `
    svg {
      display: block;
      width: 100%;
      max-width: 300px;
      margin: 0 auto;
    }
    .tick {
      stroke: var(--surface);
      stroke-width: 2px;
    }
    g {
      transform-origin: 150px 150px;
      transition: rotate 600ms cubic-bezier(0.2, 0, 0, 1);
    }
    text {
      fill: var(--ink-soft);
      font-size: 13px;
      text-anchor: middle;
    }
    .value {
      fill: var(--ink);
      font-size: 40px;
      font-weight: 700;
    }
  `,
})
export class RiskGaugeComponent {
  readonly value = input.required<number>();
  protected readonly shown = computed(() => Math.min(100, Math.max(0, this.value())));
  protected readonly color = computed(() => bands[Math.max(0, Math.ceil(this.shown() / 10) - 1)]);

  protected readonly arcs = bands.map((color, band) => ({
    color,
    // Each arc slightly overlaps the next one, because otherwise a gap would be visible.
    path: `M${at(band * 10, 130).text} A130 130 0 0 1 ${at(Math.min(100, band * 10 + 10.1), 130).text}`,
  }));
  protected readonly ticks = [1, 2, 3, 4, 5, 6, 7, 8, 9].map(
    (band) => `M${at(band * 10, 115).text} L${at(band * 10, 145).text}`,
  );
  protected readonly labels = [0, 20, 40, 60, 80, 100].map((value) => ({
    value,
    ...at(value, 97),
  }));
}
