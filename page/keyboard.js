// While the game wants text, a line of the page lies above the phone's keyboard. So suggestions, other scripts and the
// clipboard work as everywhere on that phone.
const typed = at('typed');

function FollowField() {
  const place = Module._FieldText(), isOpen = !typed.hidden;
  if (!place == !isOpen) return;
  typed.hidden = !place;
  if (!place) return typed.blur();
  typed.value = UTF8ToString(place);
  typed.inputMode = Module._IsFieldForNumbers() ? 'numeric' : 'text';
  typed.focus();  // an iPhone shows its keyboard only when this happens within a touch
  PlaceLine();
}

function PlaceLine() {
  const seen = window.visualViewport;
  typed.style.top = seen.offsetTop + seen.height - typed.offsetHeight + 'px';
}
visualViewport.addEventListener('resize', PlaceLine);
visualViewport.addEventListener('scroll', PlaceLine);

typed.addEventListener('input', () => Module.ccall('TakeFieldText', null, ['string'], [typed.value]));
typed.addEventListener('keydown', event => {
  event.stopPropagation();  // the game would take it, too
  if (event.key == 'Enter' && !event.isComposing) Module._EnterField();
  if (event.key == 'Escape') Module._LeaveField();
});
for (const kind of [ 'keyup', 'keypress' ]) typed.addEventListener(kind, event => event.stopPropagation());
typed.addEventListener('blur', () => document.hidden || Module._LeaveField());
