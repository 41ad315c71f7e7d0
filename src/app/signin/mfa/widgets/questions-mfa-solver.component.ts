import { Component, effect, ElementRef, input, model, output, viewChild } from '@angular/core';
import { IonInput } from '@ionic/angular/ion-input';
import { hasKeyboard } from '../../../core/device/has-keyboard';
import { SECRET_TYPE } from '../../../shared/forms/secret-type';

@Component({
  selector: 'app-questions-mfa-solver',
  imports: [IonInput],
  template: `
    @if (questionNumber() > 0 && questionText()) {
      <p aria-current="step">
        <strong>Question {{ questionNumber() }} of {{ numberOfQuestions() }}: </strong
        >{{ questionText() }}
      </p>
      <ion-input
        #answer
        class="masked"
        [type]="SECRET_TYPE"
        [clearOnEdit]="false"
        autocomplete="one-time-code"
        labelPlacement="stacked"
        [value]="questionAnswer()"
        (ionInput)="questionAnswer.set($event.detail.value ?? '')"
        (keydown.enter)="onContinue.emit()"
      >
        <!-- Repeat the question in the label, because screen reader users go straight to the
             field. -->
        <div slot="label">
          Answer {{ questionNumber() }}:<span class="visually-hidden"> {{ questionText() }}</span>
        </div>
      </ion-input>
    }
  `,
})
export class QuestionsMfaSolverComponent {
  protected readonly SECRET_TYPE = SECRET_TYPE;
  readonly questionNumber = input.required<number>();
  readonly numberOfQuestions = input.required<number>();
  readonly questionText = input.required<string>();
  readonly questionAnswer = model('');
  readonly onContinue = output();
  private readonly field = viewChild<string, ElementRef<HTMLIonInputElement>>('answer', {
    read: ElementRef,
  });

  constructor() {
    if (!hasKeyboard()) return;
    // Focus the answer field when the first question has loaded. Until then, there is no field, so
    // the focus is on the surrounding component.
    effect(
      () =>
        void this.field()
          ?.nativeElement.getInputElement()
          .then((input) => input.focus()),
    );
  }
}
