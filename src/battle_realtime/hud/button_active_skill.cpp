#include "battle_realtime/hud/button_active_skill.h"

#include "battle_realtime/combat/base_player.h"
#include "battle_realtime/controller/base_mode.h"
#include "battle_realtime/controller/game_controller.h"
#include "battle_realtime/hud/skill_aim_view.h"
#include "battle_realtime/hud/ui_game_play.h"
#include "core/audio_manager.h"
#include "core/debug_custom.h"
#include "core/event_dispatcher.h"
#include "core/ids/event_id.h"
#include "core/localize_manager.h"
#include "core/shown_numbers.h"
#include "core/ui/ui_manager.h"
#include "startup/tutorial/tutorial_controller.h"

COMPONENT(ButtonActiveSkill)

namespace {
constexpr float kFirstCooldown = 3;
constexpr float kSweepSteps = 24;  // each is a picture of its own

const Ref<BaseMode>& Mode() { return GameController::Instance()->mode; }
}  // namespace

void ButtonActiveSkill::Init(BasePlayer& caster, const std::string& color) {
  unit = caster;
  skill = caster.ActiveSkill();
  object.Get<Image>().sprite = Format("skill/back?color={0}&aimed={1}", color, int(IsAimed()));
  icon->sprite = skill->icon;
  aim = SkillAimView::Create(*skill, caster.object);
  mpConsume = GetMpConsume();
  cost->text = Format("{0:n0}", int(std::nearbyint(mpConsume)));
  object.Show();
  StartCooldown(kFirstCooldown);
  Listen(EventID::EndGame, *this, [this] { aim->Cancel(); });
  Listen(EventID::SeraphinaReduceCooldown, *this, [this](float fraction) {
    DebugCustom::LogFormat("{0} listen reduce {1} cooldown max", object.name, ToStringRate(fraction, ColorText::GREEN));
    cooldownEnds -= double(GetCooldown() * fraction);
  });
}

void ButtonActiveSkill::OnFrame() {
  if (!skill || Mode()->isEndMode) return;
  static const Color kMissing = Color::Named("ember");
  cost->tint = HasMp(GetMpConsume()) ? Color() : kMissing;
  icon->object.Get<Group>().isGrey = !HasMp(mpConsume) && !IsCooldown();  // both at once would hide it
  ShowCooldown();
}

// ---- its rest
float ButtonActiveSkill::GetCooldown() const { return skill->GetCooldown(unit->stats); }

void ButtonActiveSkill::StartCooldown(float length) {
  cooldownLength = length;
  cooldownEnds = Time::now + double(length);
}

void ButtonActiveSkill::ShowCooldown() {
  const bool isResting = IsCooldown();
  if (wait->object.Shown() && !isResting) object.Get<Clips>().Play("bump");
  wait->object.SetShown(isResting);
  if (!isResting) return;
  const auto left = float(cooldownEnds - Time::now);
  const int tenths = std::max(1, int(std::ceil(left * 10)));  // "0.0" would be ready
  const int steps = int(std::ceil(left / cooldownLength * kSweepSteps));
  if (std::exchange(shownSteps, steps) != steps)
    wait->sprite = Format("skill/sweep?value={0}", float(steps) / kSweepSteps);
  if (std::exchange(shownTenths, tenths) != tenths) seconds->text = Format("{0:f1}", float(tenths) / 10);
}

// ---- its use
bool ButtonActiveSkill::IsReady() const { return skill && !IsCooldown() && !Mode()->isEndMode; }

float ButtonActiveSkill::GetMpConsume() const { return skill->GetMpConsume(unit->level, unit->stats); }

bool ButtonActiveSkill::HasMp(float cost) const { return Mode()->castle->mp >= cost; }

// Not twice by two fingers, and not into a pause that another finger has begun.
void ButtonActiveSkill::Release(Vec2 place) {
  if (!IsReady() || Time::scale <= 0) return;
  if (!unit->IsAvailableSkill()) return Refuse();
  if (!HasMp(mpConsume)) return RefuseWithoutMp();
  unit->UseActiveSkill(place);
  StartCooldown(GetCooldown());
  Mode()->castle->AdjustMp(-mpConsume);
}

void ButtonActiveSkill::Refuse() {
  object.Get<Clips>().Play("refuse");
  AudioManager::Instance()->PlaySfxError();
}

// How long it rests stands on it. Who taps twice has cast it.
void ButtonActiveSkill::RefuseAtRest() {
  constexpr double kDoubleTap = .5;
  if (!Mode()->isEndMode && Time::now > cooldownEnds - double(cooldownLength) + kDoubleTap) Refuse();
}

// Whoever waits for more MP sees them come. But units grow, and the castle may never hold what they ask for.
void ButtonActiveSkill::RefuseWithoutMp() {
  Refuse();
  UIGamePlay::Instance()->PointAtMp();
  const float most = Mode()->castle->stats.maxMp;
  if (mpConsume <= most) return;
  const auto cost = int(std::ceil(mpConsume));
  UIManager::Instance()->ShowToastMessage(
      Localize("This skill costs {0} MP, but your castle holds only {1}. Upgrade its magic!", cost, int(most)), false);
}

void ButtonActiveSkill::OnTap(const Finger&) {
  if (IsCooldown()) return RefuseAtRest();
  if (IsAimed()) return ShowHowToAim();
  TutorialController::Next();
  Release({});
}

// It hops to where it wants to be dragged.
void ButtonActiveSkill::ShowHowToAim() {
  if (!IsReady()) return;
  if (!HasMp(mpConsume)) return RefuseWithoutMp();
  object.Get<Clips>().Play("hop");
  UIManager::Instance()->ShowToastMessage("Drag it to where it should strike!");
}

void ButtonActiveSkill::OnDragStart(const Finger& finger) { aim->Begin(finger); }
void ButtonActiveSkill::OnDrag(const Finger& finger) { aim->MoveTo(finger); }

void ButtonActiveSkill::OnDrop(const Finger& finger) {
  const bool isOnField = aim->End(finger);
  const bool isLongTap = !IsAimed() && FindTouchable(finger.pixel, this) == this;
  TutorialController::Next();  // a lesson lets the units go on
  if (isOnField || isLongTap) Release(finger.World());
}

void ButtonActiveSkill::OnDragLost() { aim->Cancel(); }
