/**
 * The build copies what the first look needs into the page, and lets the whole style sheet follow without
 * holding the window back. The application must not show before it has come.
 */
export async function stylesReady() {
  const link = document.querySelector<HTMLLinkElement>('link[rel=stylesheet]');
  if (link && !link.sheet) {
    await new Promise((done) => {
      link.addEventListener('load', done);
      // Also when it never comes.
      addEventListener('load', done);
    });
  }
  // Ionic puts its styles before the first <style>, and they are meant to follow ours.
  if (link?.previousElementSibling?.matches('style')) link.previousElementSibling.remove();
}

/** The bar of index.html lies under the application's own until that is drawn. */
export function removeFirstLook() {
  document.getElementById('first-look')?.remove();
}
