/*
 * Shows a live list of notifications, lets the user narrow it to one category, and offers actions
 * on each row. Everything on display is computed from the latest list that the service emits.
 * Marking as read and deleting therefore only send a write, and the rows change once the list is
 * emitted again. A filter choice is kept apart from the filter in force until the user confirms
 * it. An effect compares the IDs of successive lists to detect rows that have just been inserted.
 */
import { Component, computed, effect, inject, signal, untracked } from '@angular/core';
import { Router } from '@angular/router';
import { IonButton } from '@ionic/angular/ion-button';
import { IonButtons } from '@ionic/angular/ion-buttons';
import { IonContent } from '@ionic/angular/ion-content';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonItem } from '@ionic/angular/ion-item';
import { IonList } from '@ionic/angular/ion-list';
import { IonRadio } from '@ionic/angular/ion-radio';
import { IonRadioGroup } from '@ionic/angular/ion-radio-group';
import { IonSkeletonText } from '@ionic/angular/ion-skeleton-text';
import { IonTitle } from '@ionic/angular/ion-title';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { addIcons } from 'ionicons';
import { archiveOutline, funnelOutline, mail, mailOpen } from 'ionicons/icons';
import { map } from 'rxjs';
import { ReportDelivery } from '../../core/api/reports/report-delivery.service';
import {
  NotificationService,
  type NotificationDocument,
} from '../../core/cloud-store/notification.service';
import { AnimationComponent } from '../../core/feedback/animation.component';
import { onBackButton, onPageLeave } from '../../core/events/on-screen';
import { pageResource } from '../../core/http/page-resource';
import { JobType, NotificationMetadata } from '../../core/constants/job-types';
import { LoadFailedComponent } from '../../shared/list/load-failed.component';
import { LongListComponent } from '../../shared/list/long-list.component';
import { RowActionsComponent, type RowAction } from '../../shared/list/row-actions.component';
import { ALL_CATEGORIES, notificationCategories, type Category } from './categories';
import { DialogFrameComponent } from '../../shared/forms/dialog-frame.component';

/**
 * Milliseconds during which the rows ignore presses after a new notification has moved them.
 * Otherwise, users might press the wrong row.
 */
const SETTLING_TIME = 1000;

/**
 * `metadata` is missing if the job type has no entry in `NotificationMetadata`.
 * `displayedNotifications` uses this to drop such rows.
 */
type TrayNotification = NotificationDocument & { metadata?: { name: string; icon: string } };

/**
 * Lists notifications about jobs that the server has finished. New notifications appear
 * automatically.
 */
@Component({
  selector: 'app-notification-tray',
  imports: [
    DialogFrameComponent,
    AnimationComponent,
    IonButton,
    IonButtons,
    IonContent,
    IonHeader,
    IonIcon,
    IonItem,
    IonList,
    IonRadio,
    IonRadioGroup,
    IonSkeletonText,
    IonTitle,
    IonToolbar,
    LoadFailedComponent,
    LongListComponent,
    RowActionsComponent,
  ],
  templateUrl: './notification-tray.page.html',
  styleUrl: './notification-tray.page.scss',
})
export class NotificationTrayPage {
  private readonly delivery = inject(ReportDelivery);
  private readonly notifService = inject(NotificationService);
  private readonly router = inject(Router);

  /**
   * Templates can read class members but not imports, so the constant is exposed here.
   */
  protected readonly REPORT_DOWNLOAD = JobType.REPORT_DOWNLOAD;
  protected readonly placeholders = [1, 2, 3, 4];
  protected readonly topState = signal<'main' | 'filter'>('main');
  protected readonly notices = pageResource({
    load: () => this.initNotificationObservable(),
    isLive: true,
  });
  /**
   * Falls back to an empty array while there is no value, so that the signals below needn't handle
   * undefined. `followNewRows` also relies on this to recognize the first load.
   */
  protected readonly notifications = computed(() => this.notices.value() ?? []);
  /**
   * The filter in force. Changes only in `applyFilter` and when the user leaves the page.
   */
  private readonly activeCategory = signal<Category['type']>(ALL_CATEGORIES);
  protected readonly categories = computed(() =>
    notificationCategories(this.notifications(), this.activeCategory()),
  );
  /**
   * The choice made in the filter view. It has no effect on the rows until `applyFilter(true)`
   * copies it to `activeCategory`.
   */
  protected readonly pendingCategory = signal<Category['type']>(ALL_CATEGORIES);
  /** Whether only the notifications of one category are displayed. */
  protected readonly isFiltered = computed(() => this.activeCategory() !== ALL_CATEGORIES);
  /**
   * Notifications of the selected category. Job types that this version of the app doesn't know are
   * omitted.
   */
  protected readonly displayedNotifications = computed(() =>
    this.notifications().filter(
      ({ jobType, metadata }) =>
        metadata && (!this.isFiltered() || jobType === this.activeCategory()),
    ),
  );
  /** Whether the rows ignore presses and swipes because a new notification has just moved them. */
  protected readonly isSettling = signal(false);

