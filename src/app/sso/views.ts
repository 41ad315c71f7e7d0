/** The three ways to show applications. `query` is how the dashboard names its own to the add page. */
export const views = [
  { name: 'icon', query: 'icons', text: 'Icons' },
  { name: 'detail', query: 'details', text: 'Details' },
  { name: 'list', query: 'list', text: 'List' },
].map((view) => ({ ...view, icon: `assets/images/svg/views-icons/${view.query}-view.svg` }));

export type View = (typeof views)[number];

/** Each view has this many sizes. */
export const SIZES = 6;
