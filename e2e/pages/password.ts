/*
 * Lists the pages for changing, resetting and enrolling a password, all for one user, with the
 * stored data that differs by page.
 */
import { MenuId } from '../../src/app/core/constants/menu-ids.ts';
import type { PageToOpen } from '../fixture';

const khConnectors = [{ connectorId: 4, connectorName: 'HARBOR' }];
/**
 * Uses the same `connectorId` as `khConnectors`, because the result page gets both lists and 4
 * links their entries.
 */
const khConnectorResults = [{ connectorId: 4, resultCode: 0, resultMessage: 'Password Reset' }];

export default [
  { address: '/pm/change/connectors', userId: 'anna.reed' },
  { address: '/pm/change', userId: 'anna.reed', stored: { khConnectors } },
  {
    address: '/pm/forgot',
    userId: 'anna.reed',
    stored: {
      khConnectors,
      pmSessionId: 'proof',
      pmVerification: { user: 'harbor/anna.reed', entry: MenuId.RESET_PASSWORD_SELF },
    },
  },
  {
    address: '/pm/change/connectors-result',
    userId: 'anna.reed',
    stored: { khConnectors, khConnectorResults },
  },
  { address: '/pm/enrollment', userId: 'anna.reed' },
] satisfies PageToOpen[];
