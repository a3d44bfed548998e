// Two games would overwrite each other's progress: only one tab plays. Whoever waits goes on as soon as that one is closed.
const isAlone = navigator.locks ? TakeLock() : AskOthers();  // false: another one plays

function TakeLock() {
  return new Promise(done => navigator.locks.request('fellmarch', {ifAvailable : true}, lock => {
    done(!!lock);
    return lock ? new Promise(() => {}) : navigator.locks.request('fellmarch', StartAgain);
  }).catch(() => done(true)));  // refused where nothing may be kept
}

// Without https there are no locks.
async function AskOthers() {
  const others = new BroadcastChannel('fellmarch'), kPatience = 1000, kAgain = 3000;  // milliseconds
  let plays = false;
  const isAnswered = () => new Promise(done => {
    others.addEventListener('message', ({data}) => data == 'plays' && done(true));
    others.postMessage('who plays?');
    setTimeout(done, kPatience, false);
  });
  others.addEventListener('message', ({data}) => data == 'who plays?' && plays && others.postMessage('plays'));
  plays = !await isAnswered();
  if (!plays) setInterval(async () => await isAnswered() || StartAgain(), kAgain);
  return plays;
}
