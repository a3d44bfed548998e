/*
 * Shows one unit of a turn-based battle: its puppet, ring, bar, sounds, flashes and moves. Init
 * ties the figure to its unit and battle; without it OnLateFrame does nothing. From then on
 * OnLateFrame reads the unit and the battle every frame and sets place, size, drawing order, tint
 * and bar from them, so changes made elsewhere to these last only until the next frame.
 * Animations, flashes and runs are started by calls from outside, and one-shot clips fall back to
 * idle by themselves when they end.
 */
#include "battle_turnbased/combat/unit_figure_tb.h"

#include <utility>

#include "battle/projectile.h"
#include "battle_turnbased/combat/status_bar_tb.h"
#include "battle_turnbased/controller/base_mode_tb.h"
#include "core/facing.h"
#include "core/pooling_controller.h"
#include "core/ui/ui_manager.h"

COMPONENT(UnitFigureTB)

namespace {
constexpr float kFlashSeconds = .15f, kFlashStrength = .8f;
// The gap of 150 is wider than the orders added to it, so a lit unit is drawn over an unlit one:
// the lowest lit has 650, an unlit actor 560.
constexpr int kDrawnFrom = 500, kDrawnInFocus = 650;  // above the ground and the shade
// By slotIndex, 0 to 5. The steps of ten leave room for DrawInFrontOf, which adds 1.
constexpr std::array kOrderOfSlot{30, 40, 0, 10, 20, 50};
constexpr int kOrderOfActor = 60;  // nobody hides him

constexpr char kIdle[] = "idle", kHit[] = "hit", kHardHit[] = "hit_hard", kDie[] = "die", kReady[] = "ready",
               kCheer[] = "win";
}  // namespace

void UnitFigureTB::OnCreate() {
  clips = puppet->object.Get<Clips>();
  clips->ended.Connect(*this, [this](const std::string& clip) {
    // One who may revive stays visible, lying in the last pose, since the next line gives idle
    // only to the living.
    if (clip == kDie && !unit->MayRevive()) object.Hide();
    if (clip != kIdle && clip != kCheer && !unit->IsDead()) PlayAnimationIdle();
  });
  clips->marked.Connect(*this, [this](const ClipMark& mark) {
    if (mark.name == "dust") EffectController::Instance()->SpawnFx("effects/duel/dust", unit->Feet());
    if (mark.name == "scuff") EffectController::Instance()->SpawnFx("effects/duel/scuff", unit->Feet());
  });
  speaker = object.Get<Speaker>();
}

void UnitFigureTB::Init(BaseUnitTB& shown, BaseModeTB& battle) {
  unit = shown;
  mode = battle;
  ownPlace = PlaceOnField();
  puppet->mirrored = !unit->isTeamA;
  DrawByPosition();
  // Kept before any fitting: FitBetweenNeighbours multiplies this scale anew each time, so that
  // the sizes do not pile up.
  ownScale = puppet->object.scale;
  // The higher of head and hat, measured from the puppet's own origin.
  headTop = std::max(puppet->PartTip("head").y, puppet->PartTip("hat").y) - puppet->object.World().y;
  bar->Init(*unit);
  PlayAnimationIdle();
  // Comes after the bar's Init, which may move the icons' tap area.
  TellOnTap();
}

void UnitFigureTB::TellOnTap() {
  Object &aboutBar = bar->object.Part("about"), &aboutEffects = bar->object.Part("aboutEffects");
  aboutBar.Show();
  aboutEffects.SetShown(aboutEffects.position.x != 0);  // else they are over the bar
  puppet->catchesTaps = true;
  for (Object* touched : {&puppet->object, &aboutBar, &aboutEffects})
    touched->Get<Button>().clicked.Connect(*this, [this, about = Ref(aboutBar)] {
      // The text is handed over as a function, so that it can be asked for again while HP and
      // effects change. It gives an empty text once the unit is dead or gone.
      UIManager::Instance()->FollowInTooltips(
          [told = unit] { return told && !told->IsDead() ? StatusBarTB::Describe(*told) : ""; },
          {puppet->object, about});
    });
}

