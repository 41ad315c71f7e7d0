/*
 * Groups the notifications about finished reports into collapsible categories and starts the
 * download of the one clicked. `notices` feeds `finished`, which drives the template, the check
 * for moved rows and an effect that reorders the categories. The category order and the open
 * sections are models, so changes made here are passed on to the parent.
 */
import { Component, computed, effect, inject, model } from '@angular/core';
import { IonItem } from '@ionic/angular/ion-item';
import { IonList } from '@ionic/angular/ion-list';
import { IonSpinner } from '@ionic/angular/ion-spinner';
import { ReportDelivery } from '../../core/api/reports/report-delivery.service';
import type { ReportCategory } from '../../core/api/reports/report.service';
import {
  NotificationService,
  type NotificationDocument,
} from '../../core/cloud-store/notification.service';
import { AnimationComponent } from '../../core/feedback/animation.component';
import { pageResource } from '../../core/http/page-resource';
import { createRecentMoveCheck } from '../../shared/list/recent-move-check';
import { LoadFailedComponent } from '../../shared/list/load-failed.component';
import { toggledSection } from '../sections';
import { finishedByCategory, sortLikeFinished } from './finished-reports';
import { ReportCategoryComponent } from './report-category.component';

/** Lists the user's finished reports for download. New reports appear automatically. */
@Component({
  selector: 'app-report-download-list',
  imports: [
    AnimationComponent,
    IonItem,
    IonList,
    IonSpinner,
    LoadFailedComponent,
    ReportCategoryComponent,
  ],
  template: `
    @if (notices.isLoading()) {
      <div class="state"><ion-spinner aria-label="Loading" /></div>
    } @else if (notices.failure()) {
      <app-load-failed [text]="notices.failure()" (retry)="notices.reload()" />
    } @else if (!notices.value()?.length) {
      <div class="state">
        <app-animation name="happy-day" />
        <p>When you generate a report, it appears here.</p>
      </div>
    } @else if (finished().length) {
      <div class="panel">
        @for (each of finished(); track each.category.id) {
          @let value = 'download-' + each.category.id;
          <app-report-category
            [id]="value"
            [category]="each.category"
            [lastReportDate]="each.downloadedReports[0].fuzzyDate"
            [isOpen]="categoryIdsExpanded().includes(value)"
            (toggled)="toggle(value)"
          >
            <ion-list>
              @for (notice of each.downloadedReports; track notice.id) {
                <ion-item>
                  <div class="row-lines open-row">
                    <header>
                      <h3>{{ notice.title }}</h3>
                      <span class="muted when">{{ notice.fuzzyDate }}</span>
                    </header>
                    @if (notice.body) {
                      <p class="muted">{{ notice.body }}</p>
                    }
                    <button class="open" (click)="download(notice)">
                      Click to download<span class="visually-hidden"> {{ notice.body }}</span>
                    </button>
                  </div>
                </ion-item>
              }
            </ion-list>
          </app-report-category>
        }
      </div>
    }
  `,
  styles: `
    .row-lines {
      overflow-wrap: anywhere;
    }
    h3 {
      font-weight: 400;
    }
    .open {
      padding: var(--space-1) 0 0;
      color: var(--primary);
      font-weight: 600;
    }
  `,
})
export class ReportDownloadListComponent {
  private readonly delivery = inject(ReportDelivery);
  private readonly notifService = inject(NotificationService);

  readonly reportCategories = model.required<ReportCategory[]>();
  /**
   * Holds keys such as `download-3`, not bare category IDs. The list page builds the same keys
   * when it expands all sections or opens one after a report was requested, so the format must
   * match in both places.
   */
  readonly categoryIdsExpanded = model.required<string[]>();

  /**
   * Not private, because the list page calls `reload()` on it when the user refreshes.
   */
  readonly notices = pageResource({
    load: () => {
      this.notifService.setCollection();
      return this.notifService.getReportNotifications();
    },
    isLive: true,
  });
  /**
   * Until the notifications have a value, this is empty, so no category is moved.
   */
  protected readonly finished = computed(() =>
    finishedByCategory(this.reportCategories(), this.notices.value() ?? []),
  );

  /**
   * The IDs are joined into one string because signals compare strings by value. A new array with
   * the same IDs would count as a change, whereas `b,c,a` stays equal until a row is added,
   * removed or moved.
   */
  private readonly haveRowsMoved = createRecentMoveCheck(
    computed(() =>
      this.finished()
        .flatMap(({ downloadedReports }) => downloadedReports.map(({ id }) => id))
        .join(),
    ),
  );

  constructor() {
    // Reads and writes `reportCategories`, so each write makes the effect run again. With
    // categories 1, 2, 3 and the newest reports in 3, then 1, the first run sets 3, 2, 1. The
    // second run gets the same order and writes nothing.
    effect(() => {
      const previous = this.reportCategories();
      const ordered = sortLikeFinished(this.finished(), previous);
      // Compares the elements, because `sortLikeFinished` returns a new array even if nothing has
      // moved. Without this condition, the effect would keep triggering itself.
      if (ordered.some((category, at) => category !== previous[at]))
        this.reportCategories.set(ordered);
    });
  }

  protected toggle(value: string) {
    // Writes to the model, and the new list reaches the section again through `isOpen`.
    this.categoryIdsExpanded.update((open) => toggledSection(open, value));
  }

  /**
   * Downloads a report. The text of the notification is the file name. If it's empty, the report is
   * a PDF.
   */
  protected download({ vondId, body }: NotificationDocument) {
    // Ignore the click if a new report has just moved the rows. The user may have aimed at another
    // row.
    if (this.haveRowsMoved()) return undefined;
    // `||` also replaces an empty text, which `??` would keep as the file name.
    return this.delivery.deliverReport({ id: Number(vondId), fileName: body || 'report.pdf' });
  }
}
