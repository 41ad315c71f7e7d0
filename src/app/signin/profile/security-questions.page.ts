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
import { onBackButton, onPageLeave } from '../../core/events/on-screen';
import { showError } from '../../core/feedback/show-error';
import { UtilityService } from '../../core/feedback/utility.service';
import { pageResource } from '../../core/http/page-resource';
import { isObject, parseOutcome } from '../../core/http/outcome';
import { pageAction } from '../../core/http/page-action';
import { PageActionsComponent } from '../../shared/forms/page-actions.component';
import { SECRET_TYPE } from '../../shared/forms/secret-type';
import { LoadFailedComponent } from '../../shared/list/load-failed.component';
import { ConfirmPasswordComponent } from '../../shared/passwords/confirm-password.component';
import { answerDigest } from './answer-digest';

const NOT_SAVED =
  'There was a problem on trying to update your security questions. Try again later!';

/** Lets users change the security questions with which they can verify their identity. */
@Component({
  selector: 'app-security-questions',
  imports: [
    ConfirmPasswordComponent,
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
  protected readonly SECRET_TYPE = SECRET_TYPE;
  private readonly lcm = inject(LcmService);
  private readonly utility = inject(UtilityService);
  protected readonly confirmation = viewChild(ConfirmPasswordComponent);
  protected readonly form = viewChild<ElementRef<HTMLFormElement>>('form');

  /** Placeholder for a stored answer. Only a hash of the answer is available. */
  protected readonly mask = '••••••••';
  protected readonly saving = pageAction();
  protected readonly isPasswordConfirmed = signal(false);
  protected readonly storedAnswers = pageResource({
    params: () => this.isPasswordConfirmed() || undefined,
    load: () =>
      // If a response isn't a list, copying it throws an error, and the page shows a message.
      this.lcm
        .getAvailableSecurityQuestions()
        .pipe(
          switchMap(({ questions }) =>
            this.lcm
              .getSecurityQuestionsAndAnswers()
              .pipe(map((entries) => ({ questions, entries: [...entries] }))),
          ),
        ),
    hidesErrorDialog: true,
  });
  protected readonly availableQuestions = computed(
    () => this.storedAnswers.value()?.questions ?? [],
  );
  protected readonly securityQuestionsAndAnswers = computed(
    () => this.storedAnswers.value()?.entries ?? [],
  );
  /**
   * Questions and answers that the user has changed, by position. Stored answers aren't included,
   * because they are hashes that must not be hashed again.
   */
  protected readonly questions = signal<Partial<Record<number, SecurityAnswer['questionIndex']>>>(
    {},
  );
  protected readonly answers = signal<Partial<Record<number, string>>>({});

  constructor() {
    addIcons({ closeOutline });
    onBackButton('/profile');
    onPageLeave(() => {
      this.isPasswordConfirmed.set(false);
      this.questions.set({});
      this.answers.set({});
    });
  }

  /**
   * Selects a question and clears the answer to the previous one. If the user selects the stored
   * question again, its stored answer is restored.
   */
  protected choose(at: number, questionIndex: SecurityAnswer['questionIndex']) {
    const isStoredQuestion = questionIndex === this.securityQuestionsAndAnswers()[at].questionIndex;
    this.questions.update((all) => ({
      ...all,
      [at]: isStoredQuestion ? undefined : questionIndex,
    }));
    this.answers.update((all) => ({ ...all, [at]: isStoredQuestion ? undefined : '' }));
  }

  /**
   * Updates an answer. Removes the characters of `mask`, because the user may have typed before,
   * after, or between them.
   */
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

  /**
   * Saves only the changes from this page, because the user may have changed other questions in
   * another tab.
   */
  private async save() {
    const [questions, answers] = [this.questions(), this.answers()];
    const storedEntries = await firstValueFrom(this.lcm.getSecurityQuestionsAndAnswers());
    const entries = await Promise.all(
      storedEntries.map(async (entry, at) => {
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

/** Some servers respond with only a code, others with an object that contains the code. */
function isDone(reply: unknown) {
  const fields = (isObject(reply) ? reply : { resultCode: reply }) as { resultCode?: unknown };
  return parseOutcome({ returnCode: fields.resultCode, ...fields }).kind !== 'refused';
}
