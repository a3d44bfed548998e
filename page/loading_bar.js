// The bar while the game comes. It follows the bytes; how many there are the build tells, as browsers know only the
// length of packed files. Where it ends, the bar on the game's title goes on.
const bar = {kShare : .5, come : 0, all : Object.values(sizes).reduce((sum, size) => sum + size)};
const Loaded = () => bar.kShare * Math.min(1, bar.come / bar.all);

async function FetchSeen(name) {
  const answer = await fetch(files[name]);
  Follow(answer.clone().body.getReader()).catch(() => {});  // who wants the file hears what is wrong with it
  return answer;
}
async function Follow(pieces) {
  for (let piece; !(piece = await pieces.read()).done;) {
    bar.come += piece.value.length;
    at('loaded').firstChild.style.width = 100 * Loaded() + '%';
  }
}
