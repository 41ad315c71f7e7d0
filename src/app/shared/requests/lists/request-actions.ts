import { addIcons } from 'ionicons';
import {
  checkmarkOutline,
  closeOutline,
  ellipsisHorizontal,
  flagSharp,
  mail,
  mailOpen,
} from 'ionicons/icons';
import type { RowAction } from '../../list/row-actions.component';
import { markText, type Mark, type Marks } from './marks';

addIcons({ checkmarkOutline, closeOutline, ellipsisHorizontal, flagSharp, mail, mailOpen });

type Look = Pick<RowAction, 'icon' | 'color' | 'side'>;

const looks = {
  for: { icon: 'checkmark-outline', color: 'success', side: 'start' },
  against: { icon: 'close-outline', color: 'danger', side: 'end' },
  more: { icon: 'ellipsis-horizontal', color: 'medium', side: 'end' },
} satisfies Record<string, Look>;

/** Creates an action for the row of a request, with the same appearance in all lists. */
export function requestAction(
  kind: keyof typeof looks,
  text: string,
  run: () => unknown,
  isFullSwipe = false,
): RowAction {
  return { ...looks[kind], text, run, isFullSwipe };
}

/** Returns the two actions that mark a request as read or flagged, or remove these marks. */
export function markActions(marks: Marks, turn: (mark: Mark) => unknown): RowAction[] {
  return [
    {
      text: markText(marks, 'read'),
      icon: marks.read ? 'mail-open' : 'mail',
      color: 'medium',
      side: 'start',
      run: () => turn('read'),
    },
    {
      text: markText(marks, 'flagged'),
      icon: 'flag-sharp',
      color: marks.flagged ? 'medium' : 'warning',
      side: 'end',
      run: () => turn('flagged'),
    },
  ];
}
