// Fonts that only some players need: those of the phone's language, and what the game has met once.
const remembered = (() => { try { return localStorage; } catch { return {}; } })();
const fontOf = {zh : 'later_chinese.otf', ja : 'later_japanese.otf', ko : 'later_korean.otf'};
const ownFonts = new Set([ fontOf[language], ...(remembered.fonts ?? '').split(' ') ].filter(name => files[name]));
const askedFonts = new Set(ownFonts);

async function BringFont(name, unpacked) {
  const font = await fetch(files[name]);
  if (!font.ok) throw new Error(name);
  const bytes = new Uint8Array(await font.arrayBuffer());
  await unpacked;
  if (name == 'later_emoji.ttf') name = 'NotoColorEmoji.ttf', FS.unlink('/content/fonts/' + name);  // a few of them
  FS.writeFile('/content/fonts/' + name, bytes, {canOwn : true});
}
const UseFont = name => Module.ccall('FontHasCome', null, ['string'], [name]);

function FetchFont(name) {
  if (askedFonts.has(name) || !files[name]) return;
  askedFonts.add(name);
  BringFont(name).then(() => {
    UseFont(name);
    remembered.fonts = [...ownFonts.add(name)].join(' ');
  }).catch(() => askedFonts.delete(name));  // the next text that needs it tries again
}
