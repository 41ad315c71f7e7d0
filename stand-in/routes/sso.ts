/*
 * Plays the single sign-on service behind My Apps, together with the sample sites that its
 * applications lead to. `read` and `write` turn the token into a person before they run a handler,
 * and `update` builds on `write` to change fields of one application. Handlers work directly on
 * the objects that `applicationsOf` returns, so what one call changes is what the next one reads.
 * The launch, site and icon routes answer with pages and images for the browser instead of JSON.
 */
import { readFile } from 'node:fs/promises';
import { join } from 'node:path';
import type { CatalogueEntry } from '../../src/app/sso/sso-app.ts';
import {
  applicationFrom,
  applicationOfKey,
  applicationsOf,
  metricsOf,
  portalRecordOf,
  type Application,
} from '../data/applications.ts';
import { formRecordOf } from '../data/form-signatures.ts';
import type { Person } from '../data/person.ts';
import { openRoute, route, type Call, type Route } from '../router.ts';
import { catalog, sampleOfSite } from '../samples/sso.ts';
import { nextId } from '../state.ts';
import { personOfSsoToken } from '../tokens.ts';

type Body = Record<string, unknown>;

const SERVICE = '/vond/aaapi/sso.svc';
const icons = join(import.meta.dirname, '../../node_modules/@mdi/svg/svg');

const serverOf = ({ headers }: Call) => `http://${headers.host}/vond`;
/**
 * Returns an error response. The status isn't 400, because the application ends the session if this
 * service responds with 400.
 */
const refusal = (Message: string) => Response.json({ Message }, { status: 500 });
const UNKNOWN_TOKEN = 'The token is unknown.';
const UNKNOWN_APP = 'There is no such application.';
/**
 * The catalog sends this key as `AccessKey`, and `addPersonalApps` expects the same key back as
 * `DataKey`.
 */
const catalogKey = (site: string) => `catalog-${site}`;

/**
 * Handler results are sent as they are, and a handler can also return a refusal. The token comes
 * from the query here, but from the body in `write`.
 */
function read(name: string, answer: (person: Person, call: Call) => unknown) {
  return openRoute('GET', `${SERVICE}/${name}`, (call) => {
    const person = personOfSsoToken(call.query['access_token']);
    return person ? answer(person, call) : refusal(UNKNOWN_TOKEN);
  });
}

/**
 * `change` returns a response only if it fails. If it returns nothing, the reply is `responseCode`
 * 0.
 */
function write(name: string, change: (person: Person, body: Body) => Response | void) {
  return route('POST', `${SERVICE}/${name}`, ({ body }) => {
    const person = personOfSsoToken((body as Body)['access_token']);
    return person ? (change(person, body as Body) ?? { responseCode: 0 }) : refusal(UNKNOWN_TOKEN);
  });
}

/**
 * Both IDs are compared as text, because those from a query are strings while a body may hold
 * numbers.
 */
const find = (person: Person, id: unknown) =>
  applicationsOf(person).find(({ Id }) => String(Id) === String(id));

/**
 * `fields` maps the names in the body to those of the stored application. `Object.assign` changes
 * that object in place, and `void` drops its result so that `write` reports success.
 */
function update(name: string, fields: (body: Body) => Partial<Record<keyof Application, unknown>>) {
  return write(`updateInstance${name}`, (person, body) => {
    const app = find(person, body['ssoInstanceID']);
    return app ? void Object.assign(app, fields(body)) : refusal(UNKNOWN_APP);
  });
}

/**
 * Uses numeric character references, so "<" becomes "&#60;". The quote is included because the
 * result also goes into a `value` attribute.
 */
