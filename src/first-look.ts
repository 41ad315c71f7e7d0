// Runs long before the application has come, so that the waiting window has the colours that the person chose.
// The application's own rule is in app/core/ui/appearance.service.ts.
const chosen = localStorage.getItem('isDarkMode');
if (chosen === 'true') document.body.dataset['theme'] = 'dark';
if (chosen === 'false') document.getElementById('first-look')?.classList.add('light');

export {};
