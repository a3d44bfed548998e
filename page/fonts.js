// Fonts that only some players need. The one of the player's language comes before the first picture, others as soon as a
// text has a sign of theirs. Over https all that he has met stay on the phone; else the browser keeps them as it likes.
const MainFont = language => `later_${language}.otf`;
const ownFonts = new Set([ MainFont(remembered.letters ?? language) ].filter(name => files[name]));
const fontsHere = new Set(), fontsToCome = new Set();

// ---- on the phone
const keptFonts = window.caches?.open('fonts of ' + new URL('.', location)).catch(() => null);
const NameOf = address => address.replace(/^.*\/|-[0-9a-f]{8}(?=\.\w+$)/g, '');
const IsOfNow = address => address.endsWith('/' + files[NameOf(address)]);

// A host may answer with a page of its own, a login say. The file's name holds the first digits of its sum.
async function IsFont(name, bytes) {
  if (!crypto.subtle) return /^(OTTO|\0\x01\0\0)/.test(String.fromCharCode(...new Uint8Array(bytes, 0, 4)));  // no https
  const sum = new Uint8Array(await crypto.subtle.digest('SHA-256', bytes));
  return files[name].includes('-' + Array.from(sum.subarray(0, 4), byte => byte.toString(16).padStart(2, '0')).join('') + '.');
}

async function FetchAndKeep(name) {
  for (const cache of [ 'default', 'reload' ]) {  // the browser may have kept such a page, too
    const font = await fetch(files[name], {cache}), bytes = await font.arrayBuffer();
    if (!font.ok || !await IsFont(name, bytes)) continue;
    await (await keptFonts)?.put(files[name], new Response(bytes)).catch(() => {});  // a full phone
    return bytes;
  }
  throw new Error('no font: ' + name);
}

// Without a network a new version shows its player's letters in the font of the one before.
async function FontBytes(name) {
  const kept = await keptFonts, known = await kept?.match(files[name]);
  if (known) return known.arrayBuffer();
  const older = (await kept?.keys() ?? []).find(({url}) => NameOf(url) == name), kPatience = 5000;  // milliseconds
  const fetched = FetchAndKeep(name);
  if (!older) return fetched;
  const Older = async () => (await kept.match(older)).arrayBuffer();
  return Promise.race([ fetched.catch(Older), new Promise(done => setTimeout(done, kPatience)).then(Older) ]);
}

async function ForgetOlderFonts() {
  const kept = await keptFonts;
  for (const {url} of await kept?.keys() ?? [])
    if (!IsOfNow(url) && (!ownFonts.has(NameOf(url)) || await kept.match(files[NameOf(url)]))) await kept.delete(url);
}
ForgetOlderFonts().catch(() => {});

// ---- in the game
async function BringFont(name, unpacked) {
  const bytes = new Uint8Array(await FontBytes(name));
  await unpacked;
  FS.writeFile('/content/fonts/' + name, bytes, {canOwn : true});
}
function UseFont(name) {
  fontsHere.add(name);
  Module.ccall('FontHasCome', null, ['string'], [name]);
}

// Until it has come: a phone may be without a network for long.
async function AwaitFont(name) {
  if (fontsToCome.has(name)) return;
  fontsToCome.add(name);
  for (let pause = 2000; !await BringFont(name).then(() => true, () => false); pause = Math.min(2 * pause, 60000)) {
    const rested = new AbortController();
    await new Promise(goOn => {
      addEventListener('online', goOn, {signal : rested.signal});
      setTimeout(goOn, pause);
    });
    rested.abort();
  }
  UseFont(name);
}

// The game asks for whatever it can't write or has only in pieces. True: a font with it will come.
function FetchFont(sign, language) {
  const name = FontWith(sign, language);
  if (!name || fontsHere.has(name)) return false;
  AwaitFont(name);
  return true;
}

function FetchLanguage(language) {
  const name = MainFont(language);
  try {
    remembered.letters = language;  // the next start fetches its font at once
  } catch {}  // a full phone
  if (files[name] && !fontsHere.has(name)) AwaitFont(name);
}
