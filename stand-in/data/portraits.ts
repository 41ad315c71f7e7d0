import { crc32, deflateSync } from 'node:zlib';

const SIZE = 96;
const drawn = new Map<number, Buffer>();

type Color = [red: number, green: number, blue: number];

/**
 * Returns a drawn portrait in PNG format. Its colors depend on the user's number, and differ
 * clearly between consecutive numbers.
 */
export function portraitOf(number: number) {
  const hue = (number * 47) % 360;
  const known = drawn.get(hue) ?? draw(hue);
  drawn.set(hue, known);
  return known;
}

function draw(hue: number) {
  const ground = colorOf(hue, 45, 82);
  const hasLongHair = hue % 2 === 1;
  const hair = colorOf(hue % 50, 35, 15 + (hue % 30));
  /** Ellipses from back to front, with their center, radii and color. */
  const shapes: [x: number, y: number, width: number, height: number, color: Color][] = [
    hasLongHair ? [48, 47, 24, 30, hair] : [48, 38, 20, 19, hair],
    [48, 98, 38, 34, colorOf((hue + 160) % 360, 40, 42)],
    [48, 43, 17, 17, colorOf(20 + (hue % 15), 45, 45 + (hue % 35))],
  ];

  // Each row starts with the filter type 0: its pixels are stored as they are, not as differences
  // from the row above.
  const rows = Buffer.alloc(SIZE * (1 + 3 * SIZE));
  let at = 0;
  for (let y = 0.5; y < SIZE; y++) {
    at++;
    for (let x = 0.5; x < SIZE; x++) {
      let [red, green, blue] = ground;
      for (const [centerX, centerY, width, height, color] of shapes) {
        const distance = Math.sqrt(((x - centerX) / width) ** 2 + ((y - centerY) / height) ** 2);
        const cover = Math.min(1, Math.max(0, (1 - distance) * width + 0.5));
        red += (color[0] - red) * cover;
        green += (color[1] - green) * cover;
        blue += (color[2] - blue) * cover;
      }
      at = rows.writeUInt8(red, at);
      at = rows.writeUInt8(green, at);
      at = rows.writeUInt8(blue, at);
    }
  }
  const header = Buffer.from([0, 0, 0, SIZE, 0, 0, 0, SIZE, 8, 2, 0, 0, 0]);
  return Buffer.concat([
    Buffer.from('\x89PNG\r\n\x1a\n', 'latin1'),
    chunk('IHDR', header),
    chunk('IDAT', deflateSync(rows)),
    chunk('IEND', Buffer.alloc(0)),
  ]);
}

function chunk(kind: string, content: Buffer) {
  const body = Buffer.concat([Buffer.from(kind), content]);
  const [length, sum] = [Buffer.alloc(4), Buffer.alloc(4)];
  length.writeUInt32BE(content.length);
  sum.writeUInt32BE(crc32(body));
  return Buffer.concat([length, body, sum]);
}

function colorOf(hue: number, saturation: number, lightness: number): Color {
  const light = lightness / 100;
  const range = (saturation / 100) * Math.min(light, 1 - light);
  const part = (offset: number) => {
    const at = (offset + hue / 30) % 12;
    return 255 * (light - range * Math.max(-1, Math.min(at - 3, 9 - at, 1)));
  };
  return [part(0), part(8), part(4)];
}
