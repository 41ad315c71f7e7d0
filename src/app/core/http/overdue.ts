import { HttpEventType, type HttpEvent } from '@angular/common/http';
import { Subject } from 'rxjs';

/** Comes in place of an answer when there is none for a minute. The call goes on, and its answer may still come. */
export const OVERDUE: HttpEvent<never> = { type: HttpEventType.User };

/** When such a call began, for the page that waits for it. */
export const overdueSince = new Subject<number>();
