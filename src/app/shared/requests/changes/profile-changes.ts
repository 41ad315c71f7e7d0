import { pictureUrl } from '../../../core/formats/data-url';
import { profileFields, type ProfileData } from '../../people/profile-fields';

/**
 * Converts an attribute to a list of texts. Omits missing, null and empty values, so that a change
 * from null to an empty text isn't displayed.
 */
function entriesOf(value: unknown) {
  return [value].flat().flatMap((entry) => `${(entry ?? '') as string}` || []);
}

/**
 * Returns the changes from the current to the requested profile, in the same groups as in the
 * profile editor. Hidden attributes are omitted.
 */
export function profileChanges(present: ProfileData, wanted: Record<string, unknown>) {
  const picture = pictureUrl(entriesOf(wanted['picture'])[0], 'png');
  return Object.entries(profileFields)
    .map(([title, fields], at) => ({
      title,
      picture: at === 0 ? picture : undefined,
      rows: fields.flatMap(([label, key]) => {
        const [before, after] = [entriesOf(present[key]?.value), entriesOf(wanted[key])];
        if (!present[key]?.toDisplay || JSON.stringify(before) === JSON.stringify(after)) return [];
        const attribute = { ...present[key], editable: false };
        return {
          label,
          before: { ...attribute, value: before.join(', ') },
          after: { ...attribute, value: after.join(', '), modified: true },
        };
      }),
    }))
    .filter(({ picture, rows }) => picture || rows.length);
}
