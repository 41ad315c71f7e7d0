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
/**
 * Time in milliseconds that users need to notice that the page has changed. If they type sooner,
 * they may be typing their password.
 */
const READING_TIME = 700;

/**
 * Finds the company of a user who signs in without an email address, and lets them select a domain.
 */
@Component({
  selector: 'app-company',
  imports: [IonButton, IonIcon, IonInput, IonSelect, IonSelectOption, IonSpinner],
  templateUrl: './company.component.html',
  styleUrl: './step.scss',
})
export class CompanyComponent {
  private readonly rds = inject(RdsService);
  private readonly companyNames = new Subject<string>();

  readonly userForm = model.required<LoginUserForm>();
  /** Whether the server is checking how the user can sign in. */
  readonly isBusy = input(false);
  readonly onForward = output<LoginUserForm>();
  readonly onBackward = output();

  protected readonly companyName = signal('');
  /**
   * Whether the text in the field may be a password, typed by a user who expected the password
   * step. The text is masked until it matches a known company.
   */
  protected readonly mayContainPassword = signal(false);
  /**
   * `text` is what the field contained when the user last pressed Enter. `seenSince` is when the
   * page then changed. Anything typed within `READING_TIME` after that may be a password.
   */
  private lastEntered = { text: '', seenSince: performance.now() };
  private wasRestored = false;
  /** Domains of the company that the user has entered. The user selects one of them. */
  protected readonly domains = signal<string[]>([]);
  protected readonly loadedDomains = signal(false);
  private readonly isRequesting = signal(false);
  protected readonly isLoading = computed(() => this.isRequesting() && !this.loadedDomains());

  constructor() {
    addIcons({ arrowBackOutline });
    focusField();
    this.companyNames
      .pipe(
        // `switchMap` cancels the previous request as soon as the text changes. `debounceTime`
        // would cancel it only after the delay, so an outdated response could still arrive.
        switchMap((companyName) =>
          timer(700).pipe(
            tap(() => this.isRequesting.set(true)),
            switchMap(() => this.rds.getDomainsByCompanyName(companyName)),
            catchError(() => of(undefined)),
          ),
        ),
        takeUntilDestroyed(),
      )
      .subscribe((reply) => {
        this.isRequesting.set(false);
        this.loadedDomains.set(true);
        if (this.lastEntered.seenSince === Infinity) this.lastEntered.seenSince = performance.now();
        const domains = reply?.success && Array.isArray(reply.result) ? reply.result : [];
        this.domains.set(domains);
        const refusal = reply && !reply.success && typeof reply.error === 'string' && reply.error;
        this.edit(
          domains.length
            ? { ...this.matchingDomain(domains), errorMessage: '' }
            : { errorMessage: refusal || UNKNOWN_COMPANY },
        );
        if (domains.length) this.mayContainPassword.set(false);
        else if (this.mayContainPassword() && !this.wasRestored) this.removeEarlyInput();
      });
  }

  /**
   * Returns the user's domain, and the name without it. The domain is the one typed with the name,
   * as in "DOMAIN\name", or otherwise the one selected earlier. If the company has no such domain,
   * returns only its first domain.
   */
  private matchingDomain(domains: string[]) {
    const { domain: selected, username } = this.userForm();
    const [, domainName = selected, name = username] = /^(.*)\\(.*)/.exec(username) ?? [];
    const domain = domains.find((each) => each.toUpperCase() === domainName.toUpperCase());
    return domain ? { domain, username: name } : { domain: domains[0] };
  }

  /**
   * Removes the text typed after the last Enter, because it may be a password. This happens only
   * once: after that, users have noticed which field this is. Unknown text is then just an
   * unfinished company name.
   */
  private removeEarlyInput() {
    const { text } = this.lastEntered;
    this.wasRestored = true;
    this.mayContainPassword.set(false);
    this.lastEntered.seenSince = performance.now();
    if (text) this.lookUp(text);
    else this.companyName.set('');
  }

  protected getDomainsFromCompanyName(companyName: string) {
    const { text, seenSince } = this.lastEntered;
    if (!companyName.startsWith(text)) {
      // Users who correct the name have read the page, so they aren't typing their password.
      this.lastEntered = { text: '', seenSince: -Infinity };
      this.mayContainPassword.set(false);
    } else if (companyName.length < text.length + 2 || this.companyName() === text) {
      this.mayContainPassword.set(
        companyName !== text && performance.now() - seenSince < READING_TIME,
      );
    }
    this.lookUp(companyName);
  }

  private lookUp(companyName: string) {
    this.companyName.set(companyName);
    this.domains.set([]);
    this.loadedDomains.set(false);
    this.isRequesting.set(false);
    this.edit({ errorMessage: '' });
    this.companyNames.next(companyName.trim());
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
    if (!this.mayContainPassword()) {
      const isPending = !!companyName && !this.loadedDomains();
      this.lastEntered = {
        text: this.companyName(),
        seenSince: isPending ? Infinity : performance.now(),
      };
    }
    if (!errorMessage) this.onForward.emit({ ...this.userForm(), companyName });
  }

  protected edit(change: Partial<LoginUserForm>) {
    this.userForm.update((form) => ({ ...form, ...change }));
  }
}
