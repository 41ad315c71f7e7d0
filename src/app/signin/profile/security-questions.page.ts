import { Component, computed, inject, signal } from '@angular/core';
import { Router } from '@angular/router';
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
import { onBack, onLeave } from '../../core/events/on-screen';
import { UtilityService } from '../../core/feedback/utility.service';
import { loaded } from '../../core/http/loaded';
import { isReply, isSessionOver, outcomeOf } from '../../core/http/outcome';
import { sending } from '../../core/http/sending';
import { PageActionsComponent } from '../../shared/forms/page-actions.component';
import { LoadFailedComponent } from '../../shared/list/load-failed.component';
import { answerDigest } from './answer-digest';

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
  private readonly router = inject(Router);
  private readonly utility = inject(UtilityService);

  /** Stands for an answer on file, of which there is only a digest. */
  protected readonly mask = '••••••••';
  protected readonly saving = sending();
  protected readonly onFile = loaded({
    load: () =>
      this.lcm.getAvailableSecurityQuestions().pipe(
        // Both throw for an answer that is none.
        switchMap(({ questions }) =>
          this.lcm
            .getSecurityQuestionsAndAnswers()
            .pipe(map((entries) => ({ questions, entries: entries.filter(isReply) }))),
        ),
      ),
    isQuiet: true,
  });
  protected readonly availableQuestions = computed(
    () => this.onFile.value()?.questions?.filter(isReply) ?? [],
  );
  protected readonly securityQuestionsAndAnswers = computed(
    () => this.onFile.value()?.entries ?? [],
  );
  /** What the person has typed, by the entry's place. The server's own digests must not be digested again. */
  protected readonly answers = signal<Partial<Record<number, string>>>({});

  constructor() {
    addIcons({ closeOutline });
    onBack(() => this.backPage());
    onLeave(() => this.answers.set({}));
  }

  protected change(at: number, change: Partial<SecurityAnswer>) {
    this.onFile.update(({ questions, entries }) => ({
      questions,
      entries: entries.with(at, { ...entries[at], ...change }),
    }));
  }

  /** The first edit, be it typed, pasted or a deletion, finds the field empty: nothing may mix with the mask. */
  protected dropMask(at: number, { inputType, target }: InputEvent) {
    const isEdit = !/^history|^insert(LineBreak|Paragraph)/.test(inputType);
    if (!isEdit || this.answers()[at] !== undefined) return;
    (target as HTMLInputElement).value = '';
    this.clearValue(at);
  }

  protected answer(at: number, text: string) {
    // Extensions of the browser write unannounced, and so into the mask.
    const hasMask =
      this.answers()[at] === undefined && this.securityQuestionsAndAnswers()[at].answerHash;
    const typed = hasMask ? text.replaceAll(this.mask[0], '') : text;
    this.answers.update((answers) => ({ ...answers, [at]: typed }));
  }

  protected clearValue(at: number) {
    this.answer(at, '');
  }

  protected async updateQuestionsAndAnswers(event: Event) {
    event.preventDefault();
    const isSaved = await this.saving.run(
      () => this.save(),
      (error) => isSessionOver(error) || this.tellNotSaved(),
    );
    if (isSaved === false) this.tellNotSaved();
    if (!isSaved) return;
    const message = 'You have successfuly created a request to update your security questions!';
    if (await this.utility.ask({ type: 'success', message })) await this.saving.goOn('/profile');
  }

  private tellNotSaved() {
    if (!this.utility.internetConnected()) return;
    void this.utility.displayErrorAlert(
      'There was a problem on trying to update your security questions. Try again later!',
    );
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
  const fields = (isReply(reply) ? reply : { resultCode: reply }) as { resultCode?: unknown };
  return outcomeOf({ returnCode: fields.resultCode, ...fields }).kind !== 'refused';
}
