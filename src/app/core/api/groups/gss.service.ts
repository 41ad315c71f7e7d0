import { Service } from '@angular/core';
import { GssChanges } from './gss-changes';

/**
 * Client for groups on the main server (not the access-governance server), and for details of
 * users. "Gss" is "group self-service". Each topic has its own base class, from `GssPeople` to
 * `GssChanges`.
 */
@Service()
export class GssService extends GssChanges {}
