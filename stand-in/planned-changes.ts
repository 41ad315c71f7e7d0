import { state } from './state.ts';

const planned = state((): { time: number; change: () => void }[] => []);

/** Makes a change on this date, or immediately if there is no date or it has passed. */
export function changeOn(date: string | undefined, change: () => void) {
  const time = Date.parse(date ?? '');
  if (time > Date.now()) planned().push({ time, change });
  else change();
}

/**
 * Makes the planned changes whose time has come, in the order of their dates. The server calls this
 * before each response. Timers wouldn't work, because they can't wait for longer than 24 days.
 */
export function makeDueChanges() {
  const changes = planned();
  changes.sort((one, other) => one.time - other.time);
  while (changes.length && changes[0].time <= Date.now()) changes.shift()!.change();
}
