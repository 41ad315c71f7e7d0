import {
  booleanAttribute,
  Component,
  computed,
  effect,
  inject,
  input,
  model,
  output,
  signal,
  viewChild,
} from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonRefresher } from '@ionic/angular/ion-refresher';
import { IonRefresherContent } from '@ionic/angular/ion-refresher-content';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import type { UserRow } from '../../core/api/users/user-record';
import { PhoneShell } from '../../core/device/phone-shell';
import { onScreenChange } from '../../core/events/on-screen';
import { OwnerSortOptions } from '../../core/people/group-owner';
import { ScrollToHideDirective } from '../../shared/list/scroll-to-hide.directive';
import { SearchFieldComponent } from '../../shared/list/search-field.component';
import { SortButtonComponent } from '../../shared/list/sort-button.component';
import { HorizontalSelectedUserListComponent } from '../../shared/people/choose/horizontal-selected-user-list.component';
import { UserRowsComponent, withoutUser } from '../../shared/people/choose/user-rows.component';
import type { PeopleList } from './people-list';

/**
 * A whole page around a `peopleList`. It takes a `titleBar`, `steps`, which fold away on the way down, and
 * `bottomTabs`.
 */
@Component({
  selector: 'app-people-screen',
  imports: [
    HorizontalSelectedUserListComponent,
    IonContent,
    IonFooter,
    IonHeader,
    IonRefresher,
    IonRefresherContent,
    IonToolbar,
    ScrollToHideDirective,
    SearchFieldComponent,
    SortButtonComponent,
    UserRowsComponent,
  ],
  templateUrl: './people-screen.component.html',
  styles: `
    :host {
      display: contents;
    }
    ion-footer:has(.tabs:empty) {
      display: none;
    }
  `,
})
export class PeopleScreenComponent {
  protected readonly isPhone = inject(PhoneShell).isPhone;

  readonly people = input.required<PeopleList>();
  readonly placeholder = input.required<string>();
  readonly canChoose = input(false, { transform: booleanAttribute });
  readonly chosen = model<UserRow[]>([]);
  readonly isOwner = input(false, { transform: booleanAttribute });
  readonly canSetPrimary = input(false, { transform: booleanAttribute });
  readonly canRefresh = input(false, { transform: booleanAttribute });
  readonly setAsPrimary = output<UserRow>();

  private readonly content = viewChild.required(IonContent);
  private readonly field = viewChild(SearchFieldComponent);
  private readonly refresher = signal<HTMLIonRefresherElement | undefined>(undefined);
  private readonly edition = computed(() => this.people().edition());
  protected readonly sortList = OwnerSortOptions.sortList;
  protected readonly isSearchFocused = signal(false);

  constructor() {
    onScreenChange(() => this.field()?.reset());
    effect(() => {
      if (this.people().state() === 'loading') return;
      void this.refresher()?.complete();
      this.refresher.set(undefined);
    });
    effect(() => {
      if (this.edition() > 1) void this.content().scrollToTop();
    });
  }

  clearSearch() {
    if (!this.field()?.text()) return;
    this.field()?.reset();
    this.people().search('');
  }

  protected unselectUser(user: UserRow) {
    this.chosen.update((chosen) => withoutUser(chosen, user));
  }

  protected doRefresh(refresher: HTMLIonRefresherElement) {
    this.people().restart();
    this.refresher.set(refresher);
  }
}
