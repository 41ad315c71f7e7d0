/*
 * Displays a history that the surrounding dialog loads, and exports it on request. The dialog
 * passes the page resource itself, and `openExportSheet` reads its value when the user exports.
 * The two exports use different parts of that value: the PDF is built from `campaigns`, and the
 * workbook gets `records`.
 */
import { Component, inject, input } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonModalToken } from '@ionic/angular/ion-modal-token';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { addIcons } from 'ionicons';
import { downloadOutline, timeOutline } from 'ionicons/icons';
import { ExportService } from '../../core/export/export.service';
import { UtilityService } from '../../core/feedback/utility.service';
import type { PageResource } from '../../core/http/page-resource';
import { UserService } from '../../core/people/user.service';
import { DialogFrameComponent } from '../../shared/forms/dialog-frame.component';
import { LoadFailedComponent } from '../../shared/list/load-failed.component';
import { DecisionCardComponent } from './decision-card.component';
import { printedDecisions, type PastDecisions } from './past-decision';

/**
 * Shows the past decisions on an assignment, grouped by campaign. Used by the history dialogs of
 * the main server and of the access-governance server.
 */
@Component({
  selector: 'app-history',
  imports: [
    DecisionCardComponent,
    DialogFrameComponent,
    IonContent,
    IonFooter,
    IonIcon,
    IonToolbar,
    LoadFailedComponent,
  ],
  templateUrl: './history.component.html',
  styles: `
    :host {
      display: contents;
    }
    .sides {
      display: grid;
      grid-template-columns: repeat(auto-fit, minmax(min(15rem, 100%), 1fr));
      gap: var(--space-5);
    }
    @media (max-width: 767px) {
      .sides > div {
        display: none;
      }
    }
  `,
})
export class HistoryComponent {
  private readonly exports = inject(ExportService);
  private readonly userService = inject(UserService);
  private readonly utility = inject(UtilityService);
  protected readonly dialog = inject(IonModalToken);

  readonly history = input.required<PageResource<PastDecisions>>();
  readonly exportLabel = input.required<string>();
  readonly hasExport = input.required<boolean>();

  protected readonly emptyText = 'There is no history on this attestation.';

  constructor() {
    addIcons({ downloadOutline, timeOutline });
  }

  protected async openExportSheet() {
    // Needs a loaded history. The value is read once before the first `await`, so the export keeps
    // to the same data even if the resource changes while the user chooses.
    const history = this.history().value()!;
    const mode = await this.exports.chooseExportMode();
    if (!mode) return;
    // Tests `records`, because a campaign without any decisions still counts in `campaigns`. The
    // other modes continue with an empty list.
    if (mode === 'report' && !history.records.length) {
      await this.utility.displayGenericAlert({ type: 'warning', message: this.emptyText });
      return;
    }
    // Passed on without being called, so that pictures and the PDF code are loaded only if the
    // export asks for the document.
    const createDocument = async () => {
      // Leaves out missing sides and decisions with an empty export name, so pictures are
      // requested just for the people in the PDF.
      const decisions = printedDecisions(history.campaigns);
      const people = await this.userService.picturesOf(decisions.map(({ decider }) => decider));
      const { getDocumentDefinition } = await import('./history-document');
      return getDocumentDefinition(decisions, people);
    };
    await this.exports.handleExportContext(mode, createDocument, 'campaign_history', [
      { wb: 'AG Attestation History', values: history.records },
    ]);
  }
}
