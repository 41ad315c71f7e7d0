import { Component, inject, signal } from '@angular/core';
import { Router } from '@angular/router';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonInput } from '@ionic/angular/ion-input';
import { IonSelect } from '@ionic/angular/ion-select';
import { IonSelectOption } from '@ionic/angular/ion-select-option';
import { IonSkeletonText } from '@ionic/angular/ion-skeleton-text';
import { addIcons } from 'ionicons';
import { closeOutline } from 'ionicons/icons';
import { firstValueFrom, map, Subscription, switchMap } from 'rxjs';
import { LcmService, type SecurityAnswer } from '../../core/api/users/lcm.service';
import { onBack, whileOnScreen } from '../../core/events/on-screen';
import { UtilityService } from '../../core/feedback/utility.service';
import { isReply } from '../../core/http/outcome';
import { LoadFailedComponent } from '../../shared/list/load-failed.component';
import { answerDigest } from './answer-digest';

/** The questions by which the server knows the person again, and their answers. */
@Component({
  selector: 'app-security-questions',
  imports: [
    IonButton,
    IonContent,
    IonIcon,
    IonInput,
    IonSelect,
    IonSelectOption,
    IonSkeletonText,
    LoadFailedComponent,
  ],
  templateUrl: './security-questions.page.html',
  styles: `
    .field {
      height: var(--control);
    }
  `,
})
export class SecurityQuestionsPage {
  private readonly lcm = inject(LcmService);
  private readonly router = inject(Router);
  private readonly utility = inject(UtilityService);
  private loading = Subscription.EMPTY;

  protected readonly state = signal<'loading' | 'ready' | 'failed'>('loading');
  protected readonly availableQuestions = signal<{ questionId: number; question: string }[]>([]);
  protected readonly securityQuestionsAndAnswers = signal<SecurityAnswer[]>([]);
  /** What the person has typed, by the entry's place. The server's own digests must not be digested again. */
  protected readonly answers = signal<Partial<Record<number, string>>>({});
  protected readonly isSaving = signal(false);

  constructor() {
    addIcons({ closeOutline });
    onBack(() => this.backPage());
    whileOnScreen(() => {
      this.load();
      return new Subscription(() => {
        this.loading.unsubscribe();
        this.answers.set({});
      });
    });
  }

  protected load() {
    this.state.set('loading');
    this.answers.set({});
    this.loading.unsubscribe();
    this.loading = this.lcm
      .getAvailableSecurityQuestions()
      .pipe(
        // Both throw for an answer that is none.
        switchMap(({ questions }) =>
          this.lcm
            .getSecurityQuestionsAndAnswers()
            .pipe(map((entries) => ({ questions, entries: [...entries] }))),
        ),
      )
      .subscribe({
        next: ({ questions, entries }) => {
          this.availableQuestions.set(questions);
          this.securityQuestionsAndAnswers.set(entries);
          this.state.set('ready');
        },
        error: () => this.state.set('failed'),
      });
  }

  protected change(at: number, change: Partial<SecurityAnswer>) {
    this.securityQuestionsAndAnswers.update((entries) =>
      entries.with(at, { ...entries[at], ...change }),
    );
  }

  protected answer(at: number, text: string) {
    this.answers.update((answers) => ({ ...answers, [at]: text }));
  }

  protected clearValue(at: number) {
    this.answer(at, '');
  }

  protected async updateQuestionsAndAnswers(event: Event) {
    event.preventDefault();
    if (this.isSaving()) return;
    this.isSaving.set(true);
    const isSaved = await this.save().catch(() => false);
    this.isSaving.set(false);
    if (isSaved) {
      void this.utility.displayGenericAlert({
        type: 'success',
        message: 'You have successfuly created a request to update your security questions!',
        buttons: [{ text: 'OK', handler: () => this.backPage() }],
      });
    } else if (this.utility.internetConnected()) {
      void this.utility.displayErrorAlert(
        'There was a problem on trying to update your security questions. Try again later!',
      );
    }
  }

  private async save() {
    const answers = this.answers();
    const entries = await Promise.all(
      this.securityQuestionsAndAnswers().map(async (entry, at) => {
        const typed = answers[at];
        if (typed === undefined) return entry;
        return { ...entry, answerHash: typed && (await answerDigest(typed)), modified: true };
      }),
    );
    return isDone(await firstValueFrom(this.lcm.updateSecurityQuestionsAndAnswers(entries)));
  }

  private backPage() {
    void this.router.navigateByUrl('/profile');
  }
}

/** Servers answer a bare code, or one in a field. */
function isDone(reply: unknown) {
  const { returnCode, responseCode, resultCode } = (isReply(reply) ? reply : {}) as Record<
    string,
    unknown
  >;
  return [reply, returnCode, responseCode, resultCode].includes(0);
}
