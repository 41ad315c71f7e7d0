import { Component, DestroyRef, inject, model, signal } from '@angular/core';
import { IonInput } from '@ionic/angular/ion-input';
import { from, map, Subscription } from 'rxjs';
import { tellFailure } from '../../core/feedback/tell-failure';
import { UtilityService } from '../../core/feedback/utility.service';
import { resultOf } from '../../core/http/outcome';
import { FileFieldComponent } from '../../shared/files/file-field.component';
import type { ImportFile, NewAssignmentImport } from '../assignment-import';
import { CampaignService } from '../campaign.service';
import { fileFields, noFile, readImportFile } from './import-file';

/** The first step of an import: its name and its file, with the names of the file's columns. */
@Component({
  selector: 'app-create-assignment-import-setup',
  imports: [FileFieldComponent, IonInput],
  template: `
    <div class="card form">
      <ion-input
        label="Enter Campaign Import File Name"
        labelPlacement="stacked"
        placeholder="Enter an import name"
        [value]="postAssignmentImport().symbolicName"
        (ionInput)="onNameChange($event.detail.value ?? '')"
      />
      <app-file-field
        label="File of assignments"
        accept=".csv,.xlsx"
        takesOne
        [files]="files()"
        (filesChange)="choose($event[0])"
      />
    </div>
    @if (columns().length) {
      <h2 class="section" id="preview">Preview Imported Columns</h2>
      <ol class="panel" aria-labelledby="preview">
        @for (column of columns(); track $index) {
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

  readonly postAssignmentImport = model.required<NewAssignmentImport>();
  /** Until then, the import has nothing of the chosen file. */
  readonly isReading = signal(false);
  protected readonly files = signal<readonly File[]>([]);
  protected readonly columns = signal<readonly string[]>([]);
  /** Only the latest choice counts. */
  private choice = Subscription.EMPTY;

  constructor() {
    inject(DestroyRef).onDestroy(() => this.choice.unsubscribe());
  }

  clear() {
    this.onNameChange('');
    this.choose();
  }

  protected onNameChange(symbolicName: string) {
    this.postAssignmentImport.update((before) => ({ ...before, symbolicName }));
  }

  protected choose(file?: File) {
    this.choice.unsubscribe();
    this.columns.set([]);
    this.setFile(noFile, file);
    this.isReading.set(!!file);
    if (!file) return;
    this.choice = from(readImportFile(file)).subscribe({
      next: (data) => {
        const fields = fileFields(file.name, data);
        this.setFile(fields, file);
        this.isReading.set(false);
        this.choice = this.showColumns(fields);
      },
      error: (error: unknown) => {
        this.choose();
        tellFailure(this.utility, error);
      },
    });
  }

  private setFile(fields: typeof noFile, file?: File) {
    this.files.set(file ? [file] : []);
    this.postAssignmentImport.update((before) => ({ ...before, ...fields }));
  }

  /** A file that the server can't read is refused when it becomes an import, and told then. */
  private showColumns({ data, importType, encoding }: ImportFile) {
    return this.campaignService
      .getColumnsPreview({ importType, data, encoding })
      .pipe(map(resultOf))
      .subscribe({ next: (columns) => this.columns.set(columns), error: () => undefined });
  }
}
