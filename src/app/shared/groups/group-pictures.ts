import type { GroupRecord } from '../../core/api/groups/group-record';
import { headerPictures } from '../../core/export/pdf-table';
import { pagePictures } from '../../core/export/pictures';

/**
 * Loads the images for a PDF about groups: the page header, the icons of the groups, and `more`. In
 * the PDF, each icon is identified by its path.
 */
export function groupPictures(groups: readonly GroupRecord[], more: Record<string, string> = {}) {
  const paths = groups.flatMap(({ image }) => (image ? [[image, image] as const] : []));
  return pagePictures({
    ...headerPictures('gss-header.png'),
    ...Object.fromEntries(paths),
    ...more,
  });
}
