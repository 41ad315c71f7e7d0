import { Service } from '@angular/core';
import { GssChanges } from './gss-changes';

/** The main server's groups, and what it tells of people beside them. Each topic has a file of its own. */
@Service()
export class GssService extends GssChanges {}
