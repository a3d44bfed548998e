// Gini cheers: she and some of her friends attack harder and faster. Her shots may paralyse.
#include "heroes_realtime/hero_kit.h"

// On a cast she buffs herself and a random choice of her allies with the same skill effects, and
// wears another skin until the first of those buffs runs out. Apart from that, her normal attacks
// pass on crowd control when they hit.
struct AS_BuffGini : BaseActiveSkillData {
  int numberHeroesBuff = 0;  // besides herself
  FIELDS_OF(BaseActiveSkillData, numberHeroesBuff)
};
struct PS_GiniParalyzeShot : BaseSkillData {};
RECORDS(Gini, AS_BuffGini, PS_GiniParalyzeShot)

namespace {
class HeroGini : public BaseHero {
  KitSkill<AS_BuffGini> cheer{*this};
  KitSkill<PS_GiniParalyzeShot> paralysis{*this};

  void BeginCast() override { PlaySfx("sfx_cheer"); }
  void CastSkill() override {
    PlaySfx(AudioTag::SFX_POWER_UP);
    GiveBuffs(*this, cheer);
    DressUp();
    std::vector<Ref<BaseUnit>> friends = GameController::Instance()->mode->Allies();
    // She has had her buffs already, so she must not be drawn again and take a friend's place.
    std::erase(friends, Ref<BaseUnit>(*this));
    chance.Shuffle(friends);
    // Without the minimum, resize would pad a short list with empty references, which the loop
    // below would follow.
    friends.resize(std::min(friends.size(), std::size_t(cheer->numberHeroesBuff)));
    for (const Ref<BaseUnit>& one : friends) GiveBuffs(*one, cheer);
  }

  void DressUp() {
    const std::string usual = SkinOfOutfit(battleData.id, battleData.outfitId);
    puppet->skin = "cheering";
    // front() needs at least one buff in the skill's effects. The usual skin is captured by value,
    // as the local is gone when the delay ends.
    After(cheer.Effects().buffs.front().duration, [this, usual] { puppet->skin = usual; });
  }

  void OnOwnHit(const ProcessedAttackData& hit) override {
    if (paralysis && hit.type == DamageType::NORMAL_ATTACK)
      hit.victim->ccController->TakeCC(paralysis.Effects().crowdControl);
  }
};
COMPONENT(HeroGini)
}  // namespace
