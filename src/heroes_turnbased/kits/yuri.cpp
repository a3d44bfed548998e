// Yuri's orbs strike all enemies and take their energy, twice as much from men. Men in her own team make her stronger.
#include "heroes_turnbased/hero_kit_tb.h"

struct SK_YuriTB_Active : UltimateTB {
  int energySteal = 0, energyStealMale = 0;
  FIELDS_OF(UltimateTB, energySteal, energyStealMale)
};
struct SK_YuriTB_Passive_1 : BaseSkillData {
  float atkIncreasePerMaleAlly = 0;
  FIELDS_OF(BaseSkillData, atkIncreasePerMaleAlly)
};
struct SK_YuriTB_Passive_3 : BaseSkillData {
  float rateRemoveAllDebuff = 0;
  FIELDS_OF(BaseSkillData, rateRemoveAllDebuff)
};
struct SI_Yuri : SignatureItemData {
  float speedUpPerMale = 0, rateDebuff = 0, decreaseSpeed = 0;
  int durationDebuff = 0;
  FIELDS_OF(SignatureItemData, speedUpPerMale, rateDebuff, decreaseSpeed, durationDebuff)
};
RECORDS(YuriTB, SK_YuriTB_Active, SK_YuriTB_Passive_1, SK_YuriTB_Passive_3, SI_Yuri)

namespace {
class HeroYuriTB : public BaseHeroTB {
  KitSkillTB<SK_YuriTB_Active> skillDataUltimate{*this};
  KitSkillTB<SK_YuriTB_Passive_1> skillDataSelfbuff{*this};
  KitSkillTB<SK_YuriTB_Passive_3> skillDataCleanDebuff{*this};
  SignatureTB<SI_Yuri> signatureItemData{*this};

  Routine BeginSkill() override {
    mode->SetFocusCharacter(*this);
    return Cast();
  }
  // The cast strikes all Enemies() and never reads skillTargets.
  bool NeedsTargets() const override { return false; }

  Routine CastSkill() override {
    constexpr float kGathering = 1.6f, kFlight = .4f;
    constexpr Vec2 kOverHead{0, 1.4f};  // there the effect's great orb grows
    FxFor(kGathering, "effects/duel/orbs", GetCenterBodyPoint());
    // The orbs leave after 1.2 seconds and fly for .4, so they land just as the gathering effect
    // ends at 1.6.
    co_await Seconds(kGathering - kFlight);
    for (const Ref<BaseUnitTB>& enemy : Enemies())
      Launch(GetCenterBodyPoint() + kOverHead, enemy->GetCenterBodyPoint(), kFlight);
    co_await Seconds(kFlight);
    int stolen = 0;
    // The enemies are asked for again after the flight, so the blows go to those who are there
    // now, not to those the orbs were sent to.
    for (const Ref<BaseUnitTB>& enemy : Enemies()) {
      Strike(*enemy, Ultimate({.damageMultiply = skillDataUltimate->damageMultiply}));
      // A decreaseSpeed of .1 takes .1 from women and .2 from men, if the roll of rateDebuff
      // succeeds.
      if (Perk(3))
        enemy->TakeDebuffs({Change(Stat::SPEED_PERCENT_TB, -signatureItemData->decreaseSpeed * (IsMale(*enemy) ? 2 : 1),
                                   signatureItemData->durationDebuff, {.chance = signatureItemData->rateDebuff})});
      // Units without heroData are struck and slowed, but give no energy.
      if (!enemy->heroData) continue;
      const int amount = IsMale(*enemy) ? skillDataUltimate->energyStealMale : skillDataUltimate->energySteal;
      enemy->LoseEnergy(amount);
      stolen += amount;  // also what he did not have
    }
    // Given in one sum after the loop: with 50 and 100 for men, two men and a woman bring her 250.
    ReceiveEnergy(stolen);
    ShakeCamera(CameraShakeType::Medium);
    PlayRelease();
    co_await CompleteSkill(.8f);
  }

  void OnBeginNewRound() override {
    // Nothing is cleaned while roundIndex is still 0.
    if (IsDead() || !skillDataCleanDebuff || mode->roundIndex <= 0) return;
    // Perk(2) makes it certain, so no roll is made then.
    if (!Perk(2) && !chance.Roll(skillDataCleanDebuff->rateRemoveAllDebuff)) return;
    CleanDebuffs();
    // The choice is among all her allies and can fall on herself. She is alive here, so the list
    // that front() reads is not empty.
    if (Perk(2)) RandomOf(Allies(), 1).front()->CleanDebuffs();
  }

  void LoadPermanentModifiers() override {
    BaseHeroTB::LoadPermanentModifiers();
    if (!skillDataSelfbuff) return;
    // Compares with her own gender, so she never counts herself. Allies without heroData don't
    // count either.
    const auto differs = [&](const BaseUnitTB& ally) {
      return ally.heroData && ally.heroData->gender != heroData->gender;
    };
    // Counted over Team(), not Allies(). Two men at .08 each give .16 attack.
    const float men = float(Where(Team(), differs).size());
    AddModifier({Stat::ATTACK_PERCENT_TB, skillDataSelfbuff->atkIncreasePerMaleAlly * men});
    if (Perk(1)) AddModifier({Stat::SPEED_TB, signatureItemData->speedUpPerMale * men});
  }
};
COMPONENT(HeroYuriTB)
}  // namespace
