// Makes for the game what takes longer than a frame: large sprites and sounds. It is the same program, which never begins
// the game here.
let waiting = [];  // orders that come before the program is ready

function Make([ kind, order ]) {
  const work = Module.ccall('MakeForGame', 'number', [ 'string', 'string' ], [ kind, order ]);
  const place = work && _MadeBytes(work), bytes = work ? HEAPU8.slice(place, place + _MadeSize(work)) : null;
  postMessage(bytes, bytes ? [bytes.buffer] : []);
}

var Module = {
  noInitialRun : true,
  locateFile : name => Module.files[name],
  instantiateWasm(imports, done) {
    WebAssembly.instantiate(Module.program, imports).then(instance => done(instance, Module.program));
    return {};
  },
  preRun : [ () => {
    ENV.FELLMARCH_CONTENT = '/content';
    UnpackContent(Module.content);
  } ],
  onRuntimeInitialized() {
    waiting.forEach(Make);
    waiting = null;
  },
};

// A phone may lack the memory for a second program. Only an error tells the page so.
addEventListener('unhandledrejection', ({reason}) => { throw reason; });

onmessage = ({data}) => {
  if (Array.isArray(data)) return waiting ? waiting.push(data) : Make(data);
  Object.assign(Module, data);
  importScripts(data.files['fellmarch.js']);
};
