// The game's content comes in one file: how long its list is, the list of names and sizes, then one file after the other.
const FetchContent = async address => new Uint8Array(await (await fetch(address)).arrayBuffer());

function UnpackContent(bytes) {
  const start = 4, end = start + new DataView(bytes.buffer).getUint32(0, true);
  let at = end;
  for (const [name, size] of JSON.parse(new TextDecoder().decode(bytes.subarray(start, end)))) {
    FS.mkdirTree('/' + name.slice(0, name.lastIndexOf('/')));
    FS.writeFile('/' + name, bytes.subarray(at, at += size), {canOwn : true});
  }
}
