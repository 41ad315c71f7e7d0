/*
 * Prepares people for lifecycle samples by changing their stored units and former accounts.
 */
import { formerAccountsOf, iconPathOf } from '../data/accounts.ts';
import { knownPerson } from '../data/people.ts';
import { placeOf, unitAt } from '../data/units.ts';

export default function enter() {
  placeOf(knownPerson('tina.vale')).current = unitAt('Sales');
  // Changes the object from `placeOf` in place. The explicit undefined matters, since
  // `Object.assign` copies it and thereby clears the default unit.
  Object.assign(placeOf(knownPerson('ursula.west')), {
    current: unitAt('Leavers'),
    prior: unitAt('R&D'),
    default: undefined,
  });
  formerAccountsOf(knownPerson('victor.young')).push({
    connectorId: 0,
    connectorName: 'Old Mainframe',
    iconImagePath: iconPathOf(1),
    systemUserAccountDisabled: null,
    systemUserAccountLocked: null,
  });
}
