export interface PushMessage {
  notification?: { title?: string; body?: string; image?: string };
  data?: PushData;
}

export interface PushData {
  notificationType?: string;
  /** The affected record, or the number of new requests, as JSON. */
  data?: unknown;
  /** Decision and comment that the user has entered in the notification. */
  action?: string;
  textInput?: string;
  /** Title and body in the format of iOS. */
  aps?: { alert?: { title?: string; body?: string } };
}

export interface PushHandlers {
  received: (message: PushMessage) => void;
  /** Called when the user taps the notification itself. */
  tapped: (message: PushMessage) => unknown;
}

export interface PushProvider {
  /** Returns undefined if push messages aren't available. */
  getToken(): Promise<string | undefined>;
  subscribeTo(topic: string): Promise<unknown>;
  /** Replaces the current handlers. */
  listen(handlers: Partial<PushHandlers>): Promise<unknown>;
  /** Removes the notifications that the device still displays. */
  clearShown(): Promise<unknown>;
}
