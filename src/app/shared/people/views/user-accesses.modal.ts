/*
 * Fetches the privileges and roles of one user with a single call and reshapes both lists into the
 * same section structure, so that the template can draw them with one loop. The inputs supply the
 * request's parameters, the loaded value feeds `sections`, and the template looks at `failure()`
 * before `value()`, so a failed load shows the retry element in place of the sections. The dialog
 * is read-only and hands nothing back when it is dismissed.
 */
import { Component, computed, inject, input } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonItem } from '@ionic/angular/ion-item';
import { IonLabel } from '@ionic/angular/ion-label';
import { IonList } from '@ionic/angular/ion-list';
import { IonModalToken } from '@ionic/angular/ion-modal-token';
import { addIcons } from 'ionicons';
import { cogOutline, personOutline } from 'ionicons/icons';
import { GssService } from '../../../core/api/groups/gss.service';
import { toDateString } from '../../../core/formats/dates';
import { pageResource } from '../../../core/http/page-resource';
import { ModulesHeaderComponent } from '../../headers/modules-header.component';
import { LoadFailedComponent } from '../../list/load-failed.component';

/**
 * Indexed by the numeric `privilegeType` of a privilege: 0 gives "Normal" and 2 gives "Asset". The
 * order is therefore part of the meaning, and a number outside 0 to 2 leaves the text after
 * "Type:" empty.
 */
const privilegeTypes = ['Normal', 'Virtual', 'Asset'];

/** Shows the privileges and roles that a user has received through lifecycle management. */
@Component({
  selector: 'app-user-accesses',
  imports: [
    IonContent,
    IonIcon,
    IonItem,
    IonLabel,
    IonList,
    LoadFailedComponent,
    ModulesHeaderComponent,
  ],
  template: `
    <app-modules-header headerImg="general" [isModal]="true" (backEvent)="dialog.dismiss()" />
    <ion-content>
      <div class="page-head">
        <hgroup>
          <h1>Access</h1>
          <p class="muted">{{ name() }}</p>
        </hgroup>
      </div>
      @if (accesses.failure()) {
        <app-load-failed [text]="accesses.failure()" (retry)="accesses.reload()" />
      } @else if (accesses.value()) {
        @for (section of sections(); track section.title) {
          <h2 class="section">{{ section.title }}</h2>
          @if (section.rows.length) {
            <!-- Focusable, so that the user can scroll it with the keyboard. -->
            <ion-list tabindex="0" [attr.aria-label]="section.title">
              @for (row of section.rows; track $index) {
                <ion-item>
                  <ion-icon slot="start" [name]="section.icon" aria-hidden="true" />
                  <ion-label class="ion-text-wrap">
                    <h3>{{ row[0] }}</h3>
                    <p>{{ row[1] }}</p>
                    <p>{{ row[2] }}</p>
                  </ion-label>
                </ion-item>
              }
            </ion-list>
          } @else {
            <p class="none">{{ section.none }}</p>
          }
        }
      }
    </ion-content>
  `,
  styles: `
    ion-label.ios p {
      color: var(--ink);
    }
    .none {
      padding: var(--space-4);
      text-align: center;
    }
  `,
})
export class UserAccessesModal {
  private readonly gss = inject(GssService);
  protected readonly dialog = inject(IonModalToken);

  readonly connectorId = input(1);
  readonly userId = input.required<string>();
  /** Name and account of the user. */
  readonly name = input('');

  /**
   * The inputs are read inside the function, not while this field is initialized, because Angular
   * throws when a required input such as `userId` is read before it has been set.
   */
  protected readonly accesses = pageResource({
    params: () => ({ connectorId: this.connectorId(), userId: this.userId() }),
    load: (params) => this.gss.getUserAccesses(params.connectorId, params.userId),
  });
  /**
   * Falls back to `{}` before anything has loaded, so that destructuring doesn't throw and both
   * lists count as empty. A row is an array of three texts that the template prints by position,
   * the first as the heading. A privilege without a name and with type 1 starts with "Name: " and
   * "Type: Virtual".
   */
  protected readonly sections = computed(() => {
    const { privilegeList, roleList } = this.accesses.value() ?? {};
    // The order here is the order on screen. The template tracks sections by `title`, so titles
    // must stay unique.
    return [
      {
        title: 'Privileges',
        icon: 'cog-outline',
        none: 'This user has no assigned privileges.',
        rows: (privilegeList ?? []).map(({ name, privilegeType, expirationDate }) => [
          `Name: ${name ?? ''}`,
          `Type: ${privilegeTypes[privilegeType] ?? ''}`,
          `Expiration: ${toDateString(expirationDate)}`,
        ]),
      },
      {
        title: 'Roles',
        icon: 'person-outline',
        none: 'This user has no assigned roles.',
        rows: (roleList ?? []).map(({ name, description, expirationDate }) => [
          name,
          description,
          toDateString(expirationDate),
        ]),
      },
    ];
  });

  /**
   * Ionicons registers these under kebab-case names, so `cogOutline` becomes the `cog-outline`
   * that `sections` refers to. Without this, the rows would have no icons.
   */
  constructor() {
    addIcons({ cogOutline, personOutline });
  }
}
