import { readFile } from './read-file';

/** The content of a file as a data URL. Fails when it can't be read. */
export function getBase64(file: Blob) {
  return readFile(file, 'data URL');
}

/** The content of a file in Base64, without a prefix. Fails when it can't be read. */
export async function getBareBase64(file: Blob) {
  return (await getBase64(file)).split(',')[1] ?? '';
}

/**
 * Whether the browser can show this as a photo. A file's name and type say nothing of that: servers keep the bytes
 * alone, and a drawing (SVG) can't be shown without its type.
 */
export async function isPicture(url: string) {
  const picture = new Image();
  picture.src = url.replace(/^data:[^;,]*/, 'data:image/png');
  return picture.decode().then(
    () => true,
    () => false,
  );
}

/** The address of a picture that came with other data: plain Base64, or a data URL already. Never a remote one. */
export function pictureUrl(image: string | null | undefined, type = 'jpg') {
  if (!image) return undefined;
  return image.startsWith('data:image/') ? image : `data:image/${type};base64,${image}`;
}
