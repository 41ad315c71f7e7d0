/*
 * Renders the loaded rows of a report and reports clicks on headings and linked cells as events,
 * without sorting or loading anything itself. Each column finds its cell through its index `at`,
 * so `columns` and `rows` must come from the same table. A totals row appears once a page is
 * loaded and a column has a total. An effect moves the scroll position when the rows or the page
 * number change.
 */
import { Component, computed, effect, ElementRef, inject, input, output } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { addIcons } from 'ionicons';
import { chevronDownOutline, chevronUpOutline } from 'ionicons/icons';
import type { DrillDownMapping, ReportCell } from '../../core/api/reports/legacy-report';
import type { VisibleColumn } from './table-columns';

/**
 * The heading whose column has this `symbolicName` gets the arrow and the `aria-sort` value. If no
 * displayed column matches, no heading is marked.
 */
export interface Sort {
  symbolicName: string;
  order: 'ASC' | 'DESC';
}

/**
 * Pixels subtracted from the table's height when scrolling to added rows.
 */
const HEAD_ROW_AND_TOTALS = 120;

/**
 * Table with the rows of a report. Cells are displayed as plain text, even if they contain HTML.
 */
@Component({
  selector: 'app-report-table',
  imports: [IonIcon],
  template: `
    <table>
      <thead>
        <tr>
          @for (column of columns(); track column.at) {
            @let order = column.symbolicName === sort().symbolicName ? sort().order : undefined;
            <th
              scope="col"
              [class.number]="column.isNumber"
              [attr.aria-sort]="order && (order === 'ASC' ? 'ascending' : 'descending')"
            >
              <button (click)="sorted.emit(column.symbolicName)">
                {{ column.localizedName }}
                @if (order) {
                  <ion-icon
                    [name]="order === 'ASC' ? 'chevron-down-outline' : 'chevron-up-outline'"
                    aria-hidden="true"
                  />
                }
              </button>
            </th>
          }
        </tr>
      </thead>
      <tbody>
        @for (row of rows(); track $index) {
          <tr>
            @for (column of columns(); track column.at) {
              @let cell = row[column.at] ?? '';
              <td [class.number]="column.isNumber">
                @if (column.link && cell !== 0 && cell !== '') {
                  <button (click)="followed.emit({ link: column.link, row })">
                    <span class="clamp">{{ cell }}</span>
                  </button>
                } @else {
                  <span class="clamp">{{ cell }}</span>
                }
              </td>
            }
          </tr>
        }
      </tbody>
      @if (hasTotals()) {
        <tfoot>
          <tr>
            @for (column of columns(); track column.at) {
              <td [class.number]="column.isNumber">
                {{ column.result ?? ($first ? totalsOf() : '') }}
              </td>
            }
          </tr>
        </tfoot>
      }
    </table>
  `,
  styles: `
    :host {
      display: block;
    }
    /* The first column stays visible when the user scrolls sideways. Limit its width, so that
       there is space for the others. */
    .clamp {
      max-width: min(24rem, 45cqi);
      overflow-wrap: break-word;
    }
    .number .clamp {
      max-width: none;
    }
    :host(.outdated) :is(tbody, tfoot) {
      opacity: 0.4;
    }
  `,
  host: { class: 'panel table', role: 'region', tabindex: '0' },
})
export class ReportTableComponent {
  readonly columns = input.required<VisibleColumn[]>();
  /**
   * Rows of all loaded pages together. A row may also hold cells of columns that aren't displayed.
   */
  readonly rows = input.required<ReportCell[][]>();
  /** Number of the last loaded page. */
  readonly pageNumber = input.required<number>();
  /** Whether the server has more rows. */
  readonly hasMore = input(false);
  readonly sort = input.required<Sort>();
  /**
   * Emits only the column's `symbolicName`. The receiver decides on the direction and passes it
   * back through `sort`.
   */
  readonly sorted = output<string>();
  /**
   * Emits the complete row, so the receiver can also read cells of hidden columns. Cells that are
   * 0 or empty have no button and never emit.
   */
  readonly followed = output<{ link: DrillDownMapping; row: ReportCell[] }>();

  /**
   * Page number 0 means that no page is loaded, as after `dropRows`, so no totals are shown then.
   * A total of 0 still counts, because only `undefined` means that a column has none.
   */
  protected readonly hasTotals = computed(
    () => this.pageNumber() > 0 && this.columns().some(({ result }) => result !== undefined),
  );

  /**
   * With 40 rows loaded and more on the server, the label is "Total of the 40 rows shown". It
   * appears in the first column only if that column has no total of its own.
   */
  protected readonly totalsOf = computed(() =>
    this.hasMore() ? `Total of the ${this.rows().length} rows shown` : 'Total',
  );

  constructor() {
    addIcons({ chevronDownOutline, chevronUpOutline });
    // Scroll to the rows that were just added. The table has its own scrollbar, so users wouldn't
    // notice them below its visible part.
    const { nativeElement: table } = inject<ElementRef<HTMLElement>>(ElementRef);
    // The height is read before Angular renders the new rows, so it marks where they will begin.
    // Scrolling waits for the next frame, when they exist. Measuring in that frame would lead to
    // the end of the new rows instead.
    effect(() => {
      // Read only to make the effect depend on the rows, so that it also runs if they are replaced
      // under the same page number.
      this.rows();
      // For a later page and a height of 900, the position is 780. The first page starts at the
      // top.
      const top = this.pageNumber() > 1 ? table.scrollHeight - HEAD_ROW_AND_TOTALS : 0;
      requestAnimationFrame(() => table.scrollTo({ top }));
    });
  }
}
