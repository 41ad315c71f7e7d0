import { signal } from '@angular/core';
import { MfaProviderId } from '../../core/constants/mfa-providers';
import type { MfaDecision, MfaStep, MfaStepReply } from './mfa-step';

/**
 * Builds the requests for security questions. The first request starts a session. Then each
 * question is loaded and answered.
 */
export class SecurityQuestionsStep {
  /** Number of the current question, starting at 1. 0 until the session has started. */
  readonly number = signal(0);
  readonly count = signal(3);
  /** Text of the current question. Empty until it has loaded. */
  readonly text = signal('');
  readonly answer = signal('');
  private token?: string;
  /**
   * Whether the last request contained the user's answer. If so, a successful response confirms it.
   */
  isAnswer = false;

  showQuestion(number: number) {
    this.number.set(number);
    this.text.set('');
    this.answer.set('');
    this.isAnswer = false;
  }

  /**
   * Returns the request that loads the current question. If the session hasn't started yet, returns
   * the request that starts it.
   */
  fetchStep(): MfaStep {
    this.isAnswer = false;
    return this.number()
      ? { ...this.currentQuestion(), RetrieveQuestion: true, DesiredQuestionLocale: 'en' }
      : { AuthenticationTypeInt: MfaProviderId.QUILLON_QUESTIONS };
  }

  answerStep(): MfaStep {
    this.isAnswer = true;
    return { ...this.currentQuestion(), QuestionsCurrentAnswer: this.answer() };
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

  private currentQuestion(): MfaStep {
    return {
      AuthenticationTypeInt: MfaProviderId.QUILLON_QUESTIONS,
      QuestionsSessionToken: this.token,
      QuestionsCurrentQuestionId: this.number(),
    };
  }
}
