import { breather } from './breathe';

/** Stands for people without a picture, and for pictures that can't be read. */
export const NEUTRAL_PICTURE = 'assets/images/not-selected.png';

/** Enough for a person's picture in print. */
const LONGEST_SIDE = 120;

/** The picture as a data URL of a kind that documents can hold, whatever kind it is. Fails when it can't be read. */
export async function getBase64ImageFromURL(url: string, type = 'image/png', longest = Infinity) {
  const image = new Image();
  image.crossOrigin = 'anonymous';
  image.src = url;
  await image.decode();
  const { naturalWidth: width, naturalHeight: height } = image;
  const scale = Math.min(1, longest / Math.max(width, height));
  const canvas = document.createElement('canvas');
  canvas.width = Math.round(width * scale);
  canvas.height = Math.round(height * scale);
  const context = canvas.getContext('2d')!;
  if (type === 'image/jpeg') {
    context.fillStyle = 'white';
    context.fillRect(0, 0, canvas.width, canvas.height);
  }
  context.drawImage(image, 0, 0, canvas.width, canvas.height);
  return canvas.toDataURL(type);
}

/** Pictures of the application for a document, by the names that the document gives them. */
export async function pagePictures(urls: Record<string, string>) {
  return Object.fromEntries(
    await Promise.all(
      Object.entries(urls).map(async ([name, url]) => [
        name,
        await getBase64ImageFromURL(url).catch(() => getBase64ImageFromURL(NEUTRAL_PICTURE)),
      ]),
    ),
  ) as Record<string, string>;
}

/** People's pictures for a document, small: there may be thousands. */
export async function peoplePictures(pictures: Readonly<Record<string, string>>) {
  const breathe = breather();
  const printable: Record<string, string> = {};
  for (const [person, url] of Object.entries(pictures)) {
    printable[person] = await getBase64ImageFromURL(url, 'image/jpeg', LONGEST_SIDE).catch(() =>
      getBase64ImageFromURL(NEUTRAL_PICTURE, 'image/jpeg'),
    );
    await breathe();
  }
  return printable;
}
