import { Component, computed, inject, input, linkedSignal, output } from '@angular/core';
import { LcmService } from '../../core/api/users/lcm.service';
import type { UserRow } from '../../core/api/users/user-record';
import { pageResource } from '../../core/http/page-resource';
import { PickListComponent } from '../../shared/forms/pick-list.component';
import type { Option } from '../../shared/forms/pick-list.modal';
import { UserFieldComponent } from '../../shared/people/choose/user-field.component';

/** The two fields of a profile that name a manager or an assistant: where to look, and who it is. */
@Component({
  selector: 'app-profile-person',
  imports: [PickListComponent, UserFieldComponent],
  template: `
    <app-pick-list
      placeholder="Select a domain"
      [label]="post() + ' Domain:'"
      [options]="connectors()"
      [(value)]="connectorId"
    />
    <fieldset>
      <legend>{{ post() }} User ID:</legend>
      <app-user-field
        [placeholder]="post() === 'Manager' ? 'Select a manager' : 'Select an assistant'"
        [connectorId]="connectorId() ?? 1"
        [user]="held()"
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

  readonly post = input.required<'Manager' | 'Assistant'>();
  /** Whom the profile names, which follows a choice made here. */
  readonly domain = input.required<string>();
  readonly userId = input.required<string>();
  readonly connectors = input.required<Option<number>[]>();
  readonly picked = output<UserRow>();

  protected readonly connectorId = linkedSignal(() => this.connectors().at(0)?.value);
  private readonly choice = linkedSignal<string, UserRow | undefined>({
    source: this.userId,
    computation: (userId, before) => (before?.value?.userId === userId ? before.value : undefined),
  });
  /** A choice ends the looking up, whose late answer would take its place. */
  private readonly named = computed(() =>
    this.domain() && this.userId() && !this.choice()
      ? { domain: this.domain(), userId: this.userId() }
      : undefined,
  );
  private readonly lookedUp = pageResource({
    params: this.named,
    load: ({ domain, userId }) => this.lcm.getBasicUserData(domain, userId),
    hidesErrorDialog: true,
  });
  protected readonly held = computed(() => {
    const found = this.lookedUp.value();
    return this.choice() ?? (found?.userId ? found : undefined);
  });

  protected pick(user: UserRow | undefined) {
    if (!user) return;
    this.choice.set(user);
    this.picked.emit(user);
  }
}
