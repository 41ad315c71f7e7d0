import { Component, effect, inject, input, output } from '@angular/core';
import { map } from 'rxjs';
import { ApproverService } from '../../../core/api/approver/approver.service';
import type { RequestForm } from '../../../core/api/approver/request-details';
import { pageResource } from '../../../core/http/page-resource';
import { FailedSectionComponent } from './failed-section.component';
import { readableForm } from './readable-form';

/** Section with the form that the requester filled in, if the request has one. */
@Component({
  selector: 'app-request-form-data',
  imports: [FailedSectionComponent],
  template: `
    <app-failed-section heading="Form Data:" [failure]="formData.failure()" />
    @if (formData.value()?.Form; as form) {
      <section class="block">
        <h2>Form Data:</h2>
        <div>
          @if (form.FormName) {
            <h3 class="caption">{{ form.FormName }}</h3>
          }
          <dl class="facts">
            @for (answer of form.Answers; track $index) {
              <dt>{{ answer.Name }}</dt>
              <dd class="as-typed">{{ answer.Answer }}</dd>
            }
          </dl>
        </div>
      </section>
    }
  `,
})
export class RequestFormDataComponent {
  private readonly approverService = inject(ApproverService);

  readonly request = input.required<{ id: number }>();
  /**
   * Emits the form, so that the page can include it in an export. Undefined until the form has
   * loaded.
   */
  readonly formDataChange = output<RequestForm | undefined>();

  protected readonly formData = pageResource({
    params: () => this.request().id,
    load: (id) => this.approverService.getRequestFormData(id).pipe(map(readableForm)),
    hidesErrorDialog: true,
  });

  constructor() {
    effect(() => this.formDataChange.emit(this.formData.value()));
  }
}
