interface ShellWindow {
  androidBridge?: object;
  webkit?: { messageHandlers?: { bridge?: object } };
}

/** The phone's shell leaves a bridge in the window. Capacitor's library, which looks for the same, comes with the first plugin. */
export const phoneSystem = systemOf(window as ShellWindow);

function systemOf({ androidBridge, webkit }: ShellWindow) {
  if (androidBridge) return 'android';
  return webkit?.messageHandlers?.bridge ? 'ios' : 'web';
}
