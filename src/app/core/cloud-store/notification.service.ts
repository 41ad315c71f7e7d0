import { inject, Service } from '@angular/core';
import { map } from 'rxjs';
import type { DecodedUserData } from '../session/access-token';
import { AuthService } from '../session/auth.service';
import type { JobType } from '../constants/job-types';
import { CloudDocumentStore } from './cloud-document-store';
import type { DocumentQuery } from './document-query';
import { fuzzyDate } from './fuzzy-date';

/** What the server writes when it has finished a piece of work. */
interface StoredNotification {
  jobType: JobType;
  title: string;
  body?: string;
  timestamp?: Date;
  /** Absent counts as unread. */
  isRead?: boolean;
  /** Above 0 for a finished report. */
  reportId?: number;
  /** The report's number in the download queue. */
  vondId?: number | string;
  categoryId?: number | string;
}

export interface NotificationDocument extends StoredNotification {
  id: string;
  date: Date | undefined;
  /** As it was when the list arrived. */
  fuzzyDate: string;
}

/** The signed-in person's notices of finished work. */
@Service()
export class NotificationService {
  private readonly auth = inject(AuthService);
  private readonly documents = inject(CloudDocumentStore);

  currentUser?: DecodedUserData;
  dbPath = '';

  /** Whose notices they are. Call it before the others. */
  setCollection() {
    this.currentUser = this.auth.getDecodedUserData();
    const { UserPrimaryDomain, UserId, UserGUID } = this.currentUser ?? {};
    this.dbPath = `user-data/${UserPrimaryDomain}\\${UserId}\\${UserGUID}/notifications`;
  }

  /** Newest first. */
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

  /** Writes the given fields. */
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
