// Left and right of the game a wide screen shows how its edges go on, softer and darker the further out.
const kRows = 96;                     // few, so that the browser blurs them
const kSidesEvery = 8;                // frames: some phones take a while to read what their card has drawn
const kEdge = 3;                      // pixels of the game's picture
const sides = ['left', 'right'].map(name => {
  const side = document.createElement('canvas');
  side.className = `side ${name}`;
  side.width = 1;
  side.height = kRows;
  at('canvas').after(side);
  return side;
});

// Within the frame: afterwards the browser has taken the picture.
function ShowSides() {
  const game = at('canvas'), width = game.height * 9 / 16, beside = (game.width - width) / 2;
  if (beside < 1 || frames.count % kSidesEvery) return;
  [beside + 1, beside + width - kEdge - 1].forEach((x, i) => {
    sides[i].getContext('2d').drawImage(game, x, 0, kEdge, game.height, 0, 0, 1, kRows);
  });
}
