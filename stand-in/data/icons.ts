import { readFile } from 'node:fs/promises';
import { join } from 'node:path';

const icons = join(import.meta.dirname, '../../node_modules/@mdi/svg/svg');

/** The source of an icon in one colour. Fails for a name that none has. */
export async function iconSvg(icon: string, color: string) {
  const image = await readFile(join(icons, `${icon}.svg`), 'utf8');
  return image.replace('<path', `<path fill="${color}"`);
}
