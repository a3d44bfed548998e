// The game's content comes in one file: how long its list is, the list of names and sizes, then one file after the other.
const FetchContent = async address => new Uint8Array(await (await fetch(address)).arrayBuffer());

function UnpackContent(bytes) {
  const start = 4, end = start + new DataView(bytes.buffer).getUint32(0, true), texts = new TextDecoder();
  const folders = new Set();
  let at = end, english = [];
  for (const [name, size] of JSON.parse(texts.decode(bytes.subarray(start, end)))) {
    const file = bytes.subarray(at, at += size);
    const folder = '/' + name.slice(0, name.lastIndexOf('/'));
    if (!folders.has(folder)) FS.mkdirTree(folder), folders.add(folder);
    if (!name.endsWith('.lines')) FS.writeFile('/' + name, file, {canOwn : true});
    else if (name.endsWith('english.lines')) english = texts.decode(file).split('\n');
    else FS.writeFile('/' + name.replace('.lines', '.json'), Translations(english, texts.decode(file).split('\n')));
  }
}

// Languages come as lines that belong to those of the English texts, which so are sent only once.
const Translations = (english, lines) => '{' + lines.map((line, i) => line && english[i] + ':' + line).filter(Boolean) + '}';
