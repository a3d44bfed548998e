/*
 * Keeps each ball's body and picture together, feeds new balls in one by one and runs a play from
 * the shake to the payment. New balls pass through waiting into the basin and turn solid a second
 * later. A play shakes them, sinks one at the gate, pays and saves, and only then shows the prize.
 * Balls still waiting count and are saved like the others, so an interruption loses none. A taken
 * ball stays in the deque, and its slot serves a later one.
 */
#include "events/pool_party/pool_machine.h"

#include "core/event_dispatcher.h"
#include "core/ids/event_id.h"
#include "core/ui/ui_manager.h"
#include "data/records/user_event_data.h"
#include "data/user_data.h"
#include "engine/base/json_text.h"
#include "engine/ui/input.h"
#include "engine/ui/widget_sound.h"
#include "events/pool_party/pool_party_rules.h"
#include "events/shared/event_screen.h"
#include "startup/net/server_copy.h"
#include "views/cells/cell_reward.h"

COMPONENT(PoolMachine)

namespace {
constexpr float kCanvasUnits = 100;  // in a world unit
constexpr std::size_t kFewestToShake = 3;

Vec2 PlaceInBasin(const Object& point) { return point.position * (1 / kCanvasUnits); }
}  // namespace

void PoolMachine::OnEnable() {
  Listen(EventID::SummerPoolAddedBall, *this, [this](const std::vector<PoolBallType>& types) {
    DebugCustom::Log("OnReceiveNewBalls=" + ToText(types));
    Start(RoutineAddBalls(types));
  });
  // Leaving the app only writes the board into the player's record; it asks for no save and sends
  // nothing to the server.
  AppLeft().Connect(*this, [this] { SaveProgression(false); });
}

void PoolMachine::OnPhysicsStep() {
  // The world moves first, so the pictures show the places of this very step.
  basin.Step(Time::step);
  for (PoolBall& ball : balls) {
    // Balls that are falling in or sinking out may pass the glass, and the check would throw them
    // back.
    if (ball.isCreateDone && !ball.isTaken) ball.rigid.CheckOutPool();
    ball.picture->position = ball.rigid.Position() * kCanvasUnits;
    ball.picture->angle = ball.rigid.Angle();
  }
}

// ---- its balls
std::vector<PoolMachine::PoolBall*> PoolMachine::Remaining() {
  // The pointers stay good while balls are added, because a deque does not move its elements when
  // it grows at the end.
  std::vector<PoolBall*> remaining;
  for (PoolBall& ball : balls)
    if (!ball.isTaken) remaining.push_back(&ball);
  return remaining;
}

std::vector<PoolBallType> PoolMachine::GetRemainingBalls() const {
  std::vector<PoolBallType> types;
  for (const PoolBall& ball : balls)
    if (!ball.isTaken) types.push_back(ball.type);
  // Remaining() leaves these out, since they have no body yet, but they take up room in the pool
  // all the same.
  types.insert(types.end(), waiting.begin(), waiting.end());
  return types;
}

void PoolMachine::SetTextRemainingBalls() {
  txRemaining->text = Format("{0}/{1}", int(GetRemainingBalls().size()), EventPoolPartyData::MAX_BALL);
  counted();
}

PoolMachine::PoolBall& PoolMachine::DropBall(PoolBallType type, Vec2 place, float angle) {
  // Being taken is not enough: a ball that still sinks has its picture shown, and RoutinePlay
  // still holds a pointer to it.
  const auto unused =
      std::ranges::find_if(balls, [](PoolBall& ball) { return ball.isTaken && !ball.picture->Shown(); });
  PoolBall& ball =
      unused != balls.end()
          ? *unused
          : balls.emplace_back(PoolBall{basin.AddBall(), Object::Instantiate("cells/pool_ball", &*groupBalls)});
  // Keeps the body and the picture and sets both flags back to false.
  ball = {.rigid = ball.rigid, .picture = ball.picture, .type = type};
  ball.rigid.Drop(place, angle);
  ball.picture->Get<Image>().sprite = Format("pool/ball_{0}", int(type));
  ball.picture->position = place * kCanvasUnits;
  ball.picture->Show();
  return ball;
}