void UnitFigureTB::OnLateFrame() {
  if (!mode) return;  // it is only looked at
  FollowPlace();
  const Ref<BaseUnitTB> focus = mode->Focus();
  // Once lit, a unit stays lit until the shade has faded out completely; otherwise it would drop
  // behind the shade while that is still visible.
  isLit = focus == unit || (isLit && mode->map->shade->tint.a > 0);
  const bool isActing = mode->IsActing(*unit);
  puppet->order = (isLit ? kDrawnInFocus : kDrawnFrom) + (isActing ? kOrderOfActor : sortingOrder);
  // Ends a cheer that was played in the midst of battle; it loops and would not stop by itself.
  if (!isActing && !mode->isEndGame && clips->Current() == kCheer) PlayAnimationIdle();
  ring->sprite = isActing ? "fx/slot?color=gold" : unit->isTeamA ? "fx/slot?color=tarn" : "fx/slot?color=ember";
  ShowCrowdControl();
  bar->object.SetShown(!unit->IsDead() && !focus);
  // A hidden bar is not loaded, so its trail of lost HP waits and drains when the bar is back in
  // view.
  if (!bar->object.Shown()) return;
  bar->Load(*unit);
  GiveWayToActor();
}

// Who runs past his friends, or back among them, has a bar that can be read. Those whom he strikes keep theirs.
void UnitFigureTB::GiveWayToActor() {
  constexpr Vec2 kBar{1.25f, .5f};
  constexpr float kFaint = .25f, kFadesInSecond = 6;
  const BaseUnitTB* actor = mode->Actor();
  const Vec2 way = actor ? actor->figure->bar->object.World() - bar->object.World() : Vec2{};
  const bool isFriend = actor && actor != unit.Get() && actor->isTeamA == unit->isTeamA;
  const bool isInWay = isFriend && std::abs(way.x) < kBar.x && std::abs(way.y) < kBar.y;
  float& alpha = bar->object.Get<Group>().alpha;
  // Fades by steps instead of switching: from 1 to the faintest .25 takes an eighth of a second,
  // and as long to return.
  alpha = std::clamp(alpha + (isInWay ? -1 : 1) * kFadesInSecond * Time::frame, kFaint, 1.f);
}

Vec2 UnitFigureTB::PlaceOnField() const { return mode->map->PlaceOf(unit->isTeamA, unit->slotIndex); }

// It moves when the screen changes its height, as a browser's does. He may be away from it just then.
void UnitFigureTB::FollowPlace() {
  // Shifts the figure by as much as its place has moved, so one in the middle of a run keeps its
  // distance from it.
  const Vec2 before = std::exchange(ownPlace, PlaceOnField());
  if (ownPlace != before) object.SetWorld(object.World() + ownPlace - before);
  if (!unit->isBigBoss) FitBetweenNeighbours();
}

// Each bar lies close over its own head, not at the feet of who stands behind.
void UnitFigureTB::FitBetweenNeighbours() {
  constexpr float kOverHead = .16f, kHighest = 2.05f;  // the tallest hats reach behind their bars
  const float size = mode->map->Closeness();
  puppet->object.scale = ownScale * size;
  ring->object.scale = {size, size};
  // With size 1 and a head at 2, the bar would lie at 2.16 and is held at 2.05. The division turns
  // the height into the figure's local scale.
  bar->object.position.y = std::min(headTop * size + kOverHead, kHighest * size) / object.scale.y;
}

// Who is frozen in the middle of his own action plays it to its end.
void UnitFigureTB::ShowCrowdControl() {
  const bool isFrozen = unit->ccController.IsFreeze(), isStone = unit->ccController.Has(CrowdControlType::PETRIFY);
  isRigid = isFrozen || isStone;
  clips->Hold(isRigid && !mode->IsActing(*unit));
  // Forgotten when the ice is gone, so that the next freeze shows its first hit again.
  hasFlashedFrozen &= isFrozen;
  // A hit's flash goes before the tint of ice, and ice before stone.
  if (hitFlash)
    puppet->flash = *hitFlash;
  else if (isFrozen)
    puppet->flash = {Color::Named("tarn"), .5f};
  else
    puppet->flash = isStone ? Flash{Color{.5f, .5f, .5f}, .7f} : Flash{};
}

// Each breathes at a pace of its own.
void UnitFigureTB::PlayAnimationIdle() { clips->Play(kIdle, {.loop = true, .speed = looks.Range(.85f, 1.15f)}); }
void UnitFigureTB::PlayAnimationReady() { clips->Play(kReady, {.loop = false}); }
void UnitFigureTB::PlayAnimationCheer() { clips->Play(kCheer, {.loop = true}); }
void UnitFigureTB::PlayAnimationDie() { clips->Play(kDie, {.loop = false}); }

void UnitFigureTB::PlayAnimationTakeHit(float hpShare) {
  constexpr float kHard = .15f;
  // Only an idle unit flinches: a hit neither breaks off an action nor restarts a flinch that is
  // still playing.
  if (clips->Current() != kIdle || isRigid) return;
  // A share of .1 plays the light clip; .15 and above plays the hard one.
  clips->Play(hpShare < kHard ? kHit : kHardHit, {.loop = false});
}

