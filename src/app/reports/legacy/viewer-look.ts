/**
 * Options for opening a report dialog. Escape must not close the dialog, because the user would
 * lose the filters. The browser's Back button and the back arrow do close it.
 */
export const VIEWER_DIALOG_OPTIONS = { cssClass: 'modal-fullscreen board', backdropDismiss: false };
