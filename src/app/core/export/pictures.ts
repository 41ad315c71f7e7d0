/** Stands for people without a picture, and for pictures that can't be read. */
export const NEUTRAL_PICTURE = 'assets/images/not-selected.png';

/** The picture as a data URL of a kind that documents can hold, whatever kind it is. Fails when it can't be read. */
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

/** Pictures of the application for a document, by the names that the document gives them, and a `neutral` one. */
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