  constructor() {
    // Ionicons also registers these under their kebab-case names, which `actionsOf` uses:
    // `mailOpen` becomes `mail-open`.
    addIcons({ archiveOutline, funnelOutline, mail, mailOpen });
    onBackButton(() => this.backPage());
    // Ionic can keep a page alive after the user leaves it, so the signals would otherwise still
    // hold the old filter on return.
    onPageLeave(() => {
      this.topState.set('main');
      this.activeCategory.set(ALL_CATEGORIES);
      this.pendingCategory.set(ALL_CATEGORIES);
    });
    // Must run during construction, because `effect` requires an injection context.
    this.followNewRows();
  }

  /**
   * Sets `isSettling` when a list contains a displayed row that the previous list lacked. For
   * example, if the IDs 1 and 2 are followed by 1, 2 and 3, the rows settle, unless 3 is hidden by
   * the filter. A list that only lost rows doesn't count.
   */
  private followNewRows() {
    // A plain variable rather than a signal, because the effect both reads and replaces it, and
    // would otherwise trigger itself.
    let knownIds = new Set<string>();
    let timer: ReturnType<typeof setTimeout>;
    effect(() => {
      const previousIds = knownIds;
      // Remembers the IDs of all notifications, not just the displayed ones. Otherwise, rows
      // revealed by a change of filter would later pass for new ones.
      knownIds = new Set(this.notifications().map(this.idOf));
      // Untracked, so that changing the filter doesn't run the effect. Only a new list does.
      const hasNewRow = untracked(this.displayedNotifications).some(
        ({ id }) => !previousIds.has(id),
      );
      // With no previous IDs, this is the first load or the list was empty, so there were no rows
      // that could have moved.
      if (!previousIds.size || !hasNewRow) return;
      this.isSettling.set(true);
      // Restarts the wait for each arrival. If a second row comes 600 ms after the first, the rows
      // settle 1600 ms after the first. On the first run, `timer` is undefined and the call does
      // nothing.
      clearTimeout(timer);
      timer = setTimeout(() => this.isSettling.set(false), SETTLING_TIME);
    });
  }

  /**
   * Runs for each load of `notices`. The metadata is added to every list that the service emits,
   * not just to the first.
   */
  private initNotificationObservable() {
    this.notifService.setCollection();
    return this.notifService.getAll().pipe(map((notifications) => notifications.map(withMetadata)));
  }

  protected goToFilterView() {
    this.topState.set('filter');
  }

  /**
   * Leaves the filter view. If `isDone` is false, the pending choice is reset to the filter in
   * force, so that the view doesn't open with an abandoned choice next time.
   */
  protected applyFilter(isDone: boolean) {
    if (isDone) this.activeCategory.set(this.pendingCategory());
    else this.pendingCategory.set(this.activeCategory());
    this.topState.set('main');
  }

  /**
   * An arrow function without `this`, so it can be passed on as a callback, as in `followNewRows`.
   */
  protected readonly idOf = ({ id }: TrayNotification) => id;

  /**
   * The text names what the action will do, whereas the icon shows the current state: a read
   * notification gets "Unread" with an open envelope.
   */
  protected actionsOf(notice: TrayNotification): RowAction[] {
    return [
      {
        text: notice.isRead ? 'Unread' : 'Read',
        icon: notice.isRead ? 'mail-open' : 'mail',
        color: 'primary',
        side: 'start',
        isFullSwipe: true,
        run: () => this.readUnread(notice),
      },
      {
        text: 'Delete',
        icon: 'archive-outline',
        color: 'danger',
        side: 'end',
        isFullSwipe: true,
        run: () => this.deleteNotification(notice),
      },
    ];
  }

  // The next two methods ignore errors, because the list is updated live, and shows whether the
  // change was saved.

  private readUnread({ id, isRead }: TrayNotification) {
    // Sends the opposite of the state that the row had when its actions were created. The row's
    // own object isn't changed.
    return this.notifService.update({ id, isRead: !isRead }).catch(() => undefined);
  }

  private deleteNotification({ id }: TrayNotification) {
    return this.notifService.delete(id).catch(() => undefined);
  }

  /** Downloads a report. If the notification contains no file name, the report is a PDF. */
  protected downloadReport({ vondId, body }: TrayNotification) {
    // `||` rather than `??`, so that an empty body also gets the default name.
    return this.delivery.deliverReport({ id: Number(vondId), fileName: body || 'report.pdf' });
  }

  /**
   * Returns to the report list if the URL contains `from=report`, and to the main menu for any
   * other value or none.
   */
  private backPage() {
    const { from } = this.router.parseUrl(this.router.url).queryParams as { from?: string };
    void this.router.navigateByUrl(from === 'report' ? '/reports/v2/list' : '/mainmenu');
  }
}

/**
 * Returns a copy and leaves the service's object unchanged. `metadata` comes after the spread, so
 * it replaces a field of that name in the document.
 */
function withMetadata(notification: NotificationDocument): TrayNotification {
  const metadata = NotificationMetadata.notificationType.get(notification.jobType);
  return { ...notification, metadata };
}
