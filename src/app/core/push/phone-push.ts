import { FCM } from '@capacitor-community/fcm';
import { Capacitor, type PluginListenerHandle } from '@capacitor/core';
import { PushNotifications, type PushNotificationSchema } from '@capacitor/push-notifications';
import type { PushData, PushHandlers, PushMessage, PushProvider } from './push-provider';

export class PhonePush implements PushProvider {
  private listeners: PluginListenerHandle[] = [];

  /**
   * Returns the FCM token, which the server needs. The token exists even if the user doesn't allow
   * notifications.
   */
  async getToken() {
    const registered = this.register().catch((error: unknown) => console.error(error));
    // On iOS the FCM token is derived from the APNs token. An FCM token requested before
    // registration receives no messages.
    if (Capacitor.getPlatform() === 'ios') await registered;
    return (await FCM.getToken()).token;
  }

  /**
   * Registers the phone for push messages. Waits for the phone's event, because the plugin's
   * `register` returns earlier.
   */
  private async register() {
    const { receive } = await PushNotifications.requestPermissions();
    console.log('push access: ', receive === 'granted');
    if (receive !== 'granted') return;
    let answer!: () => void;
    const answered = new Promise<void>((resolve) => (answer = resolve));
    const listeners = [
      await PushNotifications.addListener('registration', answer),
      await PushNotifications.addListener('registrationError', (error) => {
        console.error(`Error on registration: ${JSON.stringify(error)}`);
        answer();
      }),
    ];
    try {
      await PushNotifications.register();
      await answered;
    } finally {
      await remove(listeners);
    }
  }

  subscribeTo(topic: string) {
    return FCM.subscribeTo({ topic });
  }

  async listen({ received, tapped }: Partial<PushHandlers>) {
    // Remove only the listeners of the previous call. A registration that is still running needs
    // its own listeners.
    await remove(this.listeners.splice(0));
    const onMessage = await PushNotifications.addListener('pushNotificationReceived', (message) =>
      received?.(messageOf(message)),
    );
    const onAction = await PushNotifications.addListener(
      'pushNotificationActionPerformed',
      ({ actionId, inputValue, notification }) => {
        const message = messageOf(notification);
        if (actionId === 'tap') tapped?.(message);
        // If the user has approved or denied a request in the notification itself, pass the
        // decision to `received`, not to `tapped`.
        else if (actionId !== 'dismiss') {
          const data = { ...message.data, action: actionId, textInput: inputValue };
          received?.({ ...message, data });
        }
      },
    );
    this.listeners = [onMessage, onAction];
  }

  clearShown() {
    return PushNotifications.removeAllDeliveredNotifications();
  }
}

function remove(listeners: PluginListenerHandle[]) {
  return Promise.all(listeners.map((listener) => listener.remove()));
}

function messageOf({ title, body, data }: PushNotificationSchema): PushMessage {
  return { notification: { title, body }, data: data as PushData };
}
