import {
  Component,
  computed,
  ElementRef,
  inject,
  linkedSignal,
  signal,
  viewChild,
} from '@angular/core';
import { ActivatedRoute, Router } from '@angular/router';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { map, of, switchMap, tap } from 'rxjs';
import { onBack, onScreenChange } from '../../core/events/on-screen';
import { UtilityService } from '../../core/feedback/utility.service';
import { loaded } from '../../core/http/loaded';
import { neededReply, resultOf } from '../../core/http/outcome';
import { sending } from '../../core/http/sending';
import { goToPreviousPage } from '../../shared/forms/previous-page';
import { LoadFailedComponent } from '../../shared/list/load-failed.component';
import type { AGProperty, AssignmentImport, NewAssignmentImport } from '../assignment-import';
import { CAMPAIGN_DASHBOARD } from '../campaign';
import { CampaignService } from '../campaign.service';
import { ImportHandOverService } from '../import-hand-over';
import { inServerWords } from '../server-words';
import {
  automaticMapping,
  columnsInOrder,
  requiredFirst,
  sentMapping,
  type ColumnMapping,
} from './column-mapping';
import { CreateAssignmentImportMappingComponent } from './create-assignment-import-mapping.component';
import { CreateAssignmentImportSetupComponent } from './create-assignment-import-setup.component';
import { noFile } from './import-file';

/** An import at the server, and what its columns can be mapped to. */
interface Uploaded {
  assignmentImport: AssignmentImport;
  agProperties: AGProperty[];
}

/** Takes in a file of assignments and maps its columns, or maps those of an earlier one again. */
@Component({
  selector: 'app-create-assignment-import',
  imports: [
    CreateAssignmentImportMappingComponent,
    CreateAssignmentImportSetupComponent,
    IonButton,
    IonContent,
    IonHeader,
    IonToolbar,
    LoadFailedComponent,
  ],
  templateUrl: './create-assignment-import.page.html',
})
export class CreateAssignmentImportPage {
  private readonly campaignService = inject(CampaignService);
  private readonly importHandOver = inject(ImportHandOverService);
  private readonly router = inject(Router);
  private readonly utility = inject(UtilityService);
  private readonly content = viewChild.required(IonContent);
  private readonly title = viewChild.required<ElementRef<HTMLElement>>('title');
  private readonly setup = viewChild(CreateAssignmentImportSetupComponent);

  /** Of the import that is opened again. None for a new one. */
  protected readonly id = inject(ActivatedRoute).snapshot.paramMap.get('id');
  protected readonly step = signal<'setup' | 'mapping'>('setup');
  protected readonly sending = sending();
  protected readonly isReading = computed(() => !!this.setup()?.isReading());

  protected readonly postAssignmentImport = signal<NewAssignmentImport>({
    ...noFile,
    symbolicName: '',
  });
  /** What was uploaded when a later call failed: trying again must not make a second import of it. */
  private sent?: { upload: NewAssignmentImport; id: number };

  protected readonly opened = loaded({
    params: () => this.id ?? undefined,
    load: (id) => this.getUploaded(id),
  });
  private readonly created = signal<Uploaded | undefined>(undefined);
  protected readonly uploaded = computed(() => this.opened.value() ?? this.created());
  protected readonly mapping = linkedSignal(() => {
    const uploaded = this.uploaded();
    return uploaded && mappingOf(uploaded);
  });

  constructor() {
    onBack(() => this.backPage());
    onScreenChange((isOnScreen) => {
      if (isOnScreen) this.step.set(this.id ? 'mapping' : 'setup');
      else this.sending.stop();
    });
  }

  private getUploaded(id: number | string) {
    return this.campaignService.getAssignmentImport(id).pipe(
      map(resultOf),
      switchMap((assignmentImport) =>
        this.campaignService.getAgProperties().pipe(
          map((properties): Uploaded => {
            const agProperties = requiredFirst(neededReply(properties));
            return { assignmentImport, agProperties };
          }),
        ),
      ),
      inServerWords('message'),
    );
  }

  protected goOn({ detail: clicks }: MouseEvent) {
    // The second half of a double click would press the button of the step that has just come.
    if (clicks > 1) return;
    if (this.step() === 'setup') void this.mapUploadedFiles();
    else void this.createAssignmentImportMapping();
  }

  private async mapUploadedFiles() {
    const uploaded = await this.sending.run(() =>
      this.upload(this.postAssignmentImport()).pipe(switchMap((id) => this.getUploaded(id))),
    );
    if (!uploaded) return;
    this.sent = undefined;
    this.created.set(uploaded);
    this.show('mapping');
  }

  private upload(upload: NewAssignmentImport) {
    if (this.sent?.upload === upload) return of(this.sent.id);
    return this.campaignService.createAssignmentImport(upload).pipe(
      map(resultOf),
      tap((id) => (this.sent = { upload, id })),
      inServerWords('message'),
    );
  }

  private async createAssignmentImportMapping() {
    const mapping = this.mapping();
    if (!mapping) return;
    const sent = sentMapping(mapping);
    if (!sent) {
      void this.utility.displayErrorAlert(
        'Please map all selected columns before continuing with the import mapping creation.',
      );
      return;
    }
    const isSaved = await this.sending.run(() =>
      this.campaignService
        .createAssignmentImportMapping(sent)
        .pipe(map(resultOf), inServerWords('title', 'message')),
    );
    if (isSaved) await this.offerCampaign(mapping);
  }

  private async offerCampaign({ assignmentImportId }: ColumnMapping) {
    const answer = await this.utility.ask({
      type: 'success',
      message:
        'Import Campaign Mapping successfully created. Do you want to create a campaign with this Campaign Import now?',
      buttons: [{ text: 'No', role: 'cancel' }, { text: 'Yes' }],
    });
    if (!answer) return;
    const { originalFileName, data } = this.postAssignmentImport();
    // This page may be kept for the next import.
    this.setup()?.clear();
    if (answer === 'No') return goToPreviousPage(this.router, CAMPAIGN_DASHBOARD);
    this.importHandOver.give({
      assignmentImportId,
      fileName: originalFileName || undefined,
      fileContent: data || undefined,
    });
    await this.router.navigateByUrl('/ag/campaign/create');
  }

  private backPage() {
    if (this.step() === 'mapping' && !this.id) this.show('setup');
    else goToPreviousPage(this.router, CAMPAIGN_DASHBOARD);
  }

  private show(step: 'setup' | 'mapping') {
    this.step.set(step);
    void this.content().scrollToTop();
    // The button that was pressed belongs to the other step now.
    this.title().nativeElement.focus();
  }
}

function mappingOf({ assignmentImport, agProperties }: Uploaded): ColumnMapping {
  const columns = columnsInOrder(assignmentImport);
  return {
    assignmentImportId: assignmentImport.id,
    mappedProperties: agProperties.map((property) => automaticMapping(property, columns)),
  };
}
