import { Component, computed, inject, viewChild } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonInput } from '@ionic/angular/ion-input';
import { IonSpinner } from '@ionic/angular/ion-spinner';
import { onUnknownOutcome } from '../../core/events/record-changes';
import { pageResource } from '../../core/http/page-resource';
import { PageActionsComponent } from '../../shared/forms/page-actions.component';
import { FlowHeaderComponent } from '../flow-header.component';
import { LifecycleFlow } from '../lifecycle-flow';
import { MoveOuService, type OuRecord } from './move-ou.service';
import { OuListComponent } from './ou-list.component';
import { ouSearch } from './ou-search';

/** Page for moving a user to another organizational unit. */
@Component({
  selector: 'app-move-ou',
  imports: [
    FlowHeaderComponent,
    IonContent,
    IonFooter,
    IonInput,
    IonSpinner,
    OuListComponent,
    PageActionsComponent,
  ],
  template: `
    <ion-content>
      <app-flow-header [flow]="flow" />
      <div class="card form">
        <dl>
          <dt>Current OU:</dt>
          <dd [class.muted]="currentOU.failure()">
            {{ currentOU.failure() ? "Couldn't load" : currentOU.value()?.canonicalName }}
          </dd>
        </dl>
        <ion-input
          #input
          label="Destination OU"
          labelPlacement="stacked"
          placeholder="Enter managed user OU"
          autocomplete="off"
          [clearInput]="true"
          [value]="search.text()"
          (ionInput)="type($event.detail.value ?? '')"
          (keyup.enter)="search.hideKeyboard()"
        />
      </div>
      @if (search.isPending()) {
        <ion-spinner name="lines" aria-label="Searching" />
      } @else {
        <app-ou-list
          [search]="search"
          [field]="input"
          [chosen]="destination()"
          (picked)="selectOU($event)"
        />
      }
    </ion-content>
    <ion-footer>
      <app-page-actions
        [disabled]="flow.sending.isBusy()"
        (cancelled)="flow.goToMainMenu()"
        (continued)="goToActionExecution()"
      />
    </ion-footer>
  `,
  styles: `
    dl,
    dd {
      margin: 0;
    }
    dt {
      font-size: var(--text-s);
      font-weight: 600;
      line-height: 1.75rem;
    }
    dd {
      min-height: 1.5em;
    }
    ion-spinner {
      display: block;
      margin: var(--space-4) auto;
    }
  `,
})
export class MoveOuPage {
  private readonly moveouService = inject(MoveOuService);
  private readonly field = viewChild.required(IonInput);
  protected readonly flow = new LifecycleFlow();

  /** Organizational unit (OU) that contains the user before the move. */
  protected readonly currentOU = pageResource({
    params: this.flow.person,
    load: ({ domain, userId }) => this.moveouService.getOU(domain, userId),
    hidesErrorDialog: true,
  });
  protected readonly search = ouSearch(this.flow, () => this.selectTypedOu());
  /**
   * The selected organizational unit. Undefined if the text in the field no longer matches its
   * name.
   */
  protected readonly destination = computed(() => {
    const picked = this.search.selectedOu();
    return picked && hasCanonicalName(picked, this.search.name()) ? picked : undefined;
  });

  constructor() {
    onUnknownOutcome(this.currentOU.reload);
  }

  protected type(text: string) {
    if (!text) return this.search.clearSearch();
    this.search.type(text);
    this.selectTypedOu();
  }

  /** Selects the organizational unit whose full name the user has typed. */
  private selectTypedOu() {
    const matchingOu = this.search.ous().find((ou) => hasCanonicalName(ou, this.search.name()));
    if (matchingOu) this.search.selectedOu.set(matchingOu);
  }

  /** Selects an organizational unit (OU) as the destination. */
  protected selectOU(ou: OuRecord) {
    this.search.selectUnit(ou);
    // Search for the name of the selected unit. The names of the units inside it begin with that
    // name, so the list then shows them.
    this.search.type(ou.canonicalName);
  }

  /** Moves the user, or creates a request for it. */
  protected async goToActionExecution() {
    const newOU = this.destination()?.distinguishedName;
    if (!newOU) return this.field().setFocus();
    const { domain, userId, justification, mainSchDateTime, isAdmin } = this.flow.target();
    const isAccepted = await this.flow.send(
      () =>
        this.moveouService.setOU(domain, userId, newOU, justification, mainSchDateTime, isAdmin),
      'Something went wrong.',
    );
    if (isAccepted) await this.flow.finish('Success', { opensMenuImmediately: true });
  }
}

function hasCanonicalName({ canonicalName }: OuRecord, text: string) {
  return canonicalName.toLowerCase() === text.toLowerCase();
}
