import {
  Component,
  inject,
  input,
  linkedSignal,
  signal,
  viewChild,
  type OnInit,
} from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonButtons } from '@ionic/angular/ion-buttons';
import { IonContent } from '@ionic/angular/ion-content';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonInput } from '@ionic/angular/ion-input';
import { IonModalToken } from '@ionic/angular/ion-modal-token';
import { IonTextarea } from '@ionic/angular/ion-textarea';
import { IonTitle } from '@ionic/angular/ion-title';
import { IonToggle } from '@ionic/angular/ion-toggle';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { addIcons } from 'ionicons';
import { attachOutline, closeOutline, documentOutline } from 'ionicons/icons';
import { ApproverService } from '../../core/api/approver/approver.service';
import type { DecisionBody } from '../../core/api/approver/request-decisions';
import type { ApproverRequest } from '../../core/api/approver/request-record';
import type { UserRow } from '../../core/api/users/user-record';
import { pictureUrl } from '../../core/formats/data-url';
import { UtilityService } from '../../core/feedback/utility.service';
import { RequestType } from '../../core/vocabulary/request-types';
import { AvatarComponent } from '../people/avatar.component';
import { PeopleDialogs } from '../people/people-dialogs.service';
import { isCommentRequired, type ActionLabel } from './action-labels';
import { readEvidences } from './evidence';

/** Asks for what goes with a decision. Whoever opened it sends the decision. */
@Component({
  selector: 'app-approver-action-modal',
  imports: [
    AvatarComponent,
    IonButton,
    IonButtons,
    IonContent,
    IonHeader,
    IonIcon,
    IonInput,
    IonTextarea,
    IonTitle,
    IonToggle,
    IonToolbar,
  ],
  templateUrl: './approver-action.modal.html',
  styleUrl: './approver-action.modal.scss',
})
export class ApproverActionModal implements OnInit {
  protected readonly dialog = inject(IonModalToken);
  private readonly approverService = inject(ApproverService);
  private readonly people = inject(PeopleDialogs);
  private readonly utility = inject(UtilityService);

  readonly action = input.required<ActionLabel>();
  /** For a decision on a single request. */
  readonly request = input<Pick<ApproverRequest, 'id' | 'type'>>();
  /** The name that was asked for, when the request creates a group. */
  readonly groupName = input<string>();
  readonly isMultiple = input(false);

  protected readonly comment = signal('');
  protected readonly files = signal<readonly File[]>([]);
  protected readonly isSensitive = signal(false);
  protected readonly canOverrideGroupName = signal(false);
  protected readonly newGroupName = linkedSignal(() => this.groupName() ?? '');
  /** Whom the request is given to. */
  protected readonly user = signal<UserRow | undefined>(undefined);
  protected readonly isReading = signal(false);
  protected readonly pictureUrl = pictureUrl;
  private readonly comments = viewChild.required<IonTextarea>('comments');

  constructor() {
    addIcons({ attachOutline, closeOutline, documentOutline });
  }

  ngOnInit() {
    const request = this.request();
    if (this.isMultiple() || this.action() !== 'Approve' || request?.type !== RequestType.ADD_GROUP)
      return;
    // Without an answer the name stays as it was asked for.
    this.approverService.groupProvisionOptions(request.id, true).subscribe({
      next: (options) => this.canOverrideGroupName.set(options?.canOverrideGroupName === true),
      error: () => undefined,
    });
  }

  protected attach(chooser: HTMLInputElement) {
    const file = chooser.files?.[0];
    if (file) this.files.update((files) => [...files, file]);
    // So that the same file can be chosen again.
    chooser.value = '';
  }

  protected detach(file: File) {
    this.files.update((files) => files.filter((each) => each !== file));
  }

  protected async chooseUser() {
    const chosen = await this.people.chooseUser();
    if (chosen) this.user.set(chosen);
  }

  protected async confirm() {
    if (this.action() === 'Reassign' && !this.user())
      return this.utility.displayErrorAlert('Select a user to reassign to confirm this action.');
    if (
      !this.comment() &&
      isCommentRequired(this.action(), this.approverService.approverSettings())
    )
      return this.utility.displayErrorAlert('Comments are required.', () =>
        this.comments().setFocus(),
      );

    this.isReading.set(true);
    try {
      await this.dialog.dismiss(await this.decision());
    } catch {
      await this.utility.displayErrorAlert('An error occurred while trying to upload evidences.');
    } finally {
      this.isReading.set(false);
    }
  }

  private async decision(): Promise<DecisionBody> {
    return {
      requestId: 0,
      decision: this.action(),
      comment: this.comment(),
      adminMode: false,
      effectiveDate: '',
      reAssignToUserAndDomain: this.user()?.domainUserId ?? '',
      GroupName: this.canOverrideGroupName() ? this.newGroupName() : undefined,
      isSensitive: this.isSensitive(),
      evidences: await readEvidences(this.files()),
    };
  }
}
