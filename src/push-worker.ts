// Shows push messages while no page of the application is in sight. It is built by itself, as a worker of its own.
import { initializeApp } from 'firebase/app';
import { getMessaging, onBackgroundMessage, type MessagePayload } from 'firebase/messaging/sw';
import { cloudProject } from './settings/production';

const { registration } = self as unknown as { registration: ServiceWorkerRegistration };

async function show({ messageId, notification }: MessagePayload) {
  console.log('Received background message ');
  if (!notification) {
    console.log('Empty payload or payload.notification');
    return;
  }
  // The library has just shown the message too, without our icon.
  const shown = (await registration.getNotifications()).find(
    ({ data }) => (data as LibraryData)?.FCM_MSG?.fcmMessageId === messageId,
  );
  shown?.close();
  const { title = '', body, image } = notification;
  await registration.showNotification(title, {
    body,
    icon: image || 'assets/images/Icon64.png',
    // By this the library knows what to open at a click.
    data: shown?.data as unknown,
  });
}

type LibraryData = { FCM_MSG?: { fcmMessageId?: string } } | null;

// The library waits for the promise. Without it, the browser could end the worker before the message shows.
onBackgroundMessage(getMessaging(initializeApp(cloudProject)), (message): unknown => show(message));
