/**
 * Returns a function that loads something on the first call, and shares the result with all
 * callers. If loading fails, the next call tries again.
 */
export function loadOnce<Loaded>(load: () => Promise<Loaded>) {
  let loading: Promise<Loaded> | undefined;
  return () => {
    loading ??= load().catch((error: unknown) => {
      loading = undefined;
      throw error;
    });
    return loading;
  };
}