void PoolMachine::LoadProgression() {
  for (const PoolBallData& saved : User().events.Of<UserEventPoolParty>().boardProgression) {
    // A saved number outside the known types becomes the nearest valid one.
    const auto type = PoolBallType(std::clamp(saved.type, 0, int(PoolBallType::Rainbow)));
    PoolBall& ball = DropBall(type, {saved.posX, saved.posY}, saved.rotZ);
    // Drop leaves a ball passing through everything; a saved one already lies in the glass, so it
    // has to collide at once.
    ball.rigid.MakeSolid();
    ball.isCreateDone = true;
  }
  SetTextRemainingBalls();
}

void PoolMachine::SaveProgression(bool isSaveToServer) {
  const EventScreen* screen = object.FindAbove<EventScreen>();
  if (screen && screen->IsOutdated()) return;  // the new run begins without balls
  DebugCustom::Log("[Pool] SaveProgression");
  std::vector<PoolBallData> saved;
  for (const PoolBall* ball : Remaining())
    saved.push_back({int(ball->type), ball->rigid.Position().x, ball->rigid.Position().y, ball->rigid.Angle()});
  // They have no place yet and get one in the upper half. The farthest, 1.5 across and 2 up, is
  // 2.5 from the middle and so within the glass.
  for (const PoolBallType type : waiting) saved.push_back({int(type), looks.Range(-1.5f, 1.5f), looks.Range(0, 2)});
  User().events.Of<UserEventPoolParty>().boardProgression = saved;
  User().events.Of<UserEventPoolParty>().MarkChanged();
  if (!isSaveToServer) return;
  User().Save(true);
  ServerCopy::SaveDataToServer(true);
}

// ---- new balls
void PoolMachine::FillPool() {
  const std::vector<PoolBallType> types = PoolPartyRules::BallsToFill(GetRemainingBalls());
  if (!types.empty()) Start(RoutineAddBalls(types));
}

// The types come by value because the routine outlives the call that started it.
Routine PoolMachine::RoutineAddBalls(std::vector<PoolBallType> types) {
  constexpr float kBetweenBalls = .05f, kFalling = 1;
  const std::shared_ptr running = move;
  UIManager::Instance()->ActiveShield(true);
  // If two of these routines overlap they share the queue, and each goes on until it is empty.
  waiting.insert(waiting.end(), types.begin(), types.end());
  SaveProgression(false);  // a mission's balls are the player's from now on
  while (!waiting.empty()) {
    const PoolBallType type = waiting.front();
    waiting.pop_front();
    Vec2 place = PlaceInBasin(*topPoint) + Vec2{0, .5f};
    // A rainbow ball falls straight from the top point; the others are spread from side to side.
    if (type != PoolBallType::Rainbow) place.x = chance.Range(-1.5f, 1);
    // DropBall runs now, while the capture is made; only the body of the lambda waits for the ball
    // to fall in.
    After(kFalling, [&ball = DropBall(type, place, chance.Range(-90, 90))] {
      ball.rigid.MakeSolid();
      ball.isCreateDone = true;
    });
    co_await Seconds(kBetweenBalls);
  }
  rested();
  SetTextRemainingBalls();
  // Long enough for the last of these balls to turn solid before the board is saved: ten balls
  // wait .5 + 1 seconds.
  co_await Seconds(float(types.size()) * kBetweenBalls + kFalling);
  UIManager::Instance()->ActiveShield(false);
  SaveProgression(true);
}

// ---- a play
void PoolMachine::Play() { Start(RoutinePlay()); }

