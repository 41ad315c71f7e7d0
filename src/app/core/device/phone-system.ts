interface ShellWindow {
  androidBridge?: object;
  webkit?: { messageHandlers?: { bridge?: object } };
}

/**
 * The phone's operating system, or "web" in a browser. The phone's shell adds a bridge object to
 * the window. Capacitor looks for the same object, but its library is only loaded with the first
 * plugin.
 */
export const phoneSystem = detectSystem(window as ShellWindow);

function detectSystem({ androidBridge, webkit }: ShellWindow) {
  if (androidBridge) return 'android';
  return webkit?.messageHandlers?.bridge ? 'ios' : 'web';
}
