/*
 * Checks the functions that map the columns of an import file to properties. A mapping combines a
 * definition such as "{User}@{City}" with a list of column slots and the columns still available,
 * and most tests verify that these three stay consistent. The functions return new mappings, so
 * the tests chain them like the steps of a user. The last group covers carrying a mapping over to
 * a replaced file.
 */
import { describe, expect, it } from 'vitest';
import type { AGProperty } from '../assignment-import';
import {
  automaticMapping,
  transferProperty,
  columnsInOrder,
  missingColumnError,
  requiredFirst,
  toMappingRequest,
  toggledProperty,
  withColumn,
  withEmptySlot,
  withoutColumns,
  withoutSlot,
  type PropertyMapping,
} from './column-mapping';

/**
 * "Role" and "role" differ only in case, which makes the lookup by name ambiguous on purpose. IDs
 * and column numbers both start at 1.
 */
const columns = ['User', 'Role', 'email', 'role', 'City'].map((columnName, index) => ({
  id: index + 1,
  columnName,
  columnNumber: index + 1,
}));
/**
 * The gap skips the second "role", which a later test accesses by its index.
 */
const [user, role, email, , city] = columns;

/**
 * An optional property. Tests that need a required one or another ID override these fields.
 */
function property(...possibleDefinitions: string[]): AGProperty {
  return { id: 371, name: 'Any', required: false, possibleDefinitions };
}

/** Returns the definition, the selected columns and the available columns. */
function summaryOf({ definition, columns: used, availableColumns }: PropertyMapping) {
  // A dash represents a slot for which no column has been selected.
  const [names, free] = [used, availableColumns].map((some) =>
    some.map((column) => column?.columnName ?? '–').join(' '),
  );
  return [definition, names, free];
}

// Names are compared regardless of case, but the definition keeps its spelling: "{EMAIL}" finds
// the column "email". "{User}@{User}" fills two slots with the same column, which is then no
// longer available.
it.each([
  [
    'the first definition that matches, without changing it',
    ['{Login}', '{EMAIL}', '{User}'],
    '{EMAIL}',
    'email',
    'User Role role City',
  ],
  [
    'the first of several columns with the same name',
    ['{ROLE}'],
    '{ROLE}',
    'Role',
    'User email role City',
  ],
  [
    'several columns in the order of the definition',
    ['{City}, {User}'],
    '{City}, {User}',
    'City User',
    'Role email role',
  ],
  [
    'a column that a definition contains twice',
    ['{User}@{User}'],
    '{User}@{User}',
    'User User',
    'Role email role City',
  ],
  ['a column after two opening braces', ['{{User}'], '{{User}', 'User', 'Role email role City'],
  ['a definition without columns', ['none'], 'none', '', 'User Role email role City'],
])('maps %s', (_, definitions, ...expected) => {
  const entry = automaticMapping(property(...definitions), columns);
  expect([entry.selected, entry.show, ...summaryOf(entry)]).toEqual([true, true, ...expected]);
});

// Without a match, an optional property is left unselected, and its available columns are sorted
// by character code, so uppercase names come before "email". A required property is selected
// nonetheless, and toggling it returns the same object.
it.each([[[]], [['{Login}']]])('maps no columns if no definition matches: %j', (definitions) => {
  const optional = automaticMapping(property(...definitions), columns);
  expect([optional.selected, ...summaryOf(optional)]).toEqual([
    false,
    '',
    '',
    'City Role User email role',
  ]);
  const required = automaticMapping({ ...property(...definitions), required: true }, columns);
  expect([required.selected, required.show]).toEqual([true, true]);
  expect(toggledProperty(required, columns)).toBe(required);
});

it('updates the definition when columns are selected, changed and removed', () => {
  // No definition matches, so the property starts unselected, and toggling selects it.
  let entry = toggledProperty(automaticMapping(property(), columns), columns);
  expect(summaryOf(entry)).toEqual(['', '', 'User Role email role City']);
  entry = withColumn(withEmptySlot(entry), 0, email, columns);
  // Simulates text that the user types after the column. The next column is appended behind it,
  // which results in "{email} or {City}".
  entry = { ...entry, definition: `${entry.definition} or ` };
  entry = withColumn(withEmptySlot(entry), 1, city, columns);
  expect(summaryOf(entry)).toEqual(['{email} or {City}', 'email City', 'User Role role']);

  // Removing a slot deletes only its placeholder and keeps the typed text. "email" becomes
  // available again.
  expect(summaryOf(withoutSlot(entry, 0))).toEqual([' or {City}', 'City', 'Role User email role']);
  expect(summaryOf(withoutColumns(entry))).toEqual(['', '', 'City Role User email role']);
  // Replacing a column in a filled slot rebuilds the definition from the slots, so the typed " or
  // " is lost.
  expect(summaryOf(withColumn(entry, 0, user, columns))).toEqual([
    '{User}{City}',
    'User City',
    'Role email role',
  ]);
  // Deselecting the property also clears its available columns.
  expect(summaryOf(toggledProperty(entry, columns))).toEqual(['', '', '']);
});

