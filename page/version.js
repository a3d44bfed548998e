// Over https the game stays on the phone. A new version comes while the old one is played, and begins with the next start.
const phoneKeeps = navigator.serviceWorker;

// True: this is the newest version that is there.
async function IsNewest() {
  const kept = await phoneKeeps?.getRegistration().catch(() => null);  // refused where nothing may be kept
  if (!kept?.waiting || !phoneKeeps.controller || !await isAlone) return true;
  phoneKeeps.addEventListener('controllerchange', PlayHere);
  kept.waiting.postMessage('take over');
  return false;
}

const KeepOnPhone = () => phoneKeeps?.register('service_worker.js').catch(error => console.log('not kept on the phone: ' + error));
