/** Replaces missing and unreadable pictures of users. */
export const NEUTRAL_PICTURE = 'assets/images/not-selected.png';

/**
 * Loads a picture of any format, and converts it to a format that documents support. Returns a data
 * URL. Fails if the picture can't be read.
 */
export async function getBase64ImageFromURL(url: string, type = 'image/png') {
  const image = new Image();
  image.crossOrigin = 'anonymous';
  image.src = url;
  await image.decode();
  const canvas = document.createElement('canvas');
  canvas.width = image.naturalWidth;
  canvas.height = image.naturalHeight;
  canvas.getContext('2d')!.drawImage(image, 0, 0);
  return canvas.toDataURL(type);
}

/**
 * Loads the application's pictures for a document. The keys of `urls` are the names that the
 * document uses. The result also contains a `neutral` picture, which replaces pictures that can't
 * be loaded.
 */
export async function pagePictures(urls: Record<string, string>) {
  const neutral = await getBase64ImageFromURL(NEUTRAL_PICTURE);
  const pictures = Object.entries(urls).map(async ([name, url]) => [
    name,
    await getBase64ImageFromURL(url).catch(() => neutral),
  ]);
  return {
    ...(Object.fromEntries(await Promise.all(pictures)) as Record<string, string>),
    neutral,
  };
}
