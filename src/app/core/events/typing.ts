/** In ms. Whoever has typed nothing for so long can be interrupted. */
const PAUSE = 2000;

let lastInput = -PAUSE;
addEventListener('input', ({ timeStamp }) => (lastInput = timeStamp), true);

/** Await it before a dialog that nobody asked for: that takes the focus, and the rest of a sentence would be lost. */
export async function typingOver() {
  for (let rest; (rest = lastInput + PAUSE - performance.now()) > 0;) {
    await new Promise((resolve) => setTimeout(resolve, rest));
  }
}
