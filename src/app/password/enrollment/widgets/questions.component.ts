import { Component, computed, output, signal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonInput } from '@ionic/angular/ion-input';
import { addIcons } from 'ionicons';
import { eyeOffOutline, eyeOutline } from 'ionicons/icons';
import { isOneByte, toOneByteBase64 } from '../../../core/formats/one-byte-base64';
import { PickListComponent } from '../../../shared/forms/pick-list.component';
import { SECRET_TYPE } from '../../../shared/forms/secret-type';
import { EnrollmentWidget, REQUIRED_STEP_MESSAGE, GENERAL_ERROR } from '../enrollment-widget';
import type { Answers, QuestionsReply } from '../enrollment.service';

/** Placeholder for an answer that is stored on the server. */
const STORED_ANSWER = '*'.repeat(14);

interface QuestionSlot {
  id: string;
  question?: string;
  /** Key of the question whose answer is stored on the server. */
  stored?: string;
  answer: string;
  isShown: boolean;
}

@Component({
  selector: 'app-questions',
  imports: [IonButton, IonIcon, IonInput, PickListComponent],
  template: `
    <p>
      You will be asked to answer these questions if you need to reset your password, or manage your
      account.
    </p>
    @for (slot of slots(); track slot.id) {
      <app-pick-list
        [label]="'Question ' + slot.id"
        placeholder="Select a question"
        [options]="questions()"
        [value]="slot.question"
        (valueChange)="choose($index, $event); questionSelected.emit()"
      />
      <ion-input
        [id]="'answer' + $index"
        [label]="'Answer ' + slot.id"
        labelPlacement="stacked"
        autocomplete="one-time-code"
        [class.masked]="!slot.isShown"
        [type]="slot.isShown ? 'text' : SECRET_TYPE"
        [clearOnEdit]="false"
        [value]="slot.answer"
        (ionFocus)="slot.answer === MASK && change($index, { answer: '' })"
        (ionBlur)="restoreIfEmpty($index)"
        (ionInput)="change($index, { answer: $event.detail.value ?? '' })"
      >
        @if (slot.answer !== MASK) {
          <ion-button
            slot="end"
            fill="clear"
            [attr.aria-label]="(slot.isShown ? 'Hide' : 'Show') + ' answer ' + slot.id"
            (click)="change($index, { isShown: !slot.isShown })"
          >
            <ion-icon
              slot="icon-only"
              [name]="slot.isShown ? 'eye-outline' : 'eye-off-outline'"
              aria-hidden="true"
            />
          </ion-button>
        }
      </ion-input>
    }
  `,
})
export class QuestionsComponent extends EnrollmentWidget {
  protected readonly SECRET_TYPE = SECRET_TYPE;
  protected readonly MASK = STORED_ANSWER;
  readonly questionSelected = output();
  private readonly questionTexts = signal<Record<string, string>>({});
  protected readonly slots = signal<QuestionSlot[]>([]);
  protected readonly questions = computed(() =>
    Object.entries(this.questionTexts())
      .map(([value, text]) => ({ value, text }))
      .sort((one, other) => (one.value < other.value ? -1 : 1)),
  );
  private hasStoredAnswers = false;
  private isLoaded = false;

  constructor() {
    super();
    addIcons({ eyeOffOutline, eyeOutline });
  }

  protected override start() {
    this.hasStoredAnswers = false;
    this.isLoaded = false;
    this.questionTexts.set({});
    this.slots.set([]);
    const show = (reply: QuestionsReply) => {
      if (reply.returnCode !== 0) return this.offerToSkip(reply.resultMessage || GENERAL_ERROR);
      this.isLoaded = true;
      const stored = reply.existingValues ?? {};
      this.questionTexts.set(reply.questions ?? {});
      this.slots.set(
        Array.from({ length: reply.numberQuestions ?? 0 }, (_, index) => {
          const id = String(index + 1);
          const key = String(stored[id]);
          const question = Object.hasOwn(this.questionTexts(), key) ? key : undefined;
          const answer = question ? STORED_ANSWER : '';
          return { id, question, stored: question, answer, isShown: false };
        }),
      );
      this.hasStoredAnswers = this.slots().some(({ question }) => question);
    };
    this.send(this.enrollment.getEnrollmentQuestionList(), show, this.showFailureOrSkip);
  }

  /**
   * Selects a question and clears the answer to the previous one. If the user selects the stored
   * question again, its stored answer is restored.
   */
  protected choose(index: number, question?: string) {
    const slot = this.slots()[index];
    const isStored = !!question && question === slot.stored;
    // Without a previous question, the user has typed the answer first, so keep it.
    const newAnswer = slot.question ? '' : slot.answer;
    this.change(index, { question, answer: isStored ? STORED_ANSWER : newAnswer, isShown: false });
  }

  protected restoreIfEmpty(index: number) {
    const { question, answer } = this.slots()[index];
    if (!answer) this.choose(index, question);
  }

  protected change(index: number, change: Partial<QuestionSlot>) {
    this.slots.update((slots) =>
      slots.map((slot, position) => (position === index ? { ...slot, ...change } : slot)),
    );
  }

  protected onContinue() {
    if (!this.isLoaded) return this.start();
    const unansweredQuestion = this.slots().find(({ stored, question, answer }) => {
      return question && question !== stored && !answer;
    });
    if (unansweredQuestion) return this.alert(`Question ${unansweredQuestion.id} needs an answer.`);
    const enteredAnswers = this.slots().filter(({ answer }) => answer && answer !== STORED_ANSWER);
    if (!this.slots().some(({ answer }) => answer)) {
      const isMissing = this.enrollmentItem().required && !this.hasStoredAnswers;
      return isMissing ? this.alert(REQUIRED_STEP_MESSAGE) : this.completeStep();
    }
    if (!enteredAnswers.length) return this.completeStep();
    if (!enteredAnswers.every(({ answer }) => isOneByte(answer))) {
      return this.alert(
        'One of your answers has an unsupported character, such as € or an emoji. Remove it and try again.',
      );
    }
    const answers: Answers = {};
    for (const { id, question, answer } of enteredAnswers) {
      const q = question === undefined ? null : Number(question);
      answers[Number(id) - 1] = { q, a: toOneByteBase64(answer) };
    }
    this.finish(this.enrollment.submitQuestionsEnrollment(answers));
  }
}
