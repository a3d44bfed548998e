// Keeps one version of the game on the phone, so that it plays without a network. The build writes which: `files` have
// names that change with what is in them, so what two versions share is fetched once.
const version = '', files = [];
const ours = `fellmarch ${registration.scope} `, cacheName = ours + version;  // its host may offer other apps, too
const lasting = name => /-[0-9a-f]{8}\./.test(name);

async function Fill() {
  const cache = await caches.open(cacheName);
  await Promise.all(files.map(async name => {
    const known = lasting(name) && await caches.match(name);
    await (known ? cache.put(name, known) : cache.add(new Request(name, {cache : lasting(name) ? 'default' : 'reload'})));
  }));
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
addEventListener('install', event => event.waitUntil(Fill()));
addEventListener('activate', event => event.waitUntil(RemoveOthers()));
addEventListener('message', ({data}) => data == 'take over' && skipWaiting());
addEventListener('fetch', event => {
  const {method, url} = event.request;
  if (method == 'GET' && files.some(name => new URL(name, location).pathname == new URL(url).pathname))
    event.respondWith(Answer(event.request));
});
