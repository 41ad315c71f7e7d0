// Runs before the application has loaded, so that the loading screen already uses the theme that
// the user has selected. The application sets its own theme in app/core/ui/appearance.service.ts.
const firstLook = document.getElementById('first-look');
try {
  const chosen = localStorage.getItem('isDarkMode');
  if (chosen === 'true') document.body.dataset['theme'] = 'dark';
  if (chosen === 'false') firstLook?.classList.add('light');
} catch {
  // If the browser blocks site data, `localStorage` throws, and the application can't start.
  const message = document.createElement('p');
  message.className = 'state';
  message.textContent =
    "Passgate can't start, because this browser blocks site data. Allow cookies and site data for this site, then reload the page.";
  firstLook?.append(message);
  firstLook?.removeAttribute('aria-hidden');
}

export {};
