import type { GroupRecord } from '../../core/api/groups/group-record';
import { headerPictures } from '../../core/export/pdf-table';
import { pagePictures } from '../../core/export/pictures';

/**
 * Returns the images of a PDF about groups: those of the page header, and the icons of the group
 * types by their paths.
 */
export function groupPictures(groups: readonly GroupRecord[], more: Record<string, string> = {}) {
  const paths = groups.flatMap(({ image }) => (image ? [[image, image] as const] : []));
  return pagePictures({
    ...headerPictures('gss-header.png'),
    ...Object.fromEntries(paths),
    ...more,
  });
}
