// Two games would overwrite each other's progress: only one tab plays. Another one says so. It goes on as soon as that one
// is closed, or when he wants to play there: then that one saves all, and says so in its turn.
const kTakesOver = 'takes over', takesOver = window.name == kTakesOver;  // a tab's name outlives another start
window.name = '';
function PlayHere() {
  window.name = kTakesOver;
  StartAgain();
}

const tabs = {others : null, plays : false};
async function BeAlone() {
  tabs.others = new BroadcastChannel('fellmarch');
  tabs.others.addEventListener('message', ({data}) => {
    if (tabs.plays && data == 'who plays?') tabs.others.postMessage('plays');
    if (tabs.plays && data == 'give way') GiveWay();
  });
  tabs.plays = await (navigator.locks ? TakeLock() : AskAround());
  if (!tabs.plays) AwaitTurn();
  return tabs.plays;
}
function AwaitTurn() {
  waits = true;
  Say(Localize("Fellmarch is open in another tab."), Localize("Play"), PlayHere);
}
function IsAnswered(question, answer, patience) {  // milliseconds
  return new Promise(done => {
    tabs.others.addEventListener('message', ({data}) => data == answer && done(true));
    tabs.others.postMessage(question);
    setTimeout(done, patience, false);
  });
}
const SendAway = () => IsAnswered('give way', 'has left', 5000);  // a tab that sleeps says nothing, and has saved before

async function GiveWay() {
  tabs.plays = false;
  // A hidden one has saved all. It may sleep: what it began to write would never end, and hold the database up for all.
  await (document.hidden ? keptFiles.writing : SaveAll());
  tabs.others.postMessage('has left');
  LeaveToAnother();
}
async function SaveAll() {
  if (frames.count && at('cover').hidden) Module._HideGame();
  await KeepFiles();
  if (keptFiles.isFailing) NoteLastMoment();
}

async function TakeLock() {
  const Ask = how => new Promise((done, fail) => navigator.locks.request('fellmarch', how, lock => {
    done(!!lock);
    return lock && new Promise(() => {});
  }).catch(error => tabs.plays ? GiveWay() : fail(error)));  // taken over while this tab slept
  if (await Ask({ifAvailable : true})) return true;
  if (takesOver) {
    await SendAway();
    return Ask({steal : true});
  }
  navigator.locks.request('fellmarch', () => {}).then(UntilSeen).then(StartAgain);
  return false;
}
// A forgotten tab must not take his place while he looks at another one.
const UntilSeen = () => new Promise(done => {
  document.hidden ? document.addEventListener('visibilitychange', done, {once : true}) : done();
});

// Without https there are no locks.
async function AskAround() {
  const DoesAnotherPlay = () => IsAnswered('who plays?', 'plays', 1000), kAgain = 3000;
  if (takesOver) {
    tabs.plays = true;  // for whoever asks meanwhile
    await SendAway();
    return true;
  }
  if (!await DoesAnotherPlay()) return true;
  const asking = setInterval(async () => {
    if (document.hidden || await DoesAnotherPlay()) return;
    clearInterval(asking);  // each further start would break off the one before
    StartAgain();
  }, kAgain);
  return false;
}

const isAlone = BeAlone().catch(error => {  // false: another one plays
  if (error.name != 'SecurityError') throw error;
  return true;  // nothing may be kept, so nothing can be overwritten
});
