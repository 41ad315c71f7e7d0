import { Service } from '@angular/core';
import { FileExport } from './file-export';

/** Turns lists and records into files for the person. */
@Service()
export class ExportService extends FileExport {}
