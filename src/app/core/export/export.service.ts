import { Service } from '@angular/core';
import { BackgroundExport } from './background-export';

/** Turns lists, records and reports into files for the person. */
@Service()
export class ExportService extends BackgroundExport {}
