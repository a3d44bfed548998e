// What the game sends to its server.
const kMostOutliving = 60000;  // bytes under way that browsers let outlive a page; the save of a late player has 15,000
let bytesOutliving = 0;

// The server hears of nothing that a kill could still take back here. As the page is left there is no time to wait for
// the database, but then its last moment is noted at once.
async function SendRequest(address, request) {
  const {isLeaving, isFailing, writing} = keptFiles, size = request.body?.length ?? 0;
  await (isLeaving || isFailing ? null : InTime(writing).catch(() => {}));
  if (keptFiles.isOfAnother) throw new Error('another tab plays');
  const keepalive = (isLeaving || document.hidden) && bytesOutliving + size <= kMostOutliving;
  if (keepalive) bytesOutliving += size;
  try {
    const answer = await fetch(address, {...request, keepalive, cache : 'no-store'});  // a Wi-Fi's login page might stay there
    return [ answer.status, new Uint8Array(await answer.arrayBuffer()) ];
  } finally {
    if (keepalive) bytesOutliving -= size;
  }
}
