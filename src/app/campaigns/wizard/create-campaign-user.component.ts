import { Component, computed, inject, model } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { map } from 'rxjs';
import { UtilityService } from '../../core/feedback/utility.service';
import { showError } from '../../core/feedback/show-error';
import { pageAction } from '../../core/http/page-action';
import { PickListComponent } from '../../shared/forms/pick-list.component';
import type { AuditItemFilterType } from '../campaign';
import { CampaignService } from '../campaign.service';
import type { CampaignDraft } from './campaign-draft';
import { changeTemplate } from './draft-changes';
import {
  buildFilterDtoData,
  campaignUserFilters,
  MISSING_VALUE,
  type UserFilterRow,
} from './user-filters';

/** Wizard step for limiting the campaign to certain users, such as those of a department. */
@Component({
  selector: 'app-create-campaign-user',
  imports: [IonButton, PickListComponent],
  template: `
    <div class="card form">
      <ion-button fill="clear" color="primary" (click)="clearUserFilters()"
        >Clear Filters</ion-button
      >
      <div class="pair">
        @for (row of rows(); track row.id) {
          <app-pick-list
            multiple
            placeholder="Select One"
            [label]="row.label + ': '"
            [options]="row.options"
            [load]="row.load"
            [values]="row.selected"
            (valuesChange)="choose(row, $event)"
          />
        }
      </div>
    </div>
  `,
  styles: `
    ion-button {
      justify-self: start;
      margin: calc(-1 * var(--space-3)) calc(-1 * var(--space-2));
    }
  `,
})
export class CreateCampaignUserComponent {
  private readonly campaignService = inject(CampaignService);
  private readonly utility = inject(UtilityService);
  private readonly loadingValues = pageAction();

  readonly draft = model.required<CampaignDraft>();

  private readonly filters = computed(() => this.draft().campaignTemplate.auditItemFilters ?? []);
  protected readonly rows = computed(() =>
    campaignUserFilters(this.filters()).map((row) => ({
      ...row,
      options: row.selected.map(optionOf),
      load: () => this.getUserFilter(row),
    })),
  );
  private readonly loadedValues = new Map<AuditItemFilterType, readonly string[]>();

  /**
   * Returns the options of a filter. A selected value is included even if no user has it anymore,
   * so that it can be deselected.
   */
  private async getUserFilter({ id, selected }: UserFilterRow) {
    const values = this.loadedValues.get(id) ?? (await this.loadValues(id));
    if (!values) return undefined;
    if (values.length) this.loadedValues.set(id, values);
    const all = new Set([...values, ...selected]);
    return (all.size ? [...all] : [MISSING_VALUE]).map(optionOf);
  }

  private async loadValues(id: AuditItemFilterType) {
    const failure = 'An error occurred trying to get the user filter options.';
    const values = await this.loadingValues.run(
      () => this.campaignService.getCampaignUserFilter(id).pipe(map(withoutEmptyValues)),
      (error) => showError(this.utility, error, failure),
    );
    // If the user has left the page, return nothing. The list of values would otherwise open on the
    // new page.
    return this.loadingValues.isStillOnPage() ? values : undefined;
  }

  protected choose(changed: UserFilterRow, selected: readonly string[]) {
    const rows = this.rows().map((row) => (row.id === changed.id ? { ...row, selected } : row));
    const auditItemFilters = buildFilterDtoData(rows, this.filters());
    this.draft.update(changeTemplate({ auditItemFilters }));
  }

  protected clearUserFilters() {
    this.draft.update(changeTemplate({ auditItemFilters: [] }));
  }
}

/** Removes empty values. The server returns them for users who have no city, for example. */
function withoutEmptyValues(values: readonly string[]) {
  return values.filter((value) => !!value).map(String);
}

const optionOf = (value: string) => ({ value, text: value });
