import { expect, it } from 'vitest';
import { readRows } from './read-file';

it('gives the numbers of the lines that it did not take', async () => {
  const lines = [
    'a,b,c',
    'HARBOR; zoë ;x',
    '',
    'HARBOR,ben,with,comma',
    ' ',
    'HARBOR,cora,with;semicolon',
    'a;b,c',
    '',
  ];
  expect(await readRows(new Blob([lines.join('\r\n')]))).toEqual({
    rows: [
      ['HARBOR', 'zoë', 'x'],
      ['HARBOR', 'cora', 'with;semicolon'],
    ],
    unread: [4, 5, 7],
  });
});

it('knows UTF-16 by its mark', async () => {
  const units = Uint16Array.from('\ufeffhead\nHARBOR,zoë,€', (letter) => letter.charCodeAt(0));
  expect((await readRows(new Blob([units]))).rows).toEqual([['HARBOR', 'zoë', '€']]);
});
