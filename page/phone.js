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

function FollowPhone() {
  addEventListener('touchend', () => {
    Module._AnswerTouch();
    FollowField();
    StockSteps();
    StayAwake();
  });
  document.addEventListener('visibilitychange', () => {
    document.hidden ? Module._HideGame() : Module._ShowGame();
    KeepFiles();  // when it comes back this finds out whether another tab has played
    if (!document.hidden) StayAwake();
  });
  // A phone that needs memory takes it from pages in the background. Their pictures can't be brought back.
  at('canvas').addEventListener('webglcontextlost', async () => {
    Module._HideGame();  // it saves all
    await KeepFiles();
    StartAgain();
  });
  addEventListener('popstate', () => Module._GoBack());
}
