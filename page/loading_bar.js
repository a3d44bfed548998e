// The bar while the game comes. It follows the bytes; how many there are the build tells, as browsers know only the
// length of packed files. Where it ends, the bar on the game's title goes on.
const bar = {kShare : .5, come : 0, all : Object.values(sizes).reduce((sum, size) => sum + size)};
const Loaded = () => bar.kShare * Math.min(1, bar.come / bar.all);

// A copy of a file to look at costs a slow phone a tenth of its start. Files that it has kept come at once without one.
const areKept = !!navigator.serviceWorker?.controller;
async function FetchSeen(name) {
  const answer = await asked[name];
  if (areKept) ShowLoaded(sizes[name]);
  else Follow(answer.clone()).catch(() => {});  // who wants the file hears what is wrong with it
  return answer;
}
async function Follow(answer, take = () => {}) {
  const pieces = answer.body.getReader();
  for (let piece; !(piece = await pieces.read()).done;) {
    take(piece.value);
    ShowLoaded(piece.value.length);
  }
}
function ShowLoaded(bytes) {
  bar.come += bytes;
  ShowBar(Loaded());
}
