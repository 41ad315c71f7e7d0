import { Component, computed, effect, inject, input } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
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
import { tellFailure } from '../../../core/feedback/tell-failure';
import { UtilityService } from '../../../core/feedback/utility.service';
import { ModulesHeaderComponent } from '../../headers/modules-header.component';
import { LoadFailedComponent } from '../../list/load-failed.component';

const privilegeTypes = ['Normal', 'Virtual', 'Asset'];

/** What lifecycle management has given somebody. */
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
      @if (accesses.error()) {
        <app-load-failed (again)="accesses.reload()" />
      } @else if (accesses.hasValue()) {
        @for (section of sections(); track section.title) {
          <h2 class="section">{{ section.title }}</h2>
          @if (section.rows.length) {
            <ion-list>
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
    .none {
      padding: var(--space-4);
      text-align: center;
    }
  `,
})
export class UserAccessesModal {
  private readonly gss = inject(GssService);
  private readonly utility = inject(UtilityService);
  protected readonly dialog = inject(IonModalToken);

  readonly connectorId = input(1);
  readonly userId = input.required<string>();

  protected readonly accesses = rxResource({
    params: () => ({ connectorId: this.connectorId(), userId: this.userId() }),
    stream: ({ params }) => this.gss.getUserAccesses(params.connectorId, params.userId),
  });
  protected readonly sections = computed(() => {
    const { privilegeList, roleList } = this.accesses.hasValue() ? this.accesses.value() : {};
    return [
      {
        title: 'Privileges',
        icon: 'cog-outline',
        none: 'This user has no assigned privileges.',
        rows: (privilegeList ?? []).map(({ name, privilegeType, expirationDate }) => [
          `Name: ${name}`,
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

  constructor() {
    addIcons({ cogOutline, personOutline });
    effect(() => {
      const error = this.accesses.error();
      if (error) tellFailure(this.utility, error);
    });
  }
}
