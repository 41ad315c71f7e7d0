/**
 * How the viewer opens, from the catalogue and from a link in another report. Escape would take the filters with it:
 * like a page, a report goes by its arrow or the browser's Back.
 */
export const VIEWER_DIALOG_OPTIONS = { cssClass: 'modal-fullscreen board', backdropDismiss: false };
