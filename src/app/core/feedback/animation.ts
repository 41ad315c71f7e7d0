export type AnimationName =
  'success' | 'warning' | 'dog_error' | 'notification' | 'no-internet' | 'happy-day';

const loaded = new Map<AnimationName, Promise<unknown>>();

/**
 * Loads an animation once. Call this in advance for animations that must be available without a
 * network.
 */
export function loadAnimation(name: AnimationName) {
  const known = loaded.get(name);
  if (known) return known;
  const data = fetch(`assets/lotties/${name}.json`).then((reply) => reply.json() as unknown);
  data.catch(() => loaded.delete(name));
  loaded.set(name, data);
  return data;
}

export async function loadPlayer() {
  return (await import('lottie-web/build/player/lottie_light')).default;
}
