import { Pipe, type PipeTransform } from '@angular/core';

const { compare } = new Intl.Collator('en', { sensitivity: 'base' });

/** Returns a copy of a list in alphabetical order. Ignores case, accents and surrounding spaces. */
@Pipe({ name: 'alphabeticSortList' })
export class AlphabeticSortListPipe implements PipeTransform {
  transform<Item>(list: readonly Item[], key?: (item: Item) => unknown) {
    return AlphabeticSortListPipe.transformation(list, key);
  }

  static transformation<Item>(
    list: readonly Item[],
    key: (item: Item) => unknown = (item) => item,
  ) {
    return list
      .map((item) => ({ item, text: String((key(item) as string | undefined) ?? '').trim() }))
      .sort((one, other) => compare(one.text, other.text))
      .map(({ item }) => item);
  }
}
