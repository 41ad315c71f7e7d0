// Runs before the application has loaded, so that the loading screen already uses the theme that
// the user has selected. The application sets its own theme in app/core/ui/appearance.service.ts.
const chosen = localStorage.getItem('isDarkMode');
if (chosen === 'true') document.body.dataset['theme'] = 'dark';
if (chosen === 'false') document.getElementById('first-look')?.classList.add('light');

export {};
