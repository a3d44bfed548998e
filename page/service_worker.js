// Keeps one version of the game on the phone, so that it plays without a network. The build writes which: `files` have
// names that change with what is in them, so what two versions share is fetched once.
const version = '', files = {};  // each with the first digits of its sum
const ours = `fellmarch ${registration.scope} `, cacheName = ours + version;  // its host may offer other apps, too
const lasting = name => /-[0-9a-f]{8}\./.test(name);

// A host may answer with a page of its own: a login, or its start page for what has not arrived yet. Who kept that would
// start with it for ever.
async function IsOurs(answer, name) {
  if (!answer?.ok || answer.redirected) return false;
  const bytes = await answer.clone().arrayBuffer();
  if (name == 'server.json') return IsAboutServer(new TextDecoder().decode(bytes));
  const sum = new Uint8Array(await crypto.subtle.digest('SHA-256', bytes));
  return Array.from(sum, byte => byte.toString(16).padStart(2, '0')).join('').startsWith(files[name]);
}
function IsAboutServer(text) {  // each host tells its own
  try {
    return 'isHere' in JSON.parse(text);
  } catch {
    return false;
  }
}

async function FindOurs(name) {
  const known = lasting(name) && await caches.match(name);
  if (await IsOurs(known, name)) return known;
  for (const cache of [ lasting(name) ? 'default' : 'no-cache', 'reload' ]) {  // the browser itself may have kept it
    const answer = await fetch(name, {cache});
    if (await IsOurs(answer, name)) return answer;
  }
  throw new Error('the host has another ' + name);
}
async function Fill() {
  const cache = await caches.open(cacheName);
  await Promise.all(Object.keys(files).map(async name => cache.put(name, await FindOurs(name))));
}
async function RemoveOthers() {
  for (const name of await caches.keys())
    if (name.startsWith(ours) && name != cacheName) await caches.delete(name);
}
async function Answer(request) {
  const cache = await caches.open(cacheName);
  return await cache.match(request, {ignoreSearch : true}) ?? fetch(request);
}

// A new version waits until nobody plays the old one.
addEventListener('install', event => {
  // What a page sends as it is closed must not wait until this worker is awake: it would end with the page.
  event.addRoutes?.({condition : {requestMethod : 'POST'}, source : 'network'});
  event.waitUntil(Fill());
});
addEventListener('activate', event => event.waitUntil(RemoveOthers()));
addEventListener('message', ({data}) => data == 'take over' && skipWaiting());
addEventListener('fetch', event => {
  const {method, url} = event.request;
  if (method == 'GET' && Object.keys(files).some(name => new URL(name, location).pathname == new URL(url).pathname))
    event.respondWith(Answer(event.request));
});
