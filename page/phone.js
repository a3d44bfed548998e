// What makes a page feel like an app: the back key, the background, a screen that stays awake.
const kSteps = 5;  // back keys that may come before the next touch
const StepsLeft = () => history.state ?? 0;  // they outlive a reload

// The back key leaves a page unless there are steps to go back to, which count only if they were made in a touch.
function StockSteps() {
  while (StepsLeft() < kSteps) history.pushState(StepsLeft() + 1, '');
}

let wakeLock = null;
async function StayAwake() {
  if (!wakeLock || wakeLock.released) wakeLock = await navigator.wakeLock?.request('screen').catch(() => null);
}

// A phone ends a page that can't be seen without a word.
function LeaveGame() {
  keptFiles.isLeaving = true;
  try {
    Module._HideGame();  // it saves all, and tells its server
  } finally {
    keptFiles.isLeaving = false;
    NoteLastMoment();
  }
}
const IsSeen = () => frames.count && !document.hidden && keptFiles.database;  // else it has left already
// Firefox breaks off whatever a page still does once another site takes its place. Before that he may also stay.
addEventListener('beforeunload', () => {
  if (!IsSeen() || !at('cover').hidden) return;
  LeaveGame();
  Module._ShowGame();
});
addEventListener('pagehide', () => {
  if (IsSeen()) at('cover').hidden ? LeaveGame() : NoteLastMoment();
  LeaveDatabase();
});
addEventListener('pageshow', ({persisted}) => persisted && StartAgain());  // the browser had laid it aside as it was

function FollowPhone() {
  addEventListener('touchend', () => {
    Module._AnswerTouch();
    FollowField();
    StockSteps();
    StayAwake();
  });
  addEventListener('resize', () => Module._ShowAgain());
  document.addEventListener('visibilitychange', () => {
    if (document.hidden) LeaveGame();
    KeepFiles();  // when it comes back this finds out whether another tab has played, before its server hears anything
    if (!document.hidden) Module._ShowGame(), StayAwake();
  });
  // A phone that needs memory takes it from pages in the background. Their pictures can't be brought back.
  at('canvas').addEventListener('webglcontextlost', async () => {
    Module._HideGame();  // it saves all
    await KeepFiles();
    StartAgain();
  });
  addEventListener('popstate', () => Module._GoBack());
}
