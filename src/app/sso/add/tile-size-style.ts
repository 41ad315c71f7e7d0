/**
 * Sizes in pixels for each view and zoom step. The styles use them as CSS variables, such as
 * `--tile` and `--name`.
 */
const sizesByView: Record<string, Record<string, number[]>> = {
  icon: {
    tile: [125, 130, 135, 140, 145, 150],
    name: [13, 15, 16, 17, 18, 19],
  },
  detail: {
    tile: [112, 122, 134.5, 152, 174.5, 202],
    name: [13, 14, 16, 18, 20, 22],
    about: [12, 14, 15, 17, 20, 22],
    'about-height': [90, 97, 106, 120, 138, 160],
    badge: [20, 24, 26.5, 30, 34.5, 40],
  },
  list: {
    picture: [90, 92, 94, 96, 98, 100],
    badge: [23, 25, 27, 29, 31, 33],
    name: [13, 14, 15, 16, 17, 18],
    about: [12, 13, 14, 15, 16, 16],
  },
};

/**
 * Names of the font sizes in `sizesByView`. They are converted to `rem`, so that they also follow
 * the user's text size.
 */
const TEXT_SIZES = ['name', 'about'];

/** Returns an inline style with the CSS variables for a view and zoom step. */
export function tileSizeStyle(view: string, step: number) {
  return Object.entries(sizesByView[view])
    .map(([name, steps]) => {
      const size = TEXT_SIZES.includes(name) ? `${steps[step] / 16}rem` : `${steps[step]}px`;
      return `--${name}: ${size}`;
    })
    .join('; ');
}
