import { getBase64 } from '../formats/data-url';

/** Enough for a person's picture in print. */
const LONGEST_SIDE = 120;
/** In characters of Base64: about what a picture takes that is made here. */
const SMALL = 10_000;
/** How a JPEG begins in Base64. */
const JPEG = '/9j/';
const AT_ONCE = 8;

/** People's pictures as small JPEGs, for there may be thousands. One that can't be read becomes `neutral`. */
export async function toSmallJpegs(pictures: [person: string, url: string][], neutral: string) {
  const small: Record<string, string> = {};
  const rest = pictures.values();
  const shrinkRest = async () => {
    for (const [person, url] of rest) small[person] = await shrink(url).catch(() => neutral);
  };
  await Promise.all(Array.from({ length: AT_ONCE }, shrinkRest));
  return small;
}

async function shrink(url: string) {
  const content = url.slice(url.indexOf(',') + 1);
  const bytes = Uint8Array.from(atob(content), (letter) => letter.charCodeAt(0));
  const image = await createImageBitmap(new Blob([bytes]));
  // As most are that directories hold. To draw all anew would take a third of the whole export.
  if (content.length < SMALL && content.startsWith(JPEG)) {
    image.close();
    return url;
  }
  const scale = Math.min(1, LONGEST_SIDE / Math.max(image.width, image.height));
  const [width, height] = [image.width, image.height].map((side) =>
    Math.max(1, Math.round(side * scale)),
  );
  const canvas = new OffscreenCanvas(width, height);
  const context = canvas.getContext('2d')!;
  context.fillStyle = 'white';
  context.fillRect(0, 0, width, height);
  context.drawImage(image, 0, 0, width, height);
  image.close();
  return getBase64(await canvas.convertToBlob({ type: 'image/jpeg' }));
}
