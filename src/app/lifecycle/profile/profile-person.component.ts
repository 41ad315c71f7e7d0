import { Component, computed, inject, input, linkedSignal, output } from '@angular/core';
import { LcmService } from '../../core/api/users/lcm.service';
import type { UserRow } from '../../core/api/users/user-record';
import { pageResource } from '../../core/http/page-resource';
import { PickListComponent } from '../../shared/forms/pick-list.component';
import type { Option } from '../../shared/forms/pick-list.modal';
import { UserFieldComponent } from '../../shared/people/choose/user-field.component';

/**
 * Two fields for the manager or assistant in a profile: the domain to search, and the selected
 * user.
 */
@Component({
  selector: 'app-profile-person',
  imports: [PickListComponent, UserFieldComponent],
  template: `
    <app-pick-list
      placeholder="Select a domain"
      [label]="role() + ' Domain:'"
      [options]="connectors()"
      [(value)]="connectorId"
    />
    <fieldset>
      <legend>{{ role() }} User ID:</legend>
      <app-user-field
        [placeholder]="role() === 'Manager' ? 'Select a manager' : 'Select an assistant'"
        [connectorId]="connectorId() ?? 1"
        [user]="displayedPerson()"
        (userChange)="pick($event)"
      />
    </fieldset>
  `,
  host: { class: 'pair' },
  styles: `
    :host {
      grid-column: 1 / -1;
      row-gap: var(--space-2);
      align-items: start;
    }
  `,
})
export class ProfilePersonComponent {
  private readonly lcm = inject(LcmService);

  readonly role = input.required<'Manager' | 'Assistant'>();
  /**
   * `domain` and `userId` identify the manager or assistant. If the user selects another one,
   * `picked` emits the selected user, and the parent component updates these inputs.
   */
  readonly domain = input.required<string>();
  readonly userId = input.required<string>();
  readonly connectors = input.required<Option<number>[]>();
  readonly picked = output<UserRow>();

  protected readonly connectorId = linkedSignal(() => this.connectors().at(0)?.value);
  private readonly selectedPerson = linkedSignal<string, UserRow | undefined>({
    source: this.userId,
    computation: (userId, before) => (before?.value?.userId === userId ? before.value : undefined),
  });
  /**
   * Account whose data must be loaded. Undefined after the user has selected another account in
   * this component, because its data is already known.
   */
  private readonly personToLoad = computed(() =>
    this.domain() && this.userId() && !this.selectedPerson()
      ? { domain: this.domain(), userId: this.userId() }
      : undefined,
  );
  private readonly loadedPerson = pageResource({
    params: this.personToLoad,
    load: ({ domain, userId }) => this.lcm.getBasicUserData(domain, userId),
    hidesErrorDialog: true,
  });
  protected readonly displayedPerson = computed(() => {
    const found = this.loadedPerson.value();
    return this.selectedPerson() ?? (found?.userId ? found : undefined);
  });

  protected pick(user: UserRow | undefined) {
    if (!user) return;
    this.selectedPerson.set(user);
    this.picked.emit(user);
  }
}
