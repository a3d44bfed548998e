// What the game asks of the browser. The page's own half is page/.
addToLibrary({
  // ---- frames
  TellFrame : () => Module.onFrame(),
  TellEnd : () => Module.onEnd(),
  ShareOfBar : () => Module.shareOfBar?.() ?? 0,  // playthroughs have no page
  Speak : language => Module.speak?.(UTF8ToString(language)),
  Speak__deps : [ '$UTF8ToString' ],

  // ---- what is made beside the game
  HasWorker : () => !!Module.worker,
  AskWorker : (kind, order) => Module.worker.postMessage([ UTF8ToString(kind), UTF8ToString(order) ]),
  AskWorker__deps : [ '$UTF8ToString' ],
  EndWorker : () => Module.endWorker(),

  // ---- sound: pieces are mixed ahead, further when frames come late, so that none of them does
  $sound : {context : null, filled : 0, pause : 0, next : 0, ahead : 0, gaps : 0, pieces : [], count : 0},
  FillSound : () => {
    const {context} = sound, most = .3;
    if (!context || context.state != 'running') return;
    const now = context.currentTime;
    if (sound.next < now) {
      if (sound.next > 0) ++sound.gaps, sound.ahead = Math.min(sound.ahead * 1.5, most);
      sound.next = now + .01;
    }
    // The longest from frame to frame. A scene that loads takes longer, but is no reason to sound late ever after.
    sound.pause = Math.min(Math.max(now - sound.filled, sound.pause * .999), .1);
    sound.filled = now;
    sound.ahead = Math.max(sound.pause + .03, sound.ahead - .0005);
    const frames = sound.pause < .025 ? 2048 : 4096;  // each piece is work for the browser: half as many on slow phones
    while (sound.next < now + sound.ahead) {
      const left = _MixPiece(frames) >> 2, right = left + frames;
      const place = sound.count++ % 16;  // what lay there has ended long ago
      if (sound.pieces[place]?.length != frames) sound.pieces[place] = context.createBuffer(2, frames, sound.rate);
      const piece = sound.pieces[place];
      piece.copyToChannel(HEAPF32.subarray(left, right), 0);
      piece.copyToChannel(HEAPF32.subarray(right, right + frames), 1);
      const source = context.createBufferSource();
      source.buffer = piece;
      source.connect(context.destination);
      source.start(sound.next);
      sound.next += frames / sound.rate;
    }
  },
  FillSound__deps : [ '$sound' ],
  // Browsers allow it from the first touch on, and phones stop it for a call.
  $BeginSound : () => {
    sound.context ||= new AudioContext({sampleRate : sound.rate});
    if (sound.context.state != 'running') sound.context.resume().catch(() => {});
  },
  $BeginSound__deps : [ '$sound' ],
  OpenSound : rate => {
    sound.rate = rate;
    for (const event of [ 'touchend', 'pointerup', 'keydown' ]) addEventListener(event, BeginSound, true);
    if (sound.context) BeginSound();
  },
  OpenSound__deps : [ '$BeginSound' ],
  CloseSound : () => {
    for (const event of [ 'touchend', 'pointerup', 'keydown' ]) removeEventListener(event, BeginSound, true);
    if (sound.context) sound.context.suspend().catch(() => {});  // he may leave the page before that is done
    sound.next = 0;
  },
  CloseSound__deps : [ '$BeginSound' ],

  // ---- words of languages without blanks, in bytes
  FindWordStarts : (language, text, size, starts) => {
    if (!Intl.Segmenter) return 0;
    const words = new Intl.Segmenter(UTF8ToString(language), {granularity : 'word'}).segment(UTF8ToString(text, size));
    let count = 0, place = 0;
    for (const {segment} of words) {
      HEAP32[(starts >> 2) + count++] = place;
      place += lengthBytesUTF8(segment);
    }
    return count;
  },
  FindWordStarts__deps : [ '$UTF8ToString', '$lengthBytesUTF8' ],

  // ---- fonts for what the game has no letters for
  FetchFont : (sign, size, language) => FetchFont(UTF8ToString(sign, size), UTF8ToString(language)),
  FetchFont__deps : [ '$UTF8ToString' ],
  FetchLanguage : language => FetchLanguage(UTF8ToString(language)),
  FetchLanguage__deps : [ '$UTF8ToString' ],

  // ---- copied text; the newer way needs https
  CopyText : text => {
    const copied = UTF8ToString(text);
    const copyOld = () => {
      const line = document.body.appendChild(document.createElement('textarea'));
      line.value = copied;
      line.select();
      document.execCommand('copy');
      line.remove();
    };
    navigator.clipboard ? navigator.clipboard.writeText(copied).catch(copyOld) : copyOld();
  },
  CopyText__deps : [ '$UTF8ToString' ],

  // ---- how long it keeps what a page has stored; only iPhones and iPads tell `standalone`
  IsInIphonesBrowser : () => globalThis.navigator?.standalone === false,
  HasHttps : () => globalThis.isSecureContext,

  // ---- requests
  $openFetches : {},
  StartFetch : (id, method, address, headers, body, size) => {
    const abort = openFetches[id] = new AbortController();
    const named = UTF8ToString(headers).split('\n').filter(Boolean).map(line => line.split('\t'));
    const request = {method : UTF8ToString(method), headers : named, signal : abort.signal, credentials : 'omit'};
    if (size > 0) request.body = HEAPU8.slice(body, body + size);
    SendRequest(UTF8ToString(address), request)
        .catch(error => [ 0, new TextEncoder().encode(String(error)) ])
        .then(([ status, bytes ]) => {
          if (!(id in openFetches)) return;
          delete openFetches[id];
          const place = _malloc(bytes.length || 1);
          HEAPU8.set(bytes, place);
          _EndFetch(id, status, place, bytes.length);
          _free(place);
        });
  },
  StartFetch__deps : [ '$openFetches', '$UTF8ToString' ],
  EndFetchEarly : id => {
    if (openFetches[id]) openFetches[id].abort();
    delete openFetches[id];
  },
  EndFetchEarly__deps : [ '$openFetches' ],

  // ---- playthroughs: tests/page/fellmarch
  TellPlaytest : line => Module.tellPlaytest(UTF8ToString(line)),
  TellPlaytest__deps : [ '$UTF8ToString' ],
  HearPlaytest : () => {
    const line = Module.hearPlaytest();
    return line == null ? 0 : stringToNewUTF8(line);
  },
  HearPlaytest__deps : [ '$stringToNewUTF8' ],
});
