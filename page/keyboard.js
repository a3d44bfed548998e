// While the game wants text, a line of the page lies above the phone's keyboard. So suggestions, other scripts and the
// clipboard work as everywhere on that phone. The game moves up until its own field ends there: what stands above that,
// such as the chat's newest messages, stays in sight.
const typed = at('typed');

let isComposing = false;  // a word that the keyboard may still change as a whole
let isAtRest = true;      // nothing is typed, and the game is in its place

function FollowField() {
  const place = Module._FieldText();
  if (!place && isAtRest) return;  // as in most frames: to look at the page takes time
  isAtRest = false;
  const text = place && UTF8ToString(place);
  // The game takes no more than fits, and another field may have been touched.
  if (place && (typed.hidden || !isComposing) && typed.value != text) typed.value = text;
  if (!place != typed.hidden) {
    typed.hidden = !place;
    if (!place) return typed.blur();
    typed.inputMode = Module._IsFieldForNumbers() ? 'numeric' : 'text';
    typed.focus();  // an iPhone shows its keyboard only when this happens within a touch
  }
  PlaceLine();
}

let fingers = 0;
for (const kind of [ 'touchstart', 'touchend', 'touchcancel' ])
  addEventListener(kind, ({touches}) => fingers = touches.length, true);

function PlaceLine() {
  const {canvas} = Module, {style} = canvas;
  if (typed.hidden) {
    if (fingers) return;  // what one is on stays under it
    style.transform = '';
    isAtRest = true;
    return;
  }
  const {offsetTop, offsetHeight} = canvas, seen = visualViewport;  // the browser lays the page out to tell them
  const top = seen.offsetTop + seen.height - typed.offsetHeight, end = offsetTop + offsetHeight * Module._FieldEnd();
  typed.style.top = top + 'px';
  style.transform = `translateY(${Math.min(0, top - end)}px)`;
}

typed.addEventListener('compositionstart', () => isComposing = true);
typed.addEventListener('compositionend', () => isComposing = false);
typed.addEventListener('input', () => Module.ccall('TakeFieldText', null, ['string'], [typed.value]));
typed.addEventListener('keydown', event => {
  event.stopPropagation();  // the game would take it, too
  if (event.key == 'Enter' && !event.isComposing) Module._EnterField();
  if (event.key == 'Escape') Module._LeaveField();
});
for (const kind of [ 'keyup', 'keypress' ]) typed.addEventListener(kind, event => event.stopPropagation());
typed.addEventListener('blur', () => document.hidden || Module._LeaveField());
