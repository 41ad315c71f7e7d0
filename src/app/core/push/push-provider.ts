export interface PushMessage {
  notification?: { title?: string; body?: string; image?: string };
  data?: PushData;
}

export interface PushData {
  notificationType?: string;
  /** What it is about, as JSON. */
  data?: unknown;
  /** What the person chose and typed within the notification. */
  action?: string;
  textInput?: string;
  /** The texts, as iOS delivers them. */
  aps?: { alert?: { title?: string; body?: string } };
}

export interface PushHandlers {
  received: (message: PushMessage) => void;
  /** The person tapped the notification itself. */
  tapped: (message: PushMessage) => void;
}

/** What a provider of push messages does. */
export interface PushProvider {
  /** Undefined where there are no push messages, or the person wants none. */
  getToken(): Promise<string | undefined>;
  subscribeTo(topic: string): Promise<unknown>;
  /** These handlers take the place of the former ones. */
  listen(handlers: Partial<PushHandlers>): Promise<unknown>;
  /** Takes away what the device still shows of former messages. */
  clearShown(): Promise<unknown>;
}
