export interface Position {
  latitude: number;
  longitude: number;
}

/** Where the device is; undefined when the person or the device doesn't tell. */
export async function getPosition(): Promise<Position | undefined> {
  try {
    const { Geolocation } = await import('@capacitor/geolocation');
    return (await Geolocation.getCurrentPosition()).coords;
  } catch {
    return undefined;
  }
}
