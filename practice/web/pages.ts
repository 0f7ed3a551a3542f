// Pages of the operator's site, which the client shows in its web view.
import { LANGUAGES, translateXml } from '../language/translate';
import { escape } from '../xml';
import type { Call, Handler } from './http';

/** Uses the client's fonts, if this server also serves the client. */
const STYLE = `
@import url(/fonts/fonts.css);
body{margin:0;min-height:100vh;display:grid;place-items:center;font:18px/1.45 'Roboto Condensed',system-ui;text-align:center;color:#f2f5fb;background:radial-gradient(120% 55% at 50% 0,#11443f,#0d1424)}
main{box-sizing:border-box;width:min(100%,25em);padding:4em 1.5em 2em}
h1{margin:.2em 0;font-size:1.8em} p{color:#b9c5dd} small{letter-spacing:.15em;color:#35d0a5} img{border-radius:10px}
input,button{box-sizing:border-box;display:block;width:100%;height:48px;margin-top:12px;padding:0 14px;border-radius:10px;font:inherit}
input{border:1px solid #34466e;background:#0d1322;color:inherit}
button{border:0;font-weight:700;color:#2b1d00;background:linear-gradient(#f9d272,#dc9d2e)}
button[data-link]{color:inherit;background:#2d3c60} output{display:block;min-height:1.5em;margin-top:12px;color:#ff8477}
@media(max-height:420px){main{padding:1em 1.5em} p{margin:.3em} output{min-height:0}}`;

/** Sends messages only to a client from this server's own address. */
const SCRIPT = `
const tell = message => (opener ?? parent).postMessage(message, location.origin);
// On a phone its keyboard would cover the page.
if (matchMedia('(pointer: fine)').matches) document.forms[0]?.elements[0].focus();
for (const button of document.querySelectorAll('[data-link]'))
  button.onclick = () => tell({ action: 'OPEN_LINK', data: button.dataset.link });
document.forms[0]?.addEventListener('submit', async event => {
  event.preventDefault();
  const form = event.target;
  const fields = Object.fromEntries(new FormData(form));
  if (!form.dataset.service) return tell({ action: 'AUTH_WITH_CAPTCHA', ...fields });
  const { otp, description } = await (await fetch(form.dataset.service + '?language=' + document.documentElement.lang, { method: 'POST', body: JSON.stringify(fields) })).json();
  if (otp) tell({ action: 'AUTH', otp });
  else form.querySelector('output').textContent = description;
});`;

/**
 * Builds the whole document. Both the title and the content go into the markup as they are, the
 * title twice, so a caller must pass text that is already escaped, as redirect does with an
 * unknown page name. The lang attribute on the html tag is a marker as well as a default: redirect
 * searches for exactly this text and swaps in the chosen language, so the two must change
 * together.
 */
const page = (title: string, content: string): string =>
  `<!doctype html><html lang="en"><meta charset="utf-8"><meta name="viewport" content="width=device-width">
<title>${title}</title><link rel="icon" href="data:,"><style>${STYLE}</style>
<main><small>PRACTICE SITE</small><h1>${title}</h1>${content}</main><script>${SCRIPT}</script></html>`;

/**
 * The address travels in data-link. SCRIPT reads it on a click and posts an OPEN_LINK message
 * instead of navigating. The explicit button type keeps a link from submitting a form if it is
 * placed inside one.
 */
const link = (address: string, label: string) =>
  `<button type="button" data-link="${address}">${label}</button>`;

/**
 * The data-service attribute decides what SCRIPT does on submit: it posts the fields as JSON to
 * that path, and an otp in the answer becomes an AUTH message. Without an otp, the description
 * from the answer is written into the output element, so a form with a service needs one.
 */
const accountForm = (service: string, label: string) => `<form data-service="${service}">
<input name="username" placeholder="Name" autocomplete="username" autocapitalize="off" required>
<input name="password" type="password" placeholder="Password" required><button>${label}</button><output></output></form>`;

