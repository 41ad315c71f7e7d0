import { Service } from '@angular/core';
import { GssPeople } from './gss-people';

/** The main server's groups, and what it tells of people beside them. Each topic has a file of its own. */
@Service()
export class GssService extends GssPeople {}
