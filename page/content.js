// The game's content comes in one file: how long its list is, the list of names and sizes, then one file after the other.
async function FetchContent() {
  const bytes = new Uint8Array(sizes['content.data']);
  let size = 0;
  await Follow(await asked['content.data'], piece => (bytes.set(piece, size), size += piece.length));
  return bytes;
}

function UnpackContent(bytes) {
  const start = 4, end = start + new DataView(bytes.buffer).getUint32(0, true), texts = new TextDecoder();
  let at = end, english = null;
  for (const [name, size] of JSON.parse(texts.decode(bytes.subarray(start, end)))) {
    const file = bytes.subarray(at, at += size), lines = () => texts.decode(file).split('\n');
    if (!name.endsWith('.lines')) AddFile(name, () => file);
    else if (name.endsWith('english.lines')) english = lines;
    else AddFile(name.replace('.lines', '.json'), () => Translations(english(), lines()));
  }
}

// There are many of them, and a player needs one language: each is made when it is read.
const contentFolders = new Map();
function FolderNode(path) {
  if (!contentFolders.has(path)) FS.mkdirTree(path), contentFolders.set(path, FS.lookupPath(path).node);
  return contentFolders.get(path);
}
function AddFile(name, make) {
  const cut = name.lastIndexOf('/'), folder = FolderNode('/' + name.slice(0, cut)), kRegular = 0o100644;
  let made = null;
  const contents = () => made ??= make();
  Object.defineProperties(MEMFS.createNode(folder, name.slice(cut + 1), kRegular, 0),
                          {contents : {get : contents}, usedBytes : {get : () => contents().length}});
}

// Languages come as lines that belong to those of the English texts, which so are sent only once.
const Translations = (english, lines) =>
    new TextEncoder().encode('{' + lines.map((line, i) => line && english[i] + ':' + line).filter(Boolean) + '}');

// The fonts that are no part of it: lists of those that have the same characters, and a letter for each character that
// tells its list. The first one that has a sign's first character is taken, one of the player's language before all others.
let laterFonts;
const LanguageOf = font => font.split(/[_.]/)[1];  // later_ja.otf
function FontWith(sign, language) {
  laterFonts ??= JSON.parse(FS.readFile('/content/fonts/later.json', {encoding : 'utf8'}));
  const [ lists, letters ] = laterFonts, having = lists[letters.charCodeAt(sign.codePointAt(0)) - 'a'.charCodeAt(0)] ?? [];
  return having.find(name => LanguageOf(name) == language) ?? having[0];
}
