import { Component, computed, DestroyRef, inject, model, signal } from '@angular/core';
import { IonInput } from '@ionic/angular/ion-input';
import { Subscription } from 'rxjs';
import { showError } from '../../core/feedback/show-error';
import { UtilityService } from '../../core/feedback/utility.service';
import { FileFieldComponent } from '../../shared/files/file-field.component';
import type { ChosenFile } from '../assignment-import';
import { CampaignService } from '../campaign.service';
import { fileFields, readImportFile } from './import-file';

/**
 * First step of an import, in which the user enters a name and selects a file. It also lists the
 * names of the file's columns.
 */
@Component({
  selector: 'app-create-assignment-import-setup',
  imports: [FileFieldComponent, IonInput],
  template: `
    <div class="card form">
      <ion-input
        label="Enter Campaign Import File Name"
        labelPlacement="stacked"
        placeholder="Enter an import name"
        [value]="symbolicName()"
        (ionInput)="symbolicName.set($event.detail.value ?? '')"
      />
      <app-file-field
        label="Assignment file"
        accept=".csv,.xlsx"
        hideAfterSelection
        [files]="files()"
        (filesChange)="choose($event[0])"
      />
    </div>
    @if (chosen()?.columns?.length) {
      <h2 class="section" id="preview">Preview Imported Columns</h2>
      <ol class="panel" aria-labelledby="preview">
        @for (column of chosen()!.columns; track $index) {
          <li>{{ $index + 1 }}. {{ column }}</li>
        }
      </ol>
    }
  `,
  styles: `
    .panel {
      padding: 0;
      list-style: none;
      overflow-wrap: anywhere;
    }
    li {
      padding: var(--space-3) var(--space-4);

      + li {
        border-top: 1px solid var(--line);
      }
    }
  `,
})
export class CreateAssignmentImportSetupComponent {
  private readonly campaignService = inject(CampaignService);
  private readonly utility = inject(UtilityService);

  readonly symbolicName = model.required<string>();
  readonly chosen = model.required<ChosenFile | undefined>();
  private readonly file = signal<File | undefined>(undefined);
  /** Whether the selected file is still being read. The file can be sent only after that. */
  readonly isReading = computed(() => !!this.file());
  protected readonly files = computed(() => {
    const file = this.file() ?? this.chosen()?.file;
    return file ? [file] : [];
  });
  private preview = Subscription.EMPTY;

  constructor() {
    inject(DestroyRef).onDestroy(() => {
      this.file.set(undefined);
      this.preview.unsubscribe();
    });
  }

  /**
   * Reads the selected file. If the user selects another file before the first one has been read,
   * the first one is ignored.
   */
  protected async choose(file?: File) {
    this.preview.unsubscribe();
    this.chosen.set(undefined);
    this.file.set(file);
    if (!file) return;
    const data = await readImportFile(file).catch((error: unknown) => error);
    if (this.file() !== file) return;
    this.file.set(undefined);
    if (typeof data !== 'string') return showError(this.utility, data);
    const chosen = { file, fields: fileFields(file.name, data), columns: [] };
    this.chosen.set(chosen);
    this.preview = this.showColumns(chosen);
  }

  /**
   * Displays the names of the file's columns. Errors are ignored here, because the server reports
   * an invalid file when the user continues to the next step.
   */
  private showColumns(chosen: ChosenFile) {
    const { data, importType, encoding } = chosen.fields;
    return this.campaignService.getColumnsPreview({ importType, data, encoding }).subscribe({
      next: (columns) => this.chosen() === chosen && this.chosen.set({ ...chosen, columns }),
      error: () => undefined,
    });
  }
}
