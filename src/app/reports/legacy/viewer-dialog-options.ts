/**
 * Options for opening a report dialog. Escape doesn't close it, because the user would lose the
 * filter values. The back arrow and the browser's Back button close it.
 */
export const VIEWER_DIALOG_OPTIONS = { cssClass: 'modal-fullscreen board', backdropDismiss: false };
