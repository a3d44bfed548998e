// The game's files lie in memory. Those in these folders are kept in the browser's database, and lie there again at the
// next start.
const keptFolders = ['/libsdl', '/home/web_user/.cache'];  // the player's progress, painted sprites
const keptFiles = {database : null, written : new Set(), writing : null, isWanted : false, isFailing : false};

// Each start of the game signs what it writes. A phone may put a tab to sleep and wake it after another one has played.
const kSignature = 'signature', itsSignature = String(Math.random());
let lastSignature;

const OpenKeptFiles = () => new Promise((done, fail) => {
  const asked = indexedDB.open('fellmarch', 1);
  asked.onupgradeneeded = () => asked.result.createObjectStore('files');
  asked.onsuccess = () => done(asked.result);
  asked.onerror = () => fail(asked.error);
});

function* FilesIn(folder, {contents} = FS.lookupPath(folder).node) {
  for (const [name, node] of Object.entries(contents)) {
    if (FS.isDir(node.mode)) yield* FilesIn(folder + '/' + name, node);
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
    if (name == kSignature) return void (lastSignature = contents[i]);
    FS.mkdirTree(name.slice(0, name.lastIndexOf('/')));
    FS.writeFile(name, contents[i], {canOwn : true});
    FS.lookupPath(name).node.hasChanged = false;
    keptFiles.written.add(name);
  });
}

// SQLite asks for fsync when a save must not be lost any more. Once it fails, the game says so and tries again.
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
  file.stream.fsync = () => {
    const kFailed = 29;  // EIO
    KeepFiles();
    return keptFiles.isFailing ? kFailed : 0;
  };
}

// Begins as soon as the game has done its step, so that a save is written once and whole. What changes meanwhile follows.
async function KeepFiles() {
  if (!keptFiles.database) return;
  keptFiles.isWanted = true;
  await (keptFiles.writing ||= WriteWhatIsWanted());
}
async function WriteWhatIsWanted() {
  await null;
  while (keptFiles.isWanted) {
    keptFiles.isWanted = false;
    for (const folder of keptFolders) await KeepFolder(folder);
  }
  keptFiles.writing = null;
}

// Some phones close it while they sleep, and players may have emptied it.
function UseNewDatabase(database) {
  keptFiles.database = database;
  keptFiles.written.clear();
  keptFiles.isWanted = true;
}

// Writes what has changed in it, all or, after a kill or on a full disk, nothing.
async function KeepFolder(folder) {
  const {written} = keptFiles, present = new Map(FilesIn(folder)), isProgress = folder == keptFolders[0];
  const changed = [...present].filter(([ name, node ]) => node.hasChanged || !written.has(name));
  const gone = [...written].filter(name => name.startsWith(folder) && !present.has(name));
  if (!changed.length && !gone.length && !isProgress) return;
  try {
    const writing = keptFiles.database.transaction('files', 'readwrite', {durability : 'strict'});
    const files = writing.objectStore('files');
    files.get(kSignature).onsuccess = ({target}) => {
      if (target.result && target.result != lastSignature) writing.abort(), StartAgain();
    };
    files.put(itsSignature, kSignature);
    for (const [name, node] of changed) {
      files.put(MEMFS.getFileDataAsTypedArray(node).slice(), name);
      node.hasChanged = false;
    }
    for (const name of gone) files.delete(name);
    await new Promise((done, fail) => {
      writing.oncomplete = done;
      writing.onabort = () => fail(writing.error);
    });
    lastSignature = itsSignature;
    changed.forEach(([ name ]) => written.add(name));
    gone.forEach(name => written.delete(name));
    if (isProgress) keptFiles.isFailing = false;
  } catch (error) {
    console.log('the game can\'t be kept now: ' + error);
    changed.forEach(([, node ]) => node.hasChanged = true);  // the next save tries again
    const opened = error?.name == 'InvalidStateError' && await OpenKeptFiles().catch(() => null);
    if (opened) UseNewDatabase(opened);
    else if (isProgress) keptFiles.isFailing = true;
  }
}
