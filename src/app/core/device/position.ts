export interface Position {
  latitude: number;
  longitude: number;
}

/**
 * Returns the position of the device, or undefined if the user or the device doesn't allow this.
 */
export async function getPosition(): Promise<Position | undefined> {
  try {
    const { Geolocation } = await import('@capacitor/geolocation');
    return (await Geolocation.getCurrentPosition()).coords;
  } catch {
    return undefined;
  }
}
