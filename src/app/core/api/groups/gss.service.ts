import { Service } from '@angular/core';
import { GssChanges } from './gss-changes';

/** Client for groups on the main server, and for details of users. Each topic has its own file. */
@Service()
export class GssService extends GssChanges {}
