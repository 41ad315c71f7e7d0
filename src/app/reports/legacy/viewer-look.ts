/** How the viewer opens, from the catalogue and from a link in another report. */
export const VIEWER_LOOK = { cssClass: 'modal-fullscreen board' };
