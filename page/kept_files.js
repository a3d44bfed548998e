// The game's files lie in memory. Those in these folders are kept in the browser's database, and lie there again at the
// next start.
const keptFolders = ['/libsdl', '/home/web_user/.cache'];  // the player's progress, painted sprites
const keptFiles = {database : null, written : new Set(), isWriting : false, isWanted : false};

const OpenKeptFiles = () => new Promise((done, fail) => {
  const asked = indexedDB.open('fellmarch', 1);
  asked.onupgradeneeded = () => asked.result.createObjectStore('files');
  asked.onsuccess = () => done(asked.result);
  asked.onerror = () => fail(asked.error);
});

function* FilesIn(folder) {
  for (const name of FS.readdir(folder).filter(name => name != '.' && name != '..')) {
    const {node} = FS.lookupPath(folder + '/' + name);
    if (FS.isDir(node.mode)) yield* FilesIn(folder + '/' + name);
    else yield [ folder + '/' + name, node ];
  }
}

async function BringBackFiles() {
  keptFolders.forEach(folder => FS.mkdirTree(folder));
  NoticeChanges();
  keptFiles.database = await OpenKeptFiles();
  const files = keptFiles.database.transaction('files').objectStore('files');
  const [names, contents] = await Promise.all([ files.getAllKeys(), files.getAll() ].map(asked => new Promise((done, fail) => {
    asked.onsuccess = () => done(asked.result);
    asked.onerror = () => fail(asked.error);
  })));
  names.forEach((name, i) => {
    FS.mkdirTree(name.slice(0, name.lastIndexOf('/')));
    FS.writeFile(name, contents[i], {canOwn : true});
    FS.lookupPath(name).node.hasChanged = false;
    keptFiles.written.add(name);
  });
}

// SQLite asks for fsync when a save must not be lost any more.
function NoticeChanges() {
  const {file} = MEMFS.ops_table, {write} = file.stream, {setattr} = file.node;
  file.stream.write = (stream, ...more) => {
    stream.node.hasChanged = true;
    return write(stream, ...more);
  };
  file.node.setattr = (node, change) => {
    node.hasChanged ||= change.size !== undefined;
    return setattr(node, change);
  };
  file.stream.fsync = () => (KeepFiles(), 0);
}

// Writes what has changed, all of it or, after a kill or on a full disk, nothing. What changes meanwhile follows.
function KeepFiles() {
  const {database, written} = keptFiles;
  if (!database || keptFiles.isWriting) return void (keptFiles.isWanted = true);
  const present = new Map(keptFolders.flatMap(folder => [...FilesIn(folder)]));
  const changed = [...present].filter(([ name, node ]) => node.hasChanged || !written.has(name));
  const gone = [...written].filter(name => !present.has(name));
  if (!changed.length && !gone.length) return;
  const writing = database.transaction('files', 'readwrite', {durability : 'strict'}), files = writing.objectStore('files');
  for (const [name, node] of changed) {
    files.put(MEMFS.getFileDataAsTypedArray(node).slice(), name);
    node.hasChanged = false;
  }
  for (const name of gone) files.delete(name);
  keptFiles.isWriting = true;
  const end = isWritten => {
    keptFiles.isWriting = false;
    if (isWritten) changed.forEach(([ name ]) => written.add(name)), gone.forEach(name => written.delete(name));
    else changed.forEach(([, node ]) => node.hasChanged = true);  // the next save tries again
    if (keptFiles.isWanted) keptFiles.isWanted = false, KeepFiles();
  };
  writing.oncomplete = () => end(true);
  writing.onabort = () => (console.log('the game can\'t be kept now: ' + writing.error), end(false));
}
