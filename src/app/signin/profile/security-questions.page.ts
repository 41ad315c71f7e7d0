import { Component, computed, ElementRef, inject, signal, viewChild } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonInput } from '@ionic/angular/ion-input';
import { IonSelect } from '@ionic/angular/ion-select';
import { IonSelectOption } from '@ionic/angular/ion-select-option';
import { IonSkeletonText } from '@ionic/angular/ion-skeleton-text';
import { addIcons } from 'ionicons';
import { closeOutline } from 'ionicons/icons';
import { firstValueFrom, map, switchMap } from 'rxjs';
import { LcmService, type SecurityAnswer } from '../../core/api/users/lcm.service';
import { onBackButton, onLeave } from '../../core/events/on-screen';
import { showError } from '../../core/feedback/show-error';
import { UtilityService } from '../../core/feedback/utility.service';
import { pageResource } from '../../core/http/page-resource';
import { isReply, parseOutcome } from '../../core/http/outcome';
import { pageAction } from '../../core/http/page-action';
import { PageActionsComponent } from '../../shared/forms/page-actions.component';
import { LoadFailedComponent } from '../../shared/list/load-failed.component';
import { answerDigest } from './answer-digest';

const NOT_SAVED =
  'There was a problem on trying to update your security questions. Try again later!';

/** The questions by which the server knows the person again, and their answers. */
@Component({
  selector: 'app-security-questions',
  imports: [
    IonButton,
    IonContent,
    IonFooter,
    IonIcon,
    IonInput,
    IonSelect,
    IonSelectOption,
    IonSkeletonText,
    LoadFailedComponent,
    PageActionsComponent,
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
  private readonly utility = inject(UtilityService);
  protected readonly form = viewChild<ElementRef<HTMLFormElement>>('form');

  /** Stands for an answer on file, of which there is only a digest. */
  protected readonly mask = '••••••••';
  protected readonly saving = pageAction();
  protected readonly storedAnswers = pageResource({
    load: () =>
      this.lcm.getAvailableSecurityQuestions().pipe(
        // Both throw for an answer that is none.
        switchMap(({ questions }) =>
          this.lcm
            .getSecurityQuestionsAndAnswers()
            .pipe(map((entries) => ({ questions, entries: entries.filter(isReply) }))),
        ),
      ),
    hidesErrorDialog: true,
  });
  protected readonly availableQuestions = computed(
    () => this.storedAnswers.value()?.questions?.filter(isReply) ?? [],
  );
  protected readonly securityQuestionsAndAnswers = computed(
    () => this.storedAnswers.value()?.entries ?? [],
  );
  /** What the person has chosen and typed, by the entry's place. The server's own digests must not be digested again. */
  protected readonly questions = signal<Partial<Record<number, SecurityAnswer['questionIndex']>>>(
    {},
  );
  protected readonly answers = signal<Partial<Record<number, string>>>({});

  constructor() {
    addIcons({ closeOutline });
    onBackButton('/profile');
    onLeave(() => {
      this.questions.set({});
      this.answers.set({});
    });
  }

  /** An answer is that to one question: another one begins without. The one on file is back with its own. */
  protected choose(at: number, questionIndex: SecurityAnswer['questionIndex']) {
    const isStoredQuestion = questionIndex === this.securityQuestionsAndAnswers()[at].questionIndex;
    this.questions.update((all) => ({
      ...all,
      [at]: isStoredQuestion ? undefined : questionIndex,
    }));
    this.answers.update((all) => ({ ...all, [at]: isStoredQuestion ? undefined : '' }));
  }

  /** The first edit replaces the mask, wherever the cursor was: nothing may mix with it. */
  protected answer(at: number, text: string) {
    this.answers.update((all) => ({ ...all, [at]: text.replaceAll(this.mask[0], '') }));
  }

  protected async updateQuestionsAndAnswers(event: Event) {
    event.preventDefault();
    const unansweredQuestion = Object.entries(this.questions()).find(
      ([at, question]) => question !== undefined && !this.answers()[Number(at)],
    );
    if (unansweredQuestion)
      return this.utility.displayErrorAlert(
        `Question ${Number(unansweredQuestion[0]) + 1} needs an answer.`,
      );
    const isSaved = await this.saving.run(
      () => this.save(),
      (error) => showError(this.utility, error, NOT_SAVED),
    );
    if (isSaved === false) void this.utility.displayErrorAlert(NOT_SAVED);
    if (!isSaved) return;
    const message = 'You have successfuly created a request to update your security questions!';
    if (await this.utility.ask({ type: 'success', message }))
      await this.saving.navigateIfStillOnPage('/profile');
  }

  /** Only what is new here: another tab may have changed the others. */
  private async save() {
    const [questions, answers] = [this.questions(), this.answers()];
    const storedEntries = await firstValueFrom(this.lcm.getSecurityQuestionsAndAnswers());
    const entries = await Promise.all(
      storedEntries.filter(isReply).map(async (entry, at) => {
        const enteredAnswer = answers[at];
        if (enteredAnswer === undefined) return entry;
        const questionIndex = questions[at] ?? entry.questionIndex;
        const answerHash = enteredAnswer && (await answerDigest(enteredAnswer));
        return { ...entry, questionIndex, answerHash, modified: true };
      }),
    );
    return isDone(await firstValueFrom(this.lcm.updateSecurityQuestionsAndAnswers(entries)));
  }
}

/** Servers answer a bare code, or one in a field. */
function isDone(reply: unknown) {
  const fields = (isReply(reply) ? reply : { resultCode: reply }) as { resultCode?: unknown };
  return parseOutcome({ returnCode: fields.resultCode, ...fields }).kind !== 'refused';
}
