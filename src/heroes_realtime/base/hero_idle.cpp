// A hero of the fight behind the home screen. All of them stand still and send sparks of their faction at the nearest
// enemy, but for those who have no bullets in battle either.
#include "battle_realtime/combat/areas.h"
#include "battle_realtime/combat/base_bullet.h"
#include "battle_realtime/combat/base_player.h"
#include "battle_realtime/combat/sensor.h"
#include "core/event_dispatcher.h"
#include "core/facing.h"
#include "core/ids/event_id.h"
#include "core/ids/heroes.h"
#include "data/game_data.h"
#include "data/modes/dynamic_value.h"
#include "data/records/user_hero_data.h"
#include "data/units/factions.h"
#include "data/units/static_unit_data.h"
#include "data/user_data.h"
#include "heroes_realtime/base/hero_effects.h"

namespace {
constexpr char kIdleAttackClip[] = "attack", kGunClip[] = "shoot";
constexpr float kFightsUpTo = 2.1f;  // world x: so all of them meet the enemies at the same place
constexpr std::array kOrderOfSlot{0, 1, 3, 4};

class HeroIdle : public BasePlayer {
public:
  void OnCreate() override {
    BasePlayer::OnCreate();
    Listen({EventID::EquipOutfit, EventID::UnequipOutfit}, *this, [this] { Dress(); });
  }

  void Init(int unitId) override {
    BasePlayer::Init(unitId);
    puppet->puppet = Format("hero/{0}", unitId);
    for (const auto& [slot, hero] : DynamicValue::Instance().playerTeamData.heroes)
      if (int(hero.id) == unitId) puppet->order = kOrderOfSlot.at(std::size_t(slot));
    Dress();
  }

  void Active(Vec2 spawnPosition) override {
    BasePlayer::Active(spawnPosition);
    ResizeSensor();  // it goes by the hero's place
    SwitchState(UnitState::IDLE);
  }

  void OnFrame() override {
    if (IsDead()) return;  // not in a battle yet
    if (!IsTargetInReach()) target = FindNearestTarget();
    SwitchState(target ? UnitState::ATTACK : UnitState::IDLE);
    if (target && puppet->FindClip(kIdleAttackClip) == puppet->FindClip(kGunClip)) Aim();
  }

protected:
  void LoadStaticModifiers() override { modifiers.clear(); }
  void LoadDynamicModifiers() override {}
  void ResizeSensor() override { sensor->Resize(kFightsUpTo - object.World().x); }
  Stats CalculateCurrentStats() const override {
    return StatsUtils::CalculateHeroStats(HeroID(id), quality, level, modifiers);
  }

  void BeginIdle() override {
    puppet->aim.reset();
    BasePlayer::BeginIdle();
  }
  void BeginAttack() override {
    clips->Play(kIdleAttackClip, {.loop = true, .speed = CalculateTimeScaleAttack(kIdleAttackClip)});
  }
  void ReleaseNormalAttack() override {
    if (!IsTargetInReach()) return;
    if (HeroID(id) == HeroID::RAIZIN) return CallLightning();
    if (HeroID(id) == HeroID::DEADPOOL || HeroID(id) == HeroID::MIZUKI) return Cut();
    BaseBullet& spark =
        BaseBullet::Fire(bullet, {.from = puppet->PartTip(weapon), .attack = GetNormalAttackData(1), .target = target});
    const std::string& color = GameData::staticData.units->GetHeroData(HeroID(id))->GetFactionData().color;
    spark.object.Get<Image>().sprite = "shot/spark?color=" + color;
  }

private:
  static constexpr float kLightningDelay = .1f;

  void Dress() { puppet->skin = User().heroes.GetSkin(HeroID(id)); }
  void CallLightning() {
    ShowThunderbolt(target->GetCenterBodyPoint());
    After(kLightningDelay, [this, enemy = target] {
      if (enemy) enemy->TakeAttack(GetNormalAttackData(1));
    });
  }
  void Cut() { HitAll({target}, GetNormalAttackData(1), "effects/sword_cut"); }
  void Aim() {  // only guns: blades and staffs are swung
    puppet->aim = AngleFromUp(target->GetCenterBodyPoint() - puppet->PartPlace(weapon));
  }
};
COMPONENT(HeroIdle)
}  // namespace