const escaped = (text: string) => text.replace(/[&<>"]/g, (sign) => `&#${sign.charCodeAt(0)};`);

/** Returns a page of a sample application. */
function page(name: string, content: string) {
  // The empty `data:` icon keeps browsers from requesting a favicon from the server.
  const head = `<meta name="viewport" content="width=device-width"><link rel="icon" href="data:,"><title>${escaped(name)}</title>`;
  // `content` is inserted as HTML, unlike `name`, so that it can hold a form.
  const body = `<body style="font-family: sans-serif; margin: 2rem"><h1>${escaped(name)}</h1>${content}`;
  return new Response(`<!doctype html><html lang="en">${head}${body}`, {
    headers: { 'content-type': 'text/html; charset=utf-8' },
  });
}

function sitePage(site: string, content: string) {
  const sample = sampleOfSite(site);
  return sample ? page(sample.Name, content) : new Response(null, { status: 404 });
}

/**
 * `idName` is the query parameter that holds the application's ID, which differs between the two
 * launch addresses.
 */
function launch(path: string, idName: string) {
  return openRoute('GET', path, ({ query }) => {
    const person = personOfSsoToken(query['token']);
    const app = person && find(person, query[idName]);
    // `app` is also undefined if the token is unknown, so `person` tells which of the two messages
    // applies.
    if (!app) return refusal(person ? UNKNOWN_APP : UNKNOWN_TOKEN);
    // This GET changes data: the launch is recorded in the stored application.
    app.LastLoginDate = new Date().toISOString();
    return page(app.Name, `<p>Signed in as ${person.displayName}.</p>`);
  });
}

/**
 * The form has no `action`, so the browser posts it to the address of the page itself. That is why
 * the GET and POST routes for `login` share a path.
 */
const signInForm = `<form method="post">
  <p><label>User name <input id="user" name="user"></label></p>
  <p><label>Password <input id="pass" name="pass" type="password"></label></p>
  <button id="go">Sign in</button></form>`;

/** Routes for My Apps. */
export default [
  read('IsTokenAlive', () => true),
  read('getUserInfo', () => ({ portalViewOptions: {}, addAppOptions: {} })),
  read('portal', (person, call) =>
    applicationsOf(person).map((app) => portalRecordOf(app, serverOf(call))),
  ),
  read('getAppMetrics', (person) =>
    applicationsOf(person).flatMap((app) =>
      app.licenses ? { Value: metricsOf(app, app.licenses) } : [],
    ),
  ),

  read('getCredentialsForApp', (person, { query }) => {
    const app = applicationsOf(person).find((each) => each.AccessKey === query['formSignatureKey']);
    return app ? { username: app.TargetUser, password: app.password } : refusal(UNKNOWN_APP);
  }),
  openRoute('GET', `${SERVICE}/gfsEncrypt`, (call) => {
    const app = applicationOfKey(call.query['FormSignatureKey']);
    return app ? { d: formRecordOf(app, serverOf(call)) } : refusal(UNKNOWN_APP);
  }),

  update('Credentials', ({ targetUser, targetPassword }) => ({
    TargetUser: targetUser ?? '',
    password: targetPassword ?? '',
    CredentialsPopulated: !!targetPassword,
  })),
  update('AutoSignOnAttribute', ({ AutoSignOnEnabled }) => ({ AutoSignOnEnabled })),
  update('ShowCostAttribute', ({ ShowCostEnabled }) => ({ ShowCostEnabled })),
  update('HiddenAttribute', ({ Hidden }) => ({ Hidden })),
  update('Tags', ({ tags }) => ({ Tags: tags })),
  write('removeInstance', (person, { ssoInstanceID }) => {
    // `splice` acts on the array from `applicationsOf`, so that has to be the person's own list
    // and not a copy. An unknown ID is refused with the same message as an application that isn't
    // personal.
    const [apps, app] = [applicationsOf(person), find(person, ssoInstanceID)];
    if (!app?.isPersonalApp) return refusal('Only personal applications can be removed.');
    return void apps.splice(apps.indexOf(app), 1);
  }),

  read('getApplicationsForAdd', (person, call) =>
    catalog.map(({ Name, Description, site }): CatalogueEntry => ({
      AccessKey: catalogKey(site),
      Name,
      Description,
      SmallImageFileName: `${serverOf(call)}/apps/${site}.svg`,
      AlreadyInstalled: applicationsOf(person).some((app) => app.Name === Name),
    })),
  ),
  write('addPersonalApps', (person, body) => {
    for (const { DataKey, AppName } of body['appList'] as Record<string, string>[]) {
      // The key is never taken apart. It is built again for the catalog entries until one matches.
      const entry = catalog.find(({ site }) => catalogKey(site) === DataKey);
      if (!entry) return refusal(UNKNOWN_APP);
      const { Description, site, picture, pages, IsOIDCAuth = false } = entry;
      // The name comes from the call and may differ from the one in the catalog.
      // `AlreadyInstalled` compares names, so it stays false for an application added under
      // another name. An entry with sign-in pages starts without credentials.
      const own = {
        Id: nextId(),
        Name: AppName,
        isPersonalApp: true,
        CredentialsPopulated: !pages,
      };
      const sample = { ...own, Description, site, picture, pages, IsOIDCAuth, licenses: {} };
      applicationsOf(person).push(applicationFrom(sample, person));
    }
    return undefined;
  }),

  launch('/vond/sso/OpenIDConnect/Launch', 'target_id'),
  launch('/vond/SAML/SAMLLaunch', 'linkId'),
  openRoute('GET', '/vond/sites/:site', ({ params }) => sitePage(params.site, '<p>Welcome.</p>')),
  openRoute('GET', '/vond/sites/:site/login', ({ params }) => sitePage(params.site, signInForm)),
  openRoute('POST', '/vond/sites/:site/login', ({ params, body }) => {
    const sent = new URLSearchParams(String(body));
    const user = escaped(sent.get('user') ?? '');
    // Without a password, the form comes from the first of two sign-in pages.
    const next = signInForm.replace('name="user"', () => `name="user" value="${user}"`);
    // An empty password counts as missing, so the form is shown again with the user name filled
    // in.
    return sitePage(params.site, sent.get('pass') ? `<p>Signed in as ${user}.</p>` : next);
  }),

  openRoute('GET', '/vond/apps/:file', async ({ params }) => {
    // An unknown site or one without a picture leaves `icon` undefined, which leads to the 404.
    const [icon, color, look] = sampleOfSite(params.file.replace('.svg', ''))?.picture ?? [];
    if (!icon) return new Response(null, { status: 404 });
    // Takes the first `d` attribute of the icon file, which must have one. The leading space in
    // the pattern skips names such as `id` and stays in the match, where it separates the
    // attribute from `fill` below.
    const outline = /\sd="[^"]+"/.exec(await readFile(join(icons, `${icon}.svg`), 'utf8'))![0];
    // The square fills the whole view box, from -8 to 32, which leaves a margin of 8 around a
    // 24-unit icon. With a `look`, the ground is pale and the icon colored; without one, the
    // ground has the full color and the icon is white.
    const ground = `<path d="M-8-8h40v40h-40z" fill="${color}" opacity="${look ? 0.15 : 1}"/>`;
    const shapes = `${ground}<path fill="${look ? color : '#fff'}"${outline}/>`;
    return new Response(
      `<svg xmlns="http://www.w3.org/2000/svg" viewBox="-8 -8 40 40">${shapes}</svg>`,
      {
        headers: { 'content-type': 'image/svg+xml' },
      },
    );
  }),
] satisfies Route[];
