// The game's files lie in memory. Those in these folders are kept in the browser's database, and lie there again at the
// next start.
const keptFolders = ['/libsdl', '/home/web_user/.cache'];  // the player's progress, painted sprites
const keptFiles = {
  database : null, written : new Map(), writing : null, count : 0, isWanted : false, isFailing : false, hasRoom : true,
};

// Each write is signed. A phone may put a tab to sleep, even while it loads, and wake it after another one has played.
const kSignature = 'signature';
let signatures = [];  // one of them is in the database now

const Answer = asked => new Promise((done, fail) => {
  asked.onsuccess = () => done(asked.result);
  asked.onerror = () => fail(asked.error);
});

// A database may hang without a word. Only what a phone is awake counts.
class Hangs extends Error {}
function InTime(work) {
  const kPatience = 10;  // seconds
  let passed = 0, clock;
  const late = new Promise((_, fail) => {
    clock = setInterval(() => ++passed < kPatience || fail(new Hangs('no answer')), 1000);
  });
  return Promise.race([ work, late ]).finally(() => clearInterval(clock));
}

function OpenKeptFiles() {
  const asked = indexedDB.open('fellmarch', 1);
  asked.onupgradeneeded = () => asked.result.createObjectStore('files');
  return InTime(Answer(asked));
}
function Begin(database, ...how) {
  keptFiles.open = database.transaction('files', ...how);
  return keptFiles.open.objectStore('files');
}
const AllIn = folder => IDBKeyRange.bound(folder + '/', folder + '0');  // the sign that follows a slash

function* FilesIn(folder, {contents} = FS.lookupPath(folder).node) {
  for (const [name, node] of Object.entries(contents)) {
    if (FS.isDir(node.mode)) yield* FilesIn(folder + '/' + name, node);
    else yield [ folder + '/' + name, node ];
  }
}

async function BringBackFiles() {
  keptFolders.forEach(folder => FS.mkdirTree(folder));
  NoticeChanges();
  const database = await OpenKeptFiles();
  for (const folder of keptFolders) await InTime(BringBack(database, folder));
  TakeLastMoment();
  keptFiles.database = database;  // only now: who has not read all must not write
}
async function BringBack(database, folder) {
  const files = Begin(database), all = AllIn(folder);
  const asked = [ files.get(kSignature), files.getAllKeys(all), files.getAll(all) ];
  const [signature, names, contents] = await Promise.allSettled(asked.map(Answer));
  if (folder == keptFolders[0]) {
    if (contents.reason) throw contents.reason;
    signatures = [ signature.value ?? '' ];
  }
  names.value?.forEach((name, i) => {
    keptFiles.written.set(name, null);
    if (!contents.value) return;  // pictures that can't be read are painted anew
    FS.mkdirTree(name.slice(0, name.lastIndexOf('/')));
    FS.writeFile(name, contents.value[i], {canOwn : true});
    const {node} = FS.lookupPath(name);
    node.changes.clear();
    keptFiles.written.set(name, node);
  });
}

// ---- what has changed: the pieces of each file, and how many writes had begun before
const kPiece = 16384;  // bytes, as large as a page of SQLite

function NoteChange(node, from, to) {
  node.changes ??= new Map();
  for (let i = Math.floor(from / kPiece); i * kPiece < to; ++i) node.changes.set(i, keptFiles.count);
}

// SQLite asks for fsync when a save must not be lost any more. Once it fails, the game says so and tries again.
function NoticeChanges() {
  const {file} = MEMFS.ops_table, {write} = file.stream, {setattr} = file.node;
  file.stream.write = (stream, bytes, offset, length, place, ...more) => {
    NoteChange(stream.node, place, place + length);
    return write(stream, bytes, offset, length, place, ...more);
  };
  file.node.setattr = (node, change) => {
    const {size} = change, before = node.usedBytes;
    if (size !== undefined) NoteChange(node, Math.min(size, before), Math.max(size, before));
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
    const [progress, painted] = keptFolders;
    await KeepFolder(progress);
    if (keptFiles.hasRoom) await KeepFolder(painted);
  }
  keptFiles.writing = null;
}