it("removes a column's name in any case, and offers only columns that aren't in use", () => {
  const mail = automaticMapping(property('x{EMAIL}'), columns);
  expect(summaryOf(withoutSlot(mail, 0))).toEqual(['x', '', 'City Role User email role']);
  const twice = automaticMapping(property('{User}@{User}'), columns);
  // The slot with index 1 is removed, but the first placeholder disappears from the definition.
  // "User" isn't offered again, because the other slot still uses it.
  expect(summaryOf(withoutSlot(twice, 1))).toEqual(['@{User}', 'User', 'City Role email role']);
  // In lowercase, the first of these names is longer.
  const turkish = ['İsim', 'Soyad'].map((columnName, id) => ({ id, columnName, columnNumber: id }));
  // "İ" becomes two characters in lowercase. A position determined in the lowercase text would be
  // off by one in the original and would cut the wrong part out of the definition.
  const full = automaticMapping(property('{İsim} {SOYAD}'), turkish);
  expect(summaryOf(withoutSlot(full, 1))).toEqual(['{İsim} ', 'İsim', 'Soyad']);
});

// "User" fills two slots, but its ID is sent once. The unselected property is omitted, whereas the
// required one is sent even though it has no columns.
it('sends each column of a selected property once', () => {
  const twice = automaticMapping(property('{User}@{User}{Role}'), columns);
  const left = automaticMapping(property(), columns);
  const bare = automaticMapping({ ...property(), id: 372, required: true }, columns);
  const mapping = { assignmentImportId: 351, mappedProperties: [twice, left, bare] };
  expect(toMappingRequest(mapping)).toEqual({
    assignmentImportId: 351,
    mappedProperties: [
      {
        agPropertyId: 371,
        definition: '{User}@{User}{Role}',
        assignmentImportColumnsId: [user.id, role.id],
      },
      { agPropertyId: 372, definition: '', assignmentImportColumnsId: [] },
    ],
  });
});

it('asks for a column if a field is empty, or if no column is mapped at all', () => {
  const mapped = automaticMapping(property('{User}'), columns);
  const bare = automaticMapping({ ...property(), required: true }, columns);
  // The definition is typed by hand, without a slot. The placeholder alone is enough to count as a
  // mapped column.
  const typed = { ...bare, definition: '{City}' };
  const error = (...mappedProperties: PropertyMapping[]) =>
    missingColumnError({ assignmentImportId: 351, mappedProperties });
  // An empty slot is an error even if another property is mapped correctly.
  expect(error(mapped, withEmptySlot(bare))).toMatch('map all selected columns');
  expect(error({ ...bare, definition: 'none' })).toMatch('map at least one column');
  // A required property without a column is accepted as long as another property has one.
  expect([error(mapped, bare), error(typed)]).toEqual([undefined, undefined]);
});

it('sorts named columns by number, and puts required properties first', () => {
  // Its number would put it first, but a column without a name is dropped.
  const nameless = { id: 9, columnName: '', columnNumber: 0 };
  const shuffled = { id: 1, symbolicName: '', columns: [nameless, ...columns.toReversed()] };
  expect(columnsInOrder(shuffled)).toEqual(columns);
  const properties = [1, 2, 3, 4].map((id) => ({ ...property(), id, required: id % 2 === 0 }));
  // Within the required and the optional properties, the original order is kept.
  expect(requiredFirst(properties).map(({ id }) => id)).toEqual([2, 4, 1, 3]);
});

describe('after replacing an import file', () => {
  // Represents what the automatic mapping suggested for the former file. Comparing a mapping with
  // it reveals whether the user has changed anything.
  const proposal = automaticMapping(property('{User}'), columns);
  const byHand = withColumn(proposal, 0, city, columns);
  // The IDs start at 71, so none of them matches a column of the former file. Columns can be
  // recognized only by name.
  const renewed = (...names: string[]) =>
    names.map((columnName, index) => ({ id: index + 71, columnName, columnNumber: index + 1 }));

  // Undefined means that there's nothing to carry over. In the last case, the user had selected
  // the second of two columns named "role", so the new mapping takes the column with the ID 73 and
  // not 71. The definition remains "{role}", because it can't tell the two apart.
  it.each([
    ['automatic mappings are determined again', proposal, renewed('User', 'City'), undefined],
    ["the user's columns are kept", byHand, renewed('City', 'User'), ['{City}', [71]]],
    ['a missing column must be selected again', byHand, renewed('User'), ['', [undefined]]],
    [
      'a typed definition starts empty if the file lacks one of its columns',
      { ...withColumn(withEmptySlot(proposal), 1, city, columns), definition: '{User}@x {City}' },
      renewed('City'),
      ['', [undefined]],
    ],
    [
      'the second column with a name is replaced by the second one',
      withColumn(proposal, 0, columns[3], columns),
      renewed('role', 'User', 'Role'),
      ['{role}', [73]],
    ],
  ])('%s', (_, former, present, expected) => {
    const carried = transferProperty(former, proposal, columns, present);
    expect(carried && [carried.definition, carried.columns.map((column) => column?.id)]).toEqual(
      expected,
    );
  });
});
