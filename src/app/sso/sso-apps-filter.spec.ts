/*
 * Checks which applications a search finds and in what order.
 */
import { expect, it } from 'vitest';
import { appOf, joinedAppNames } from './apps.fixture';
import { ssoAppsFilter } from './sso-apps-filter';

/**
 * The order is the reverse of the expected ranking, so a result in input order would fail. Payroll
 * matches by name and tag but must appear once. Paybook is hidden, yet listed among the opened
 * applications.
 */
const apps = [
  appOf('Company', { EnterpriseTags: 'pay' }),
  appOf('Tagged', { Tags: 'c++,pay' }),
  appOf('Described', { Description: 'To pay' }),
  appOf('Payroll', { Tags: 'pay', visited: true }),
  appOf('Paybook', { Hidden: true, visited: true, Description: null }),
];

it.each([
  ['PAY', false, true, 'Payroll Described Tagged Company'],
  ['pay', false, false, 'Payroll Paybook Described Tagged Company'],
  [' pay', false, true, 'Described'],
  ['c++', false, true, 'Tagged'],
  ['(', false, true, ''],
  ['', true, true, 'Payroll Paybook'],
])(
  'searches for "%s" (only opened: %s, without hidden: %s)',
  (search, onlyOpened, applyHidden, names) => {
    expect(joinedAppNames(ssoAppsFilter(apps, search, onlyOpened, applyHidden))).toBe(names);
  },
);
