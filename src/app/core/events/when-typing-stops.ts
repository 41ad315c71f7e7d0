/** In ms. Whoever has typed nothing for so long can be interrupted. */
const PAUSE = 2000;

let lastInput = -PAUSE;
let lastPress = -PAUSE;
addEventListener('input', follow, true);
addEventListener('click', ({ timeStamp }) => (lastPress = timeStamp), true);
addEventListener(
  'keydown',
  ({ key, timeStamp }) => {
    if (key === 'Enter') lastPress = timeStamp;
  },
  true,
);

/** Ticks and files come as input too, but not as that of a keyboard. */
function follow(event: Event) {
  if (event instanceof InputEvent) lastInput = event.timeStamp;
}

/**
 * Await it before a dialog: that takes the focus, and the rest of a sentence would be lost. One that is the answer to a
 * press `isWaitedFor`, and comes at once unless the person has begun to type since.
 */
export async function whenTypingStops({ isWaitedFor = false } = {}) {
  for (let rest; (rest = lastInput + PAUSE - performance.now()) > 0;) {
    if (isWaitedFor && lastPress > lastInput) return;
    await new Promise((resolve) => setTimeout(resolve, rest));
  }
}
