import { Component, computed, inject, input, model, output, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { IonButton } from '@ionic/angular/ion-button';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonInput } from '@ionic/angular/ion-input';
import { IonSelect } from '@ionic/angular/ion-select';
import { IonSelectOption } from '@ionic/angular/ion-select-option';
import { IonSpinner } from '@ionic/angular/ion-spinner';
import { addIcons } from 'ionicons';
import { arrowBackOutline } from 'ionicons/icons';
import { catchError, of, Subject, switchMap, tap, timer } from 'rxjs';
import { RdsService } from '../../core/discovery/rds.service';
import type { LoginUserForm } from '../login-user-form';
import { focusField } from '../focus-field';

const UNKNOWN_COMPANY = 'This company name was not recognized by our system';
/** In ms. Who types sooner hasn't read what is asked for. */
const READING = 700;

/** Finds the company of somebody who signs in with a user name, and asks for the domain. */
@Component({
  selector: 'app-company',
  imports: [IonButton, IonIcon, IonInput, IonSelect, IonSelectOption, IonSpinner],
  templateUrl: './company.component.html',
  styleUrl: './step.scss',
  styles: `
    .masked ::ng-deep input {
      -webkit-text-security: disc;
    }
  `,
})
export class CompanyComponent {
  private readonly rds = inject(RdsService);
  private readonly texts = new Subject<string>();

  readonly userForm = model.required<LoginUserForm>();
  /** The server is being asked about the person. */
  readonly isBusy = input(false);
  readonly onForward = output<LoginUserForm>();
  readonly onBackward = output();

  protected readonly companyName = signal('');
  /** Many type their password right after their name. Nobody may read it here, so that only a known company is shown. */
  protected readonly isTypedAhead = signal(false);
  private emptySince = performance.now();
  private wasEmptied = false;
  /** Those of the present text. */
  protected readonly domains = signal<string[]>([]);
  protected readonly loadedDomains = signal(false);
  private readonly isAsking = signal(false);
  protected readonly isLoading = computed(() => this.isAsking() && !this.loadedDomains());

  constructor() {
    addIcons({ arrowBackOutline });
    focusField();
    this.texts
      .pipe(
        // Not debounced as a whole: an answer for the former text must not arrive during the pause.
        switchMap((companyName) =>
          timer(700).pipe(
            tap(() => this.isAsking.set(true)),
            switchMap(() => this.rds.getDomainsByCompanyName(companyName)),
            catchError(() => of(undefined)),
          ),
        ),
        takeUntilDestroyed(),
      )
      .subscribe((reply) => {
        this.isAsking.set(false);
        this.loadedDomains.set(true);
        const domains = reply?.success && Array.isArray(reply.result) ? reply.result : [];
        this.domains.set(domains);
        if (domains.length) this.isTypedAhead.set(false);
        else if (this.isTypedAhead() && !this.wasEmptied) this.empty();
        const refusal = reply && !reply.success && typeof reply.error === 'string' && reply.error;
        this.edit(
          domains.length
            ? { ...this.inDomain(domains), errorMessage: '' }
            : { errorMessage: refusal || UNKNOWN_COMPANY },
        );
      });
  }

  /** Windows shows a name with its domain before it, and so do people type it. */
  private inDomain(domains: string[]) {
    const [, before = '', name] = /^(.*)\\(.*)/.exec(this.userForm().username) ?? [];
    const domain = domains.find((each) => each.toUpperCase() === before.toUpperCase());
    return domain ? { domain, username: name } : { domain: domains[0] };
  }

  /** Once: by then people know what is asked for, and go on typing it. */
  private empty() {
    this.companyName.set('');
    this.isTypedAhead.set(false);
    this.emptySince = performance.now();
    this.wasEmptied = true;
  }

  protected getDomainsFromCompanyName(companyName: string) {
    if (companyName.length < 2) {
      this.isTypedAhead.set(performance.now() - this.emptySince < READING);
    }
    this.companyName.set(companyName);
    this.domains.set([]);
    this.loadedDomains.set(false);
    this.isAsking.set(false);
    this.edit({ domain: '', errorMessage: '' });
    this.texts.next(companyName.trim());
  }

  protected onContinueBtnClick() {
    const companyName = this.companyName().trim();
    const errorMessage = !companyName
      ? 'Company field is required.'
      : companyName.length < 3
        ? 'Company field must have at least 3 characters.'
        : !this.domains().length
          ? 'Select a domain before moving forward.'
          : '';
    this.edit({ errorMessage });
    // Whoever goes on as quickly types their password next, and it would stand here.
    if (companyName.length > 2 && !this.loadedDomains()) this.isTypedAhead.set(true);
    if (!errorMessage) this.onForward.emit({ ...this.userForm(), companyName });
  }

  protected edit(change: Partial<LoginUserForm>) {
    this.userForm.update((form) => ({ ...form, ...change }));
  }
}
