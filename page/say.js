// What a player reads before the game itself can tell him.
const at = id => document.getElementById(id);

// Covers the game. With a button it asks for a tap.
function Say(text, button = '', act = null) {
  at('cover').hidden = false;
  at('loaded').hidden = true;
  at('says').textContent = text;
  at('goOn').hidden = !button;
  at('goOn').textContent = button;
  at('goOn').onclick = act;
}
const StartAgain = () => location.reload();