Wait UnitFigureTB::PlayUntil(const std::string& clip, std::string_view mark, float speed) {
  clips->Play(clip, {.loop = false, .speed = speed});
  // The wait ends at the mark, not with the clip. A mark at .6 seconds, played at speed 1.5, comes
  // after .4. The speed must be above 0.
  return Seconds(clips->MarkTime(clip, mark) / speed);
}

void UnitFigureTB::PlaySfx(const std::string& sound) {
  if (!sound.empty()) speaker->PlayOnce(sound);
}

void UnitFigureTB::ShowAttack() {
  if (!sfxAttack.empty()) speaker->PlayOnce(sfxAttack, attackVolume);
  if (!fxShot.empty()) EffectController::Instance()->SpawnFx(fxShot, Muzzle());
}

// ---- what befalls it. Ice shows only the first hit.
void UnitFigureTB::FlashColor(Color color) {
  // One struck while somebody has the focus is lit as well, so that the shade does not cover him.
  isLit |= bool(mode->Focus());
  if (!hasFlashedFrozen && flashLimit.Allows()) mode->Start(FlashRoutine(color));
}

Routine UnitFigureTB::FlashRoutine(Color color) {
  for (float time = 0; time < kFlashSeconds; time += Time::frame) {
    // Grows from nothing towards .8, reaching .4 halfway, and then breaks off at once.
    hitFlash = {color, time / kFlashSeconds * kFlashStrength};
    co_await NextFrame();
  }
  hitFlash.reset();
  // Set after the flash, so that the first hit on a frozen unit is still seen and later ones are
  // not.
  hasFlashedFrozen = unit->ccController.IsFreeze();
}

void UnitFigureTB::SpawnImpact(const std::string& effect) const {
  if (!effect.empty()) EffectController::Instance()->SpawnFx(effect, unit->GetCenterBodyPoint());
}

// When the attacker has run up to it, he stands where the number would be: it rises behind it, or over him.
void UnitFigureTB::ShowTextDamage(const ProcessedAttackDataTB& hit) const {
  constexpr float kNear = 1.8f, kOverAttacker = 1.2f;
  Vec2 place = unit->TextPlace();
  // A hit may have no attacker; the text then stays at its usual place. For others than the boss
  // it is mirrored across the feet: with feet at 2, a text at 2.5 goes to 1.5.
  const bool isClose = hit.attacker && (hit.attacker->Feet() - unit->Feet()).Length() < kNear;
  if (isClose && unit->isBigBoss)
    place.y += kOverAttacker;
  else if (isClose)
    place.x = 2 * unit->Feet().x - place.x;
  EffectController::Instance()->ShowTextDamage(place, hit);
}

// ---- moves
Wait UnitFigureTB::RunTo(Vec2 place, float seconds) { return mode->MoveTo(object, place, seconds); }
Wait UnitFigureTB::RunTo(const BaseUnitTB& enemy, float seconds) {
  const Vec2 place = mode->map->PlaceBefore(enemy);
  // The height is capped, so that a run to a high place stops lower but keeps its x.
  return RunTo({place.x, std::min(place.y, runsUpTo - BaseMapTB::LessAbove())}, seconds);
}
Wait UnitFigureTB::BackToPosition() { return RunTo(PlaceOnField()); }
void UnitFigureTB::StandInPosition() { object.SetWorld(PlaceOnField()); }

// Lasts until DrawByPosition is called; nothing in the frame update resets it.
void UnitFigureTB::DrawInFrontOf(const BaseUnitTB& other) { sortingOrder = other.figure->sortingOrder + 1; }
void UnitFigureTB::DrawByPosition() { sortingOrder = kOrderOfSlot.at(std::size_t(unit->slotIndex)); }

Vec2 UnitFigureTB::Muzzle() const { return puppet->PartTip("weapon"); }

void UnitFigureTB::Throw(const std::string& model, Vec2 from, Vec2 to, float seconds, float height) {
  Object& flying = PoolingController::Get(model, mode->object);
  if (Projectile* lane = flying.Find<Projectile>()) lane->Enable(false);  // on the lane it finds its way by itself
  // Placed and turned before it is shown, or it would appear for a moment where its last flight
  // ended.
  flying.SetWorld(from);
  FaceYAxisTo(flying, to);
  flying.Show();
  // Start and way are copied, as the flight outlasts this call. The arc adds nothing at either end
  // and the full height halfway: 4 * .5 * .5 = 1.
  const auto fly = [&flying, from, way = to - from, height](float part) {
    flying.SetWorld(from + way * part + Vec2{0, height * 4 * part * (1 - part)});
  };
  mode->Animate(flying, seconds, fly, {.ease = Ease::LINEAR, .done = [&flying] { flying.Hide(); }});
}
