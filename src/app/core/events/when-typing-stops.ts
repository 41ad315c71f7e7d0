/** In ms. A user who hasn't typed for this long can be interrupted. */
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

/**
 * Records when the user last typed. Checkboxes and file fields also fire `input`, but not as an
 * `InputEvent`, so they are ignored.
 */
function follow(event: Event) {
  if (event instanceof InputEvent) lastInput = event.timeStamp;
}

/**
 * Waits until the user stops typing. Call this before opening a dialog: the dialog takes the focus,
 * so the rest of the user's text would be lost.
 *
 * Set `isWaitedFor` if the user has pressed a button to open the dialog. The function then returns
 * at once, unless the user has typed since the press.
 */
export async function whenTypingStops({ isWaitedFor = false } = {}) {
  for (let rest; (rest = lastInput + PAUSE - performance.now()) > 0;) {
    if (isWaitedFor && lastPress > lastInput) return;
    await new Promise((resolve) => setTimeout(resolve, rest));
  }
}
