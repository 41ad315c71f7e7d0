/*
 * Lets the user collect groups in a draft and, after a confirmation, sends them as one membership
 * change of the group given as input. The `kind` input picks both the texts and the direction of
 * the change. Rows come from the `list` input, and search texts leave through `searched`, so the
 * parent does the loading. The draft field `groups` holds the selection, which `selectAll` extends
 * and `save` reads. A successful save announces the changed contents, clears the draft, shows the
 * outcome and then leaves the page.
 */
import { Component, computed, inject, input, output, viewChild } from '@angular/core';
import { ActivatedRoute, Router } from '@angular/router';
import { firstValueFrom } from 'rxjs';
import { groupReference, titleOf, type ManagedGroup } from '../../core/api/groups/group-record';
import { GssService } from '../../core/api/groups/gss.service';
import { onScreenChange } from '../../core/events/on-screen';
import { UtilityService } from '../../core/feedback/utility.service';
import { throwIfRefused } from '../../core/http/outcome';
import { pageAction } from '../../core/http/page-action';
import { savedDraft } from '../../core/storage/draft-store';
import { MessageConstants } from '../../core/constants/message-constants';
import { goToPreviousPage } from '../../shared/forms/previous-page';
import { GroupPickerComponent } from '../../shared/groups/group-picker.component';
import { GROUP_LIST } from '../../shared/groups/stored-group';
import { ListPageComponent } from '../../shared/list/list-page.component';
import { mergePage } from '../../shared/list/merge-page';
import type { PagedList } from '../../shared/list/paged-list';
import { SearchFieldComponent } from '../../shared/list/search-field.component';
import { GroupTitleBarComponent } from '../group-title-bar.component';
import { NO_NESTED_GROUPS } from './nested-groups';

/**
 * The keys are the allowed values of the `kind` input. `save` replaces `{{length}}` in `many` with
 * the number of chosen groups.
 */
const texts = {
  add: {
    empty: 'There is no more groups to add.',
    one: MessageConstants.ADD_MEMBERSHIP,
    many: MessageConstants.ADD_MEMBERSHIPS,
    done: 'Group membership(s) successfully added.',
  },
  remove: {
    empty: NO_NESTED_GROUPS,
    one: MessageConstants.REMOVE_MEMBERSHIP,
    many: MessageConstants.REMOVE_MEMBERSHIPS,
    done: MessageConstants.SUCCESS,
  },
};

/**
 * Page for selecting groups to add to a group or remove from it. Content inside this element is
 * displayed next to the search field.
 */
@Component({
  selector: 'app-nested-choice',
  imports: [GroupPickerComponent, GroupTitleBarComponent, ListPageComponent, SearchFieldComponent],
  templateUrl: './nested-choice.component.html',
  styles: `
    :host {
      display: contents;
    }
  `,
})
export class NestedChoiceComponent {
  private readonly gss = inject(GssService);
  private readonly router = inject(Router);
  private readonly utility = inject(UtilityService);
  private readonly saving = pageAction(() => titleOf(this.group()));

  readonly kind = input.required<keyof typeof texts>();
  readonly group = input.required<ManagedGroup>();
  readonly list = input.required<PagedList<ManagedGroup>>();
  readonly searched = output<string>();
  readonly searchField = viewChild.required(SearchFieldComponent);

  protected readonly texts = computed(() => texts[this.kind()]);
  protected readonly titleOf = titleOf;
  protected readonly title = inject(ActivatedRoute).snapshot.title;
  private readonly draft = savedDraft();
  protected readonly chosen = this.draft.field('groups', (): ManagedGroup[] => []);

  constructor() {
    // The search field is a required view child, which Angular can't deliver while the constructor
    // runs. It is therefore read only inside the callback, when the page goes off screen.
    onScreenChange((isOnScreen) => isOnScreen || this.searchField().reset());
  }

  protected selectAll() {
    // While the user is typing a search text, don't select the displayed rows, because they are
    // about to be replaced.
    if (this.searchField().isTyping()) return;
    const { rows, id } = this.list();
    // `rows` is read inside the update, so the rows merged are those loaded at this moment. Pages
    // that load later aren't selected automatically.
    this.chosen.update((chosen) => mergePage(chosen, rows(), id));
  }

  protected save() {
    return this.saving.run(async () => {
      // The references are taken before the question opens, so the number in the message matches
      // the groups that are sent, even if the selection changes in between.
      const [groups, { one, many, done }] = [this.chosen().map(groupReference), this.texts()];
      const { id } = this.group();
      const pressed = await this.utility.ask({
        type: 'warning',
        header: titleOf(this.group()),
        message: (groups.length === 1 ? one : many).replace('{{length}}', String(groups.length)),
        buttons: [{ text: 'Cancel', role: 'cancel' }, { text: 'OK' }],
      });
      // Every answer other than OK ends the save here and keeps the draft, so the selection
      // survives a cancelled question.
      if (pressed !== 'OK') return;

      // One of the two lists is always empty. With three chosen groups, `add` sends three and
      // zero, and `remove` sends zero and three.
      const [toAdd, toRemove] = this.kind() === 'add' ? [groups, []] : [[], groups];
      const request = this.gss.saveManagedGroupMemberships(id, toAdd, toRemove);
      // An error from the request or from this check skips everything below, so the draft stays
      // available for another attempt.
      throwIfRefused(await firstValueFrom(request));
      this.gss.contentsChanged.next(id);
      this.draft.clear();
      await this.saving.showOutcome(done);
      // The user may have left while the outcome was displayed. Navigating then would move them
      // away from a different page.
      if (this.saving.isStillOnPage()) goToPreviousPage(this.router, GROUP_LIST);
    });
  }
}
