// Left and right of the game a wide screen shows how its edges go on, softer and darker the further out.
const kLines = 12, kRead = 96;  // so few that nothing at the edge is seen there, only its light
const NewCanvas = (width, height, className = '') => Object.assign(document.createElement('canvas'), {width, height, className});
const shownLately = NewCanvas(kRead, kRead), small = shownLately.getContext('2d');
const sides = ['side', 'side right'].map(name => NewCanvas(1, kLines, name));
at('canvas').after(...sides);
let sidesDue = 0, besideBefore;

// Within the frame: afterwards the browser has taken the picture.
function ShowSides() {
  const kRest = 150, kMost = 1 / 20;  // milliseconds, and the share of the time that it may take
  const game = Module.canvas, beside = Module._SideWidth();
  if (beside != besideBefore) {  // turned, or another scene
    document.body.style.setProperty('--side', `${100 * beside / game.width}vw`);
    besideBefore = beside;
    for (const side of sides) side.hidden = beside < 1;  // else the browser lays them over each picture of a phone, too
    sidesDue = 0;
  }
  if (beside < 1) return;
  const begun = performance.now(), width = game.width - 2 * beside;
  if (begun < sidesDue) return;
  small.drawImage(game, beside, 0, width, game.height, 0, 0, kRead, kRead);  // once for both
  for (let size = kRead; size > kLines; size /= 2)  // by halves, or most of it would be skipped
    small.drawImage(shownLately, 0, 0, size, size, 0, 0, size / 2, size / 2);
  sides.forEach((side, i) => side.getContext('2d').drawImage(shownLately, i * (1 - kLines), 0));
  // Some browsers take long to read what the card has drawn.
  sidesDue = begun + Math.max(kRest, (performance.now() - begun) / kMost);
}
