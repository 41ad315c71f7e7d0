import { getBase64 } from '../formats/data-url';

/** Size in pixels that is sufficient for a printed picture of a user. */
const LONGEST_SIDE = 120;
/** Number of Base64 characters. A JPEG with fewer characters is small enough, and isn't resized. */
const SMALL_JPEG_LENGTH = 10_000;
/** Start of every JPEG image in Base64. */
const JPEG = '/9j/';
const PARALLEL_CONVERSIONS = 8;

/**
 * Converts users' pictures to small JPEGs, because a document may contain thousands of them.
 * Unreadable pictures are replaced with `neutral`.
 */
export async function toSmallJpegs(pictures: [person: string, url: string][], neutral: string) {
  const small: Record<string, string> = {};
  const rest = pictures.values();
  const shrinkRest = async () => {
    for (const [person, url] of rest) small[person] = await shrink(url).catch(() => neutral);
  };
  await Promise.all(Array.from({ length: PARALLEL_CONVERSIONS }, shrinkRest));
  return small;
}

async function shrink(url: string) {
  const content = url.slice(url.indexOf(',') + 1);
  const bytes = Uint8Array.from(atob(content), (letter) => letter.charCodeAt(0));
  const image = await createImageBitmap(new Blob([bytes]));
  // Most pictures from directories are already small JPEGs. Converting them again would take a
  // third of the total export time.
  if (content.length < SMALL_JPEG_LENGTH && content.startsWith(JPEG)) {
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