/** Returns a page that describes what a real operator would show. */
const placeholder = (title: string, what: string) => () => page(title, `<p>${what}</p>`);

/**
 * One function can stand behind several ids, because a placeholder ignores the call and gives the
 * same text each time.
 */
const history = placeholder('History', 'Here you would find the hands and tournaments that you have played.');

/**
 * The keys are the values of "to" that redirect looks up, and popUpWindows announces the same keys
 * to the client. Adding an entry therefore does both. The values are functions, so a page is built
 * anew for each request.
 */
const PAGES: Readonly<Record<string, (call: Call) => string | Promise<string>>> = {
  login: () => page('Welcome back', accountForm('/web/login', 'Enter') + link('/go/register', 'Sign up')),
  register: () =>
    page(
      'Join the game',
      `<p>You play for free, with practice money.</p>${accountForm('/web/register', 'Create account')}`,
    ),
  // Unlike the other entries, this one reads the call and is asynchronous, which is why redirect
  // awaits whatever a page function returns.
  captcha: async ({ world }) => {
    // The hash goes into a hidden field, so that it comes back together with the typed answer. The
    // form has no data-service, so SCRIPT makes no request and posts AUTH_WITH_CAPTCHA with the
    // fields captcha-answer and captcha-hash. Renaming an input changes that message.
    const { hash, image } = await world.captcha.create();
    return page(
      'Are you still there?',
      `<p>Enter the characters that you see.</p><img src="data:image/png;base64,${image}" alt="Digits"><form>
<input name="captcha-answer" inputmode="numeric" autocomplete="off" required>
<input name="captcha-hash" type="hidden" value="${hash}"><button>Continue</button></form>`,
    );
  },
  'light-box': () =>
    page(
      "What's new",
      `<p>After the login, players see the operator's news here.</p>${link('/go/deposit', 'Go to the cashier')}`,
    ),
  forgottenpassword: placeholder(
    'Forgot your password?',
    'Here you would reset your password. The practice password is printed when the server starts.',
  ),
  deposit: placeholder(
    'Cashier',
    "Here you would deposit and withdraw money. You don't need to with practice money.",
  ),
  profile: placeholder('Profile', 'Here you would find your details and documents.'),
  mylimits: placeholder('My limits', 'Here you would set your playing limits.'),
  help: placeholder('Help', 'Here you would find the rules of the games and how to contact support.'),
  'poker-history': history,
  'poker-hands-history': history,
  'poker-tournament-history': history,
};

/** Returns the pages that the client shows inside itself. All others open in the browser. */
export const popUpWindows = ({ url }: Call): object[] =>
  Object.keys(PAGES).map(id => ({
    id,
    url: `${url.origin}/client-redirect?to=${id}`,
    supportedIframe: true,
  }));

/** Handles "/client-redirect?to=…". */
export const redirect: Handler = async call => {
  const to = call.url.searchParams.get('to') ?? '';
  // The check for own keys matters because a plain object also inherits names: "toString" would
  // otherwise be found and called as a page. An unknown id becomes the title of a placeholder,
  // escaped because page inserts it as markup, so "a<b" arrives as "a&lt;b". If nothing is left
  // after escaping, as with a missing "to", the title is "Home".
  const draw = Object.hasOwn(PAGES, to)
    ? PAGES[to]!
    : placeholder(escape(to) || 'Home', 'Here the operator would show a page.');
  const asked = call.url.searchParams.get('LANG') ?? '';
  // The comparison is exact, so a language in another case or an unlisted one falls back to the
  // first entry. The list must not be empty.
  const language = LANGUAGES.includes(asked) ? asked : LANGUAGES[0]!;
  // A string pattern replaces just the first match, which is the html tag at the start of the
  // document. SCRIPT later reads this attribute and sends it as "?language=" with the form, so the
  // answer can be in the language of the page.
  const body = translateXml(await draw(call), language).replace('lang="en"', `lang="${language}"`);
  return { headers: { 'Content-Type': 'text/html; charset=utf-8' }, body };
};