// Writes what has changed in it, all or, after a kill or on a full disk, nothing.
async function KeepFolder(folder, isSecondTry = false) {
  const {database, written} = keptFiles, present = new Map(FilesIn(folder)), isProgress = folder == keptFolders[0];
  const changed = [...present].filter(([ name, node ]) => node.changes?.size || written.get(name) != node);
  const gone = [...written.keys()].filter(name => name.startsWith(folder) && !present.has(name));
  if (!database || !changed.length && !gone.length && !isProgress) return;
  const count = keptFiles.count++, signature = String(Math.random());
  try {
    const files = Begin(database, 'readwrite', {durability : 'strict'}), {transaction} = files;
    files.get(kSignature).onsuccess = ({target}) => {
      if (target.result && !signatures.includes(target.result)) LeaveToAnother();
    };
    files.put(signature, kSignature);
    for (const [name, node] of changed) files.put(MEMFS.getFileDataAsTypedArray(node).slice(), name);
    for (const name of gone) files.delete(name);
    signatures.push(signature);
    await InTime(new Promise((done, fail) => {
      transaction.oncomplete = done;
      transaction.onabort = () => fail(transaction.error);
    }));
    signatures = [ signature ];
    for (const [name, node] of changed) {
      written.set(name, node);
      node.changes?.forEach((when, piece) => when > count || node.changes.delete(piece));
    }
    gone.forEach(name => written.delete(name));
    if (isProgress) keptFiles.isFailing = false;
  } catch (error) {
    console.log(`${folder} can't be kept now: ${error}`);
    EndOpen();
    if (!isProgress) keptFiles.hasRoom = false;  // they are painted anew at the next start
    else if (!isSecondTry && await Mend(error)) await KeepFolder(folder, true);
    else TryLater();
  }
}
function TryLater() {
  const kPause = 5000;  // milliseconds; the next save doesn't wait for it
  keptFiles.isFailing = true;
  clearTimeout(keptFiles.later);
  keptFiles.later = setTimeout(KeepFiles, kPause);
}
function EndOpen() {
  try {
    keptFiles.open?.abort();
  } catch {}  // it has ended
}
function LeaveDatabase() {
  keptFiles.database = null;  // nothing more begins
  EndOpen();
}
// Another tab plays on. What this one still did would be lost, so his server must not hear of it either.
function LeaveToAnother() {
  keptFiles.isOfAnother = true;
  LeaveDatabase();
  StartAgain();
}

// True: a second try may help.
async function Mend(error) {
  if (error?.name == 'QuotaExceededError') return DropPainted();
  if (error?.name != 'InvalidStateError') return false;
  try {
    Begin(keptFiles.database);
    return true;  // it is open: Firefox refuses the first write after one that had no room
  } catch {
    return OpenAnew();
  }
}
async function DropPainted() {
  const painted = keptFolders[1], {written} = keptFiles;
  keptFiles.hasRoom = false;
  try {
    await InTime(Answer(Begin(keptFiles.database, 'readwrite').delete(AllIn(painted))));
  } catch {
    return false;
  }
  for (const name of [...written.keys()]) name.startsWith(painted) && written.delete(name);
  return true;
}
// Some phones close it while they sleep, and players may have emptied it.
async function OpenAnew() {
  const database = await OpenKeptFiles().catch(() => null);
  if (!database || !keptFiles.database) return false;
  keptFiles.database = database;
  for (const name of keptFiles.written.keys()) keptFiles.written.set(name, null);  // all of them are written anew
  return true;
}

// ---- the last moment
// What a page writes to the database while it is left may not get there, and in WebKit it holds up the next start for
// ever. So what the database lacks goes where a page can write at once, and the next start takes it from there.
const AsText = bytes => btoa(Array.from(bytes, byte => String.fromCharCode(byte)).join(''));
const AsBytes = text => Uint8Array.from(atob(text), letter => letter.charCodeAt(0));

function NoteLastMoment() {
  if (!keptFiles.database) return;
  const files = [...FilesIn(keptFolders[0])].map(([ name, node ]) => {
    const bytes = MEMFS.getFileDataAsTypedArray(node);
    const PieceAt = i => [i, AsText(bytes.subarray(i * kPiece, (i + 1) * kPiece))];
    if (keptFiles.written.get(name) != node) NoteChange(node, 0, bytes.length);
    return {name, size : bytes.length, pieces : [...node.changes?.keys() ?? []].map(PieceAt)};
  });
  try {
    localStorage.lastMoment = JSON.stringify({follows : signatures, files});
  } catch (error) {
    console.log('the last moment can\'t be kept: ' + error);
  }
}
function TakeLastMoment() {
  const {follows, files} = JSON.parse(localStorage.lastMoment ?? '{"follows": []}');
  if (!follows.includes(signatures[0])) return;  // it has got there, or another tab has played since
  const names = new Set(files.map(({name}) => name));
  for (const [name] of [...FilesIn(keptFolders[0])])
    if (!names.has(name)) FS.unlink(name);
  for (const {name, size, pieces} of files) {
    FS.mkdirTree(name.slice(0, name.lastIndexOf('/')));
    if (!keptFiles.written.has(name)) FS.writeFile(name, '');
    FS.truncate(name, size);
    const file = FS.open(name, 'r+');
    for (const [i, text] of pieces) FS.write(file, AsBytes(text), 0, AsBytes(text).length, i * kPiece);
    FS.close(file);
  }
}
