// Shows push messages while no page of the application is visible. The build creates a separate
// service worker from this file.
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
  // The library has already displayed the message, but without the application's icon.
  const shown = (await registration.getNotifications()).find(
    ({ data }) => (data as LibraryData)?.FCM_MSG?.fcmMessageId === messageId,
  );
  shown?.close();
  const { title = '', body, image } = notification;
  await registration.showNotification(title, {
    body,
    icon: image || 'assets/images/Icon64.png',
    // The library uses this data to open the right page when the user clicks the message.
    data: shown?.data as unknown,
  });
}

type LibraryData = { FCM_MSG?: { fcmMessageId?: string } } | null;

// The library waits for the returned promise. Otherwise, the browser could stop the worker before
// the message is displayed.
onBackgroundMessage(getMessaging(initializeApp(cloudProject)), (message): unknown => show(message));
