/** Who has typed nothing for so long may well look up. */
const PAUSE = 2000;

let lastInput = -PAUSE;
addEventListener('input', ({ timeStamp }) => (lastInput = timeStamp), true);

/** For dialogs that nobody asked for: they would take the focus, and the rest of the sentence would be lost. */
export async function typingOver() {
  for (let rest; (rest = lastInput + PAUSE - performance.now()) > 0;) {
    await new Promise((resolve) => setTimeout(resolve, rest));
  }
}
