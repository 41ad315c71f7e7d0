/*
 * Builds the fixed list of directories once, when the module loads, and finds one by connector ID.
 * Each name comes from `systems`, so it's `undefined` if no system there has the same connector
 * ID.
 */
import { systems } from './accounts.ts';

function containersOf(root: string) {
  // Turns "harbor.test" into ",DC=harbor,DC=test". The leading comma separates it from the OU
  // part.
  const domain = root.replaceAll(/(\w+)\.?/g, ',DC=$1');
  return ['Builtin', 'builtin', 'Staff'].map((name) => ({
    distinguishedName: `OU=${name}${domain}`,
    canonicalName: `${root}/${name}`,
    isDefault: name === 'Staff',
  }));
}

/**
 * Systems that contain groups, and their rules for new groups. All users are in the default
 * container.
 */
export const directories = [
  {
    connectorId: 4,
    types: [3, 4, 5],
    containers: containersOf('harbor.test'),
    maxDays: 365,
    mayNeverExpire: true,
  },
  {
    connectorId: 1,
    types: [3],
    containers: containersOf('oid.test'),
    maxDays: 30,
    mayNeverExpire: false,
  },
].map((directory) => ({
  ...directory,
  name: systems.find(({ connectorId }) => connectorId === directory.connectorId)?.connectorName,
}));

export type Directory = (typeof directories)[number];

/**
 * Converts the ID first, so "4" and 4 find the same directory. An unknown ID gives `undefined`.
 */
export function findDirectory(id: string | number) {
  return directories.find(({ connectorId }) => connectorId === Number(id));
}
