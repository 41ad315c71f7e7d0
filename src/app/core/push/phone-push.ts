import { FCM } from '@capacitor-community/fcm';
import { PushNotifications, type PushNotificationSchema } from '@capacitor/push-notifications';
import type { PushData, PushHandlers, PushMessage, PushProvider } from './push-gateway';

export class PhonePush implements PushProvider {
  /** The token that the server needs: a phone's own is another one on iOS. */
  async getToken() {
    // It is there whether or not the person allows messages to be shown. Only iOS may have to register first.
    const registered = this.register().catch((error: unknown) => console.error(error));
    const { token } = await FCM.getToken().catch(() => registered.then(() => FCM.getToken()));
    return token;
  }

  private async register() {
    const { receive } = await PushNotifications.requestPermissions();
    console.log('push access: ', receive === 'granted');
    if (receive === 'granted') await PushNotifications.register();
  }

  subscribeTo(topic: string) {
    return FCM.subscribeTo({ topic });
  }

  async listen({ received, tapped }: Partial<PushHandlers>) {
    await this.stopListening();
    await PushNotifications.addListener('registrationError', (error) =>
      console.error(`Error on registration: ${JSON.stringify(error)}`),
    );
    await PushNotifications.addListener('pushNotificationReceived', (message) =>
      received?.(messageOf(message)),
    );
    await PushNotifications.addListener(
      'pushNotificationActionPerformed',
      ({ actionId, inputValue, notification }) => {
        const message = messageOf(notification);
        if (actionId === 'tap') tapped?.(message);
        // A decision typed into the notification is a message of its own.
        else if (inputValue) {
          const data = { ...message.data, action: actionId, textInput: inputValue };
          received?.({ ...message, data });
        }
      },
    );
  }

  stopListening() {
    return PushNotifications.removeAllListeners();
  }
}

function messageOf({ title, body, data }: PushNotificationSchema): PushMessage {
  return { notification: { title, body }, data: data as PushData };
}
