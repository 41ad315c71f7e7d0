import { readFile } from './read-file';

/** Returns the content of a file as a data URL. Fails if the file can't be read. */
export function getBase64(file: Blob) {
  return readFile(file, 'data URL');
}

/**
 * Returns the content of a file in Base64, without the `data:` prefix. Fails if the file can't be
 * read.
 */
export async function getBareBase64(file: Blob) {
  return (await getBase64(file)).split(',')[1] ?? '';
}

/**
 * Returns whether the browser can display the data as a photo. Ignores the type in the URL, because
 * servers store only the bytes of a picture. Drawings (SVG) are rejected, because browsers can't
 * display them without their type.
 */
export async function isPicture(url: string) {
  const picture = new Image();
  picture.src = url.replace(/^data:[^;,]*/, 'data:image/png');
  return picture.decode().then(
    () => true,
    () => false,
  );
}

/**
 * Returns the URL of a picture from a server response, which contains either plain Base64 or a data
 * URL. Never returns the URL of a remote picture.
 */
export function pictureUrl(image: string | null | undefined, type = 'jpg') {
  if (!image) return undefined;
  return image.startsWith('data:image/') ? image : `data:image/${type};base64,${image}`;
}
