/*
 * Collects a name and an email address, checks both, and sends them to sales together with the
 * position if it is known in time. One error signal carries validation messages and server
 * failures alike, and an empty string in it means that nothing is wrong. The Ionic hooks frame
 * each visit: entering fills in the address from the URL, leaving cancels a running request, and
 * the form is cleared once the page is out of view.
 */
import { Component, inject, signal } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonInput } from '@ionic/angular/ion-input';
import { IonRouterLink } from '@ionic/angular/ion-router-link';
import { RouterLink } from '@angular/router';
import { addIcons } from 'ionicons';
import { checkmarkCircleOutline } from 'ionicons/icons';
import { from, of, switchMap, timeout } from 'rxjs';
import { environment } from '../../settings/environment';
import { getPosition } from '../core/device/position';
import { RdsService } from '../core/discovery/rds.service';
import { failureText } from '../core/http/outcome';
import { pageAction } from '../core/http/page-action';

const UNKNOWN = "We don't recognize this email address. If it has a typo, go back and try again.";
const UNEXPECTED = 'Unexpected Error. Please try again later.';

/** Time in milliseconds that users have to decide whether to share their location. */
const POSITION_TIMEOUT = 10_000;

/**
 * The pattern is anchored only at the end, so it checks how the text ends, not the whole text. A
 * trailing space therefore fails, which matters because `submit` trims only the name.
 */
export function isEmailAddress(text: string) {
  return /[\w.%+-]{2,}@[a-z\-_.]{2,}\.[a-z]{2,4}$/i.test(text);
}

/** Lets users ask to be contacted if the server doesn't know their email address. */
@Component({
  selector: 'app-register',
  imports: [IonButton, IonContent, IonIcon, IonInput, IonRouterLink, RouterLink],
  templateUrl: './register.page.html',
  styleUrl: './steps/step.scss',
})
export class RegisterPage {
  private readonly rds = inject(RdsService);
  private readonly route = inject(ActivatedRoute);

  protected readonly website = environment.website;
  protected readonly name = signal('');
  protected readonly email = signal('');
  protected readonly errorMessage = signal('');
  protected readonly sending = pageAction();
  protected readonly submitted = signal(false);

  constructor() {
    addIcons({ checkmarkCircleOutline });
  }

  /**
   * Runs on each visit, unlike the constructor, which doesn't run again when Ionic returns to a
   * page that it has kept.
   */
  ionViewWillEnter() {
    const email = this.route.snapshot.queryParamMap.get('email') ?? '';
    this.email.set(email);
    // The sign-in page opens this page if it doesn't know the email address. Ask the user to check
    // the address, because most users have only mistyped it.
    if (email) this.errorMessage.set(UNKNOWN);
  }

  ionViewWillLeave() {
    this.sending.cancel();
  }

  /**
   * Waits until the transition has ended, so that users don't see the fields go blank while the
   * page is still visible.
   */
  ionViewDidLeave() {
    this.submitted.set(false);
    this.errorMessage.set('');
    this.name.set('');
    this.email.set('');
  }

  protected async submit() {
    if (this.sending.isBusy()) return;
    // The name is checked first, so if both fields are invalid, only the message about the name
    // appears. If both are valid, the empty string also removes the message of an earlier attempt.
    this.errorMessage.set(
      !this.name().trim()
        ? 'Please Enter a name'
        : !isEmailAddress(this.email())
          ? 'Please Enter a valid email'
          : '',
    );
    if (this.errorMessage()) return;
    const reply = await this.sending.run(
      () => this.sendToSales(),
      (error) => this.errorMessage.set(failureText(error, UNEXPECTED)),
    );
    // Only an explicit `false` in `result` counts as a refusal: `{ success: true }` is accepted,
    // `{ success: true, result: false }` is not. A message that the error callback has already set
    // is kept, because it is more specific than the general one.
    if (reply?.success && reply.result !== false) this.submitted.set(true);
    else if (!this.errorMessage()) this.errorMessage.set(UNEXPECTED);
  }

  private sendToSales() {
    // Read before waiting for the position, so edits made during the wait can't replace the values
    // that were validated.
    const [email, name] = [this.email(), this.name()];
    const userInterface = this.route.snapshot.queryParamMap.get('interfaceParam') ?? undefined;
    // The timeout comes before `switchMap`, so it limits only the wait for the position, not the
    // request. After 10 seconds, undefined takes the place of the position, and the request is
    // sent without coordinates.
    return from(getPosition()).pipe(
      timeout({ first: POSITION_TIMEOUT, with: () => of(undefined) }),
      switchMap((at) =>
        this.rds.sendRegisterToSales(email, at?.latitude, at?.longitude, userInterface, name),
      ),
    );
  }
}
