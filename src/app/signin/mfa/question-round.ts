import { signal } from '@angular/core';
import { MfaProviderId } from '../../core/constants/mfa-providers';
import type { MfaDecision, MfaStep, MfaStepReply } from './mfa-step';

/** Security questions: the round is opened, then each is fetched and answered. */
export class SecurityQuestionsStep {
  /** From 1; 0 before the round is opened. */
  readonly number = signal(0);
  readonly count = signal(3);
  /** Empty until the question of that number has come. */
  readonly text = signal('');
  readonly answer = signal('');
  private token?: string;
  /** The next accepted reply is to the person's answer. */
  isAnswer = false;

  showQuestion(number: number) {
    this.number.set(number);
    this.text.set('');
    this.answer.set('');
    this.isAnswer = false;
  }

  /** Opens the round, or asks for the present question. */
  fetchStep(): MfaStep {
    this.isAnswer = false;
    return this.number()
      ? { ...this.present(), RetrieveQuestion: true, DesiredQuestionLocale: 'en' }
      : { AuthenticationTypeInt: MfaProviderId.QUILLON_QUESTIONS };
  }

  answerStep(): MfaStep {
    this.isAnswer = true;
    return { ...this.present(), QuestionsCurrentAnswer: this.answer() };
  }

  accept(reply: MfaStepReply): MfaDecision | undefined {
    if (!this.number()) {
      this.token = reply.questionsSessionToken;
      this.count.set(reply.questionsNumberOfEnrollmentQuestions || 1);
    } else if (!this.isAnswer) {
      this.text.set(reply.questionText ?? '');
      return undefined;
    } else if (this.number() >= this.count()) {
      return 'getPickList';
    }
    this.showQuestion(this.number() + 1);
    return 'postAction';
  }

  private present(): MfaStep {
    return {
      AuthenticationTypeInt: MfaProviderId.QUILLON_QUESTIONS,
      QuestionsSessionToken: this.token,
      QuestionsCurrentQuestionId: this.number(),
    };
  }
}
