import { escape } from '../xml';
import type { Handler } from './http';

const page = (title: string, content: string): string =>
  `<!doctype html><html lang="en"><meta charset="utf-8"><meta name="viewport" content="width=device-width">
<title>${title}</title><style>body{font:16px system-ui;margin:3em auto;max-width:24em;text-align:center;background:#101820;color:#eee}
input,button{font:inherit;padding:.5em;margin:.3em}</style>${content}</html>`;

/** The page that checks for people: tells the client's window the answer. */
const captchaPage = (hash: string, image: string): string =>
  page(
    'Are you there?',
    `<p>Type what you see.</p><img src="data:image/png;base64,${image}" alt="Digits">
<form><input name="answer" inputmode="numeric" autocomplete="off" autofocus><button>Go on</button></form>
<script>document.forms[0].onsubmit = event => {
  event.preventDefault();
  const message = { action: 'AUTH_WITH_CAPTCHA', 'captcha-answer': event.target.answer.value, 'captcha-hash': '${hash}' };
  (opener ?? parent).postMessage(message, '*');
};</script>`,
  );

/** "/client-redirect?to=…": where the operator's own pages would be. */
export const redirect: Handler = async ({ world, url }) => {
  const to = url.searchParams.get('to') ?? '';
  const headers = { 'Content-Type': 'text/html; charset=utf-8' };
  if (to !== 'captcha') {
    const name = escape(to) || 'home';
    return {
      headers,
      body: page(name, `<h1>${name}</h1><p>This page belongs to the site around the client.</p>`),
    };
  }
  const { hash, image } = await world.captcha.create();
  return { headers, body: captchaPage(hash, image) };
};