// It is the same one each time, so nobody ends the game to shake for a better one.
void PoolMachine::GiveOwedBall() {
  const std::vector<PoolBall*> remaining = Remaining();
  // The number of draws is the seed, so a restart gives the same index. It fits the same ball
  // because the board is saved and loaded in one order.
  Random choice(std::uint64_t(int(User().events.Of<UserEventPoolParty>().totalDraws)));
  // An empty glass gives null, and the routine then finds no ball and pays nothing.
  Start(RoutinePlay(remaining.empty() ? nullptr : remaining[std::size_t(choice.Index(int(remaining.size())))]));
}

Routine PoolMachine::RoutinePlay(PoolBall* ball) {
  const std::shared_ptr running = move;
  if (!ball) {
    UIManager::Instance()->ActiveShield(true);
    // One or two balls are not shaken; NextBall draws lots between them.
    if (Remaining().size() >= kFewestToShake) co_await RoutineRoll();
    UIManager::Instance()->ActiveShield(false);
    ball = NextBall();
  }
  if (ball) {
    // Taken first, so that the save below leaves it out. The prize is paid and saved before the
    // animation, so closing the game during the wait neither loses the prize nor brings the ball
    // back.
    ball->isTaken = true;
    ball->rigid.Sink(PlaceInBasin(*gatePoint) + Vec2{0, .35f});
    const PoolBallPrize prize = PoolPartyRules().PayBall(ball->type);
    SaveProgression(true);
    SetTextRemainingBalls();

    co_await Seconds(1);
    // A lottery number is handed to whoever listens; any other prize is shown here.
    if (prize.lotteryNumber > 0)
      lotteryDrawn(prize.lotteryNumber);
    else
      ShowRewards(prize.rewards);
    fxWaterSplash->Hide();
    fxWaterSplash->position = ball->picture->position;
    fxWaterSplash->Show();
    PlayWidgetSound("sfx_splash");
    // Once the picture is hidden DropBall may reuse the slot, so the body is put away right after
    // it with no wait in between.
    ball->picture->Hide();
    ball->rigid.Remove();
  }
  // Also reached when there was no ball, so listeners are not left waiting.
  rested();
}

Routine PoolMachine::RoutineRoll() {
  constexpr int kPushes = 3;
  constexpr float kBetweenPushes = 1.2f, kOffCentre = .2f;
  const std::vector<PoolBall*> shaken = Remaining();
  // A crowded glass gets stronger pushes and some torque, since the balls hold each other in
  // place.
  const bool areMany = shaken.size() > 10;
  for (int push = 0; push < kPushes; ++push) {
    for (PoolBall* ball : shaken) {
      // The upward part runs from 0 to 1, so a push never drives a ball down.
      const Vec2 way{chance.Range(-1, 1), chance.Unit()};
      const Vec2 point = ball->rigid.Position() + chance.InCircle() * kOffCentre;
      const float strength = areMany ? chance.Range(100, 200) : chance.Range(40, 70);
      ball->rigid.Push(way * strength, point, areMany ? chance.Range(10, 30) : 0);
    }
    PlayWidgetSound(sfxPlay);
    co_await Seconds(kBetweenPushes);
  }
  // Together with the pushes a shake takes 5.6 seconds, or 6.6 with five balls or fewer.
  co_await Seconds(shaken.size() > 5 ? 2 : 3);  // they come to rest
}

PoolMachine::PoolBall* PoolMachine::NextBall() {
  const std::vector<PoolBall*> remaining = Remaining();
  if (remaining.empty()) return nullptr;
  // These were not shaken, so the nearest would be known beforehand; chance decides instead.
  if (remaining.size() < kFewestToShake) return remaining[std::size_t(chance.Index(int(remaining.size())))];
  const Vec2 gate = PlaceInBasin(*gatePoint);
  return std::ranges::min(remaining, {}, [gate](PoolBall* ball) { return (ball->rigid.Position() - gate).Length(); });
}
