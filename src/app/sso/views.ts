/**
 * Views in which applications can be displayed. The dashboard opens the page for adding
 * applications in the same view, using `query` as the name of the URL parameter.
 */
export const views = [
  { name: 'icon', query: 'icons', text: 'Icons' },
  { name: 'detail', query: 'details', text: 'Details' },
  { name: 'list', query: 'list', text: 'List' },
].map((view) => ({ ...view, icon: `assets/images/svg/views-icons/${view.query}-view.svg` }));

export type View = (typeof views)[number];

/** Number of tile sizes in each view. */
export const SIZES = 6;
