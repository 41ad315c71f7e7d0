import { readFile } from 'node:fs/promises';
import { join } from 'node:path';

const icons = join(import.meta.dirname, '../../node_modules/@mdi/svg/svg');

/** Returns an icon of `@mdi/svg` in one color, as SVG. Fails if no icon has this name. */
export async function iconSvg(icon: string, color: string) {
  const image = await readFile(join(icons, `${icon}.svg`), 'utf8');
  return image.replace('<path', `<path fill="${color}"`);
}
