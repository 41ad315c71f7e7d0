import { Component, computed, inject, linkedSignal } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonItem } from '@ionic/angular/ion-item';
import { addIcons } from 'ionicons';
import { calendarOutline, chevronDown, chevronForward } from 'ionicons/icons';
import { map } from 'rxjs';
import { HdService } from '../../core/api/users/hd.service';
import { preload } from '../../core/events/preload';
import { DialogService } from '../../core/feedback/dialog.service';
import { ListPageComponent } from '../../shared/list/list-page.component';
import { ListRowDirective } from '../../shared/list/list-slots.directive';
import { pagedList } from '../../shared/list/paged-list';
import { AssistedHeaderComponent } from '../assisted-header.component';
import { helpDeskPage } from '../assisted-page';
import type { Target } from '../../shared/help-desk/target.service';
import {
  auditRows,
  defaultRange,
  minutesInUtc,
  type AuditRow,
  type AuditLogRange,
} from './audit-log';

const PAGE_SIZE = 25;
const loadFilter = () => import('./audit-logs-filter.modal').then((m) => m.AuditLogsFilterModal);

/** Lists what a user did, and what other users did to that user's account. */
@Component({
  selector: 'app-audit-log-data',
  imports: [AssistedHeaderComponent, IonIcon, IonItem, ListPageComponent, ListRowDirective],
  template: `
    <app-list-page [list]="list" emptyText="There is no activity in this period." [rowHeight]="81">
      <app-assisted-header [page]="page" [showFilter]="true" (filterEvent)="showFilterModal()" />
      <ion-item *listRow="let entry of list">
        <div class="entry open-row">
          <ion-icon name="calendar-outline" aria-hidden="true" />
          <dl class="facts">
            <dt>Action Date:</dt>
            <dd>{{ entry.date }}</dd>
            <dt>Initiator:</dt>
            <dd>{{ entry.initiator }}</dd>
            @if (entry.isExpanded) {
              <dt>Target User:</dt>
              <dd>{{ entry.target }}</dd>
              <dt>Description:</dt>
              <dd>{{ entry.description }}</dd>
            }
          </dl>
          <button
            class="open"
            [attr.aria-expanded]="entry.isExpanded"
            [attr.aria-label]="'Details of ' + entry.date"
            (click)="list.update(entry, { isExpanded: !entry.isExpanded })"
          >
            <ion-icon
              [name]="entry.isExpanded ? 'chevron-down' : 'chevron-forward'"
              aria-hidden="true"
            />
          </button>
        </div>
      </ion-item>
    </app-list-page>
  `,
  styles: `
    .entry {
      display: flex;
      flex: 1;
      gap: var(--space-3);
      align-items: start;
      min-width: 0;
      padding-block: var(--space-1);
      font-size: var(--text-m);
    }
    ion-icon {
      flex: none;
      color: var(--ink-soft);
      font-size: 1.25rem;
    }
    .facts {
      flex: 1;
      --indent: min(64px, 10cqi);
    }
    .open {
      padding: 0;
    }
  `,
})
export class AuditLogDataPage {
  private readonly dialogs = inject(DialogService);
  private readonly hd = inject(HdService);
  private pageCount = 1;

  protected readonly page = helpDeskPage('audit-logs');
  private readonly range = linkedSignal({
    source: this.page.target,
    computation: () => defaultRange(),
  });
  protected readonly list = pagedList<Target & AuditLogRange, AuditRow>({
    query: computed(() => {
      const target = this.page.visibleTarget();
      return target && { ...target, ...this.range() };
    }),
    load: (query, pageNumber) => this.getAuditLogData(query, pageNumber),
    id: ({ id }) => id,
    text: ({ date, initiator }) => [date, initiator].join(' '),
  });

  constructor() {
    addIcons({ calendarOutline, chevronDown, chevronForward });
    preload(loadFilter);
  }

  private getAuditLogData(query: Target & AuditLogRange, pageNumber: number) {
    const { domain, userId, userGuid } = query;
    const [start, end] = minutesInUtc(query);
    return this.hd
      .getAuditLogData(
        domain,
        userId,
        userGuid,
        start,
        end,
        PAGE_SIZE,
        pageNumber,
        pageNumber === 1,
      )
      .pipe(
        map((reply) => {
          const rows = auditRows(reply, pageNumber);
          // The server doesn't send the number of pages with each response, so keep the last known
          // number.
          this.pageCount = reply.maxPageNumber || this.pageCount;
          return { rows, maxPageNumber: this.pageCount };
        }),
        this.page.delayFailure,
      );
  }

  protected async showFilterModal() {
    const range = await this.dialogs.ask<AuditLogRange>(
      'Filter Search Results',
      loadFilter,
      this.range(),
      {
        cssClass: 'fit',
      },
    );
    if (range) this.range.set(range);
  }
}
