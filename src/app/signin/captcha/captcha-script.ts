import { loadOnce } from '../../core/events/load-once';

interface CaptchaApi {
  ready(act: () => void): void;
  render(
    place: HTMLElement,
    options: {
      sitekey: string;
      theme: 'dark' | 'light';
      callback: (answer: string) => void;
      'expired-callback': () => void;
    },
  ): number;
}

/** The content security policy in index.html allows this script and the files that it loads. */
const SCRIPT_URL = 'https://www.google.com/recaptcha/api.js?render=explicit';

const load = loadOnce(
  () =>
    new Promise<CaptchaApi>((resolve, reject) => {
      const script = document.createElement('script');
      script.src = SCRIPT_URL;
      script.onload = () => {
        const { grecaptcha } = window as unknown as { grecaptcha: CaptchaApi };
        grecaptcha.ready(() => resolve(grecaptcha));
      };
      script.onerror = () => {
        script.remove();
        reject(new Error('The captcha could not be loaded.'));
      };
      document.head.append(script);
    }),
);

/**
 * Displays the captcha. Calls `onAnswer` with a token when the user solves it, and with an empty
 * string when the token expires.
 */
export async function renderCaptcha(
  place: HTMLElement,
  sitekey: string,
  onAnswer: (answer: string) => void,
) {
  const captcha = await load();
  captcha.render(place, {
    sitekey,
    theme: document.body.dataset['theme'] === 'dark' ? 'dark' : 'light',
    callback: onAnswer,
    'expired-callback': () => onAnswer(''),
  });
}
