interface ShellWindow {
  androidBridge?: object;
  webkit?: { messageHandlers?: { bridge?: object } };
}

/**
 * The phone's operating system, or "web" in a browser. On phones, the native part of the app adds a
 * bridge object to the window. Capacitor could report the system, too, but its library isn't loaded
 * until a plugin is needed.
 */
export const phoneSystem = detectSystem(window as ShellWindow);

function detectSystem({ androidBridge, webkit }: ShellWindow) {
  if (androidBridge) return 'android';
  return webkit?.messageHandlers?.bridge ? 'ios' : 'web';
}
