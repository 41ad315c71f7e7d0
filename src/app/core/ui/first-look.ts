/**
 * Resolves when the style sheet has loaded. Call this before starting the application. Until then,
 * the page only contains a copy of the styles for the first view. The build has added this copy so
 * that browsers can display the first view earlier.
 */
export async function stylesReady() {
  const link = document.querySelector<HTMLLinkElement>('link[rel=stylesheet]');
  if (link && !link.sheet) {
    await new Promise((done) => {
      link.addEventListener('load', done);
      // The `load` event of the window also fires if the style sheet can't be loaded.
      addEventListener('load', done);
    });
  }
  // Remove the copy of the styles. Ionic inserts its own styles before the first <style> element.
  // While the copy exists, this position is before the style sheet, but Ionic's styles must come
  // after it.
  if (link?.previousElementSibling?.matches('style')) link.previousElementSibling.remove();
}

/** Removes the bar that index.html displays until the application has drawn its own. */
export function removeFirstLook() {
  document.getElementById('first-look')?.remove();
}
