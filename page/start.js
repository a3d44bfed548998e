// Starts the game. Its program, its content and the player's progress come at the same time.
const options = new URLSearchParams(location.search);
const frames = {count : 0, hasTitle : false};

const content = FetchContent();

var Module = {
  canvas : at('canvas'),
  arguments : [],
  noExitRuntime : true,  // main returns, the game goes on
  print : text => console.log(text),
  printErr : text => console.log(text),
  setStatus : () => {},
  locateFile : name => files[name],
  instantiateWasm(imports, done) {
    WebAssembly.compileStreaming(FetchSeen('fellmarch.wasm')).then(program => {
      content.then(bytes => StartWorker({files, program, content : bytes}));
      return WebAssembly.instantiate(program, imports).then(instance => done(instance, program));
    }).catch(Fail);
    return {};
  },
  preRun : [ () => {
    ENV.FELLMARCH_CONTENT = '/content';
    if (options.has('log')) ENV.FELLMARCH_LOG = '1';
    addRunDependency('files');
    const unpacked = content.then(UnpackContent);
    const fonts = [...ownFonts].map(name => BringFont(name, unpacked).catch(() => ownFonts.delete(name)));
    const kept = Promise.resolve(takesOver && isAlone).then(BringBackFiles).catch(PlayWithoutThem);
    const needed = [ isAlone, IsNewest(), kept, FindServer(), unpacked, ...fonts ];
    Promise.all(needed).then(([ alone, newest ]) => {
      if (alone && newest) removeRunDependency('files');
    }).catch(Fail);
  } ],
  onRuntimeInitialized : () => ownFonts.forEach(UseFont),
  onAbort : Fail,
  shareOfBar : () => frames.hasTitle ? 0 : Loaded(),
  speak(chosen) {
    language = chosen;
    try {
      remembered.language = chosen;
    } catch {}  // a full phone
  },
  onFrame() {
    if (!frames.count++) FollowPhone();
    // Earlier scenes only make what others need.
    if (!frames.hasTitle && UTF8ToString(Module._ShownSceneName()) == 'Login') ShowTitle();
    if (frames.hasTitle) ShowSides();
    FollowField();
  },
  endWorker() {  // then the game makes all by itself
    Module.worker?.terminate();
    Module.worker = null;
    if (frames.count) Module._WorkerIsFree();
  },
  onEnd() {
    Say(Localize("See you soon!"), Localize("Play"), StartAgain);
    KeepFiles();
    history.go(-StepsLeft() - 1);
  },
};

// Where a game server offers the page, all who come there meet on it.
async function FindServer() {
  const {isHere} = await (await fetch('server.json', {cache : 'no-cache'})).json();
  if (isHere) Module.arguments.push('--server', new URL('.', location).href.replace(/\/$/, ''));
}

function ShowTitle() {
  frames.hasTitle = true;
  at('cover').hidden = true;
  KeepOnPhone();
  navigator.storage?.persist?.();
}

async function PlayWithoutThem(error) {
  const isLeft = keptFiles.isOfAnother || !await isAlone;
  if (isLeft || error instanceof Hangs) throw error;  // they are there, and may come at the next start
  const warning = Localize("This browser keeps nothing. Whatever you win here is lost when you close the page.");
  await new Promise(goOn => Say(warning, Localize("Play"), goOn));
  Say('');
}

// Whatever the program throws out of a frame ends it.
addEventListener('error', ({error}) => {
  if (error instanceof WebAssembly.RuntimeError || error instanceof WebAssembly.Exception) Fail(error);
});

function StartWorker(itsFiles) {
  const worker = Module.worker = new Worker(files['worker.js']);
  worker.onmessage = ({data}) => {
    const place = data && Module._RoomForMade(data.length);
    if (place) HEAPU8.set(data, place);
    Module._WorkerIsFree();
  };
  worker.onerror = Module.endWorker;
  worker.postMessage(itsFiles);
}
