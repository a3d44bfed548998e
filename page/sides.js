// Left and right of the game a wide screen shows how its edges go on, softer and darker the further out.
const kLines = 96;                    // few, so that the browser blurs them
const NewCanvas = (width, className = '') => Object.assign(document.createElement('canvas'), {width, height : kLines, className});
const shownLately = NewCanvas(kLines);
const sides = ['side', 'side right'].map(name => NewCanvas(1, name));
at('canvas').after(...sides);
let sidesDue = 0;

// Within the frame: afterwards the browser has taken the picture.
function ShowSides() {
  const kRest = 150, kMost = 1 / 20;  // milliseconds, and the share of the time that it may take
  const game = at('canvas'), width = game.height * 9 / 16, beside = (game.width - width) / 2, begun = performance.now();
  if (beside < 1 || begun < sidesDue) return;
  shownLately.getContext('2d').drawImage(game, beside, 0, width, game.height, 0, 0, kLines, kLines);  // once for both
  sides.forEach((side, i) => side.getContext('2d').drawImage(shownLately, i * (1 - kLines), 0));
  // Some browsers take long to read what the card has drawn.
  sidesDue = begun + Math.max(kRest, (performance.now() - begun) / kMost);
}
