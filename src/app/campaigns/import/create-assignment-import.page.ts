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
import { map, shareReplay, switchMap, type Observable } from 'rxjs';
import { isReturn } from '../../core/events/history-steps';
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
  carriedOver,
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

const CREATED = 'Import Campaign Mapping successfully created.';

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
  /** The latest upload. The same name and file must not make a second import, whatever came in between. */
  private sent?: { upload: NewAssignmentImport; id: Observable<number> };

  protected readonly opened = loaded({
    params: () => this.id ?? undefined,
    load: (id) => this.getUploaded(id),
  });
  private readonly created = signal<Uploaded | undefined>(undefined);
  /** Stays while somebody looks at another page, and its mapping with it, though an opened import is read again then. */
  protected readonly uploaded = linkedSignal<Uploaded | undefined, Uploaded | undefined>({
    source: () => this.opened.value() ?? this.created(),
    computation: (read, before) => {
      const held = before?.value;
      const isHeld = !read || read.assignmentImport.id === held?.assignmentImport.id;
      return isHeld ? held : read;
    },
  });
  /** The latest one, which the next import takes over as far as it was chosen by hand. */
  private mapped?: { uploaded: Uploaded; mapping: ColumnMapping };
  protected readonly mapping = linkedSignal(() => {
    const uploaded = this.uploaded();
    return uploaded && mappingOf(uploaded, this.mapped);
  });
  private isDone = false;

  constructor() {
    onBack(() => this.backPage());
    onScreenChange((isOnScreen) => {
      if (isOnScreen && (this.isDone || !isReturn(this.router))) this.begin();
    });
  }

  /** Ionic may have kept this page from the import before. */
  private begin() {
    this.isDone = false;
    this.sent = undefined;
    this.mapped = undefined;
    this.created.set(undefined);
    this.uploaded.set(undefined);
    this.setup()?.clear();
    this.step.set(this.id ? 'mapping' : 'setup');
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

  protected goOn() {
    if (this.step() === 'setup') void this.mapUploadedFiles();
    else void this.createAssignmentImportMapping();
  }

  private async mapUploadedFiles() {
    const uploaded = await this.sending.run(() =>
      this.upload(this.postAssignmentImport()).pipe(switchMap((id) => this.getUploaded(id))),
    );
    // Whoever has left and comes back goes on with the same import.
    if (!uploaded || !this.sending.isHere()) return;
    const [former, mapping] = [this.uploaded(), this.mapping()];
    this.mapped = former && mapping && { uploaded: former, mapping };
    this.created.set(uploaded);
    this.show('mapping');
  }

  private upload(upload: NewAssignmentImport) {
    if (!this.sent || !isSameUpload(this.sent.upload, upload)) {
      const call = this.campaignService.createAssignmentImport(upload);
      // A failed one is sent anew.
      const id = call.pipe(map(resultOf), inServerWords('message'), shareReplay(1));
      this.sent = { upload, id };
    }
    return this.sent.id;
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
    if (this.id && !(await this.mayReplace())) return;
    const isSaved = await this.sending.run(() =>
      this.campaignService
        .createAssignmentImportMapping(sent)
        .pipe(map(resultOf), inServerWords('title', 'message')),
    );
    if (!isSaved) return;
    if (this.sending.isHere()) return this.offerCampaign(mapping);
    this.isDone = true;
    await this.utility.displaySuccessAlert(CREATED);
  }

  /** The server doesn't tell how an import was mapped before. */
  private async mayReplace() {
    const answer = await this.utility.ask({
      type: 'warning',
      message: `These columns replace the former mapping of "${this.uploaded()?.assignmentImport.symbolicName}", which can't be shown here. Save them?`,
      buttons: [{ text: 'Cancel', role: 'cancel' }, { text: 'Save' }],
    });
    return answer === 'Save';
  }

  private async offerCampaign({ assignmentImportId }: ColumnMapping) {
    const answer = await this.utility.ask({
      type: 'success',
      message: `${CREATED} Do you want to create a campaign with this Campaign Import now?`,
      buttons: [{ text: 'No', role: 'cancel' }, { text: 'Yes' }],
    });
    if (!answer) return;
    const { originalFileName, data } = this.postAssignmentImport();
    this.isDone = true;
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

function isSameUpload(one: NewAssignmentImport, other: NewAssignmentImport) {
  const fields = ['symbolicName', 'originalFileName', 'importType', 'data'] as const;
  return fields.every((field) => one[field] === other[field]);
}

function mappingOf(
  { assignmentImport, agProperties }: Uploaded,
  before?: { uploaded: Uploaded; mapping: ColumnMapping },
): ColumnMapping {
  const columns = columnsInOrder(assignmentImport);
  const formerColumns = before ? columnsInOrder(before.uploaded.assignmentImport) : [];
  const mappedProperties = agProperties.map((property) => {
    const former = before?.mapping.mappedProperties.find(
      ({ agPropertyId }) => agPropertyId === property.id,
    );
    const byHand =
      former &&
      carriedOver(former, automaticMapping(property, formerColumns), formerColumns, columns);
    return byHand ?? automaticMapping(property, columns);
  });
  return { assignmentImportId: assignmentImport.id, mappedProperties };
}
