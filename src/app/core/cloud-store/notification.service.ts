import { inject, Service } from '@angular/core';
import { map } from 'rxjs';
import type { DecodedUserData } from '../session/access-token';
import { AuthService } from '../session/auth.service';
import type { JobType } from '../constants/job-types';
import { CloudDocumentStore } from './cloud-document-store';
import type { DocumentQuery } from './document-query';
import { fuzzyDate } from './fuzzy-date';

/** A notification that the server creates when a background job has finished. */
interface StoredNotification {
  jobType: JobType;
  title: string;
  body?: string;
  timestamp?: Date;
  /** Undefined means unread. */
  isRead?: boolean;
  /** ID of the report, if the notification is about a finished report. Otherwise, 0 or missing. */
  reportId?: number;
  /** ID of the finished report in the download queue. */
  vondId?: number | string;
  categoryId?: number | string;
}

export interface NotificationDocument extends StoredNotification {
  id: string;
  date: Date | undefined;
  /** Age of the notification when the list was loaded, for example "2 days ago". */
  fuzzyDate: string;
}

/** Notifications of the signed-in user about finished background jobs. */
@Service()
export class NotificationService {
  private readonly auth = inject(AuthService);
  private readonly documents = inject(CloudDocumentStore);

  currentUser?: DecodedUserData;
  dbPath = '';

  /** Selects the notifications of the signed-in user. Call this method before all others. */
  setCollection() {
    this.currentUser = this.auth.getDecodedUserData();
    const { UserPrimaryDomain, UserId, UserGUID } = this.currentUser ?? {};
    this.dbPath = `user-data/${UserPrimaryDomain}\\${UserId}\\${UserGUID}/notifications`;
  }

  /** Returns all notifications, newest first. */
  getAll() {
    return this.follow({ newestFirst: 'timestamp' });
  }

  getReportNotifications() {
    return this.follow({ where: [['reportId', '>', 0]] });
  }

  private follow(query: DocumentQuery) {
    return this.documents.collection<StoredNotification>(this.dbPath, query).pipe(
      map((notifications) =>
        notifications.map((notification): NotificationDocument => {
          const date = dateOf(notification.timestamp);
          return { ...notification, date, fuzzyDate: date ? this.fuzzyDate(date) : '' };
        }),
      ),
    );
  }

  /** Changes the given fields of a notification, and keeps the others. */
  update(record: { id: string } & Partial<StoredNotification>) {
    return this.documents.update(`${this.dbPath}/${record.id}`, record);
  }

  delete(id: string) {
    return this.documents.delete(`${this.dbPath}/${id}`);
  }

  fuzzyDate(date: Date) {
    return fuzzyDate(date);
  }
}

function dateOf(timestamp: unknown) {
  const date = new Date(timestamp as Date);
  return timestamp && !isNaN(date.getTime()) ? date : undefined;
}
