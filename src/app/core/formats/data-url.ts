import { readFile } from './read-file';

/** The content of a file as a data URL. Fails when it can't be read. */
export function getBase64(file: Blob) {
  return readFile(file, 'data URL');
}

/** The address of a picture that came with other data: plain Base64 of a JPEG, or a data URL already. */
export function pictureUrl(image: string | null | undefined) {
  if (!image) return undefined;
  return image.includes('data:image/') ? image : `data:image/jpg;base64,${image}`;
}
