// Motley deals cards: three at once, and every few attacks they burst. In his great trick they rise along the whole
// wall.
#include "heroes_realtime/hero_kit.h"

struct AS_JokerUltimate : BaseActiveSkillData {
  float duration = 0;
  float interval = .2f;
  float damageMultiplyPerCard = .35f;  // of what his attacks do in a second
  FIELDS_OF(BaseActiveSkillData, duration, interval, damageMultiplyPerCard)
};
struct PS_JokerMultiCard : BaseSkillData {
  float ratePierce = 0;
  FIELDS_OF(BaseSkillData, ratePierce)
};
struct PS_JokerSplitCard : BaseSkillData {
  int numberShots = 0;  // every so many attacks
  float damageMultiply = 0;
  float splitDamageMultiply = .4f;
  FIELDS_OF(BaseSkillData, numberShots, damageMultiply, splitDamageMultiply)
};
RECORDS(Joker, AS_JokerUltimate, PS_JokerMultiCard, PS_JokerSplitCard)

namespace {
class HeroJoker : public BaseHero {
  static constexpr int kCardsInVolley = 5;
  static constexpr float kBesides = .3f, kAboveWall = .7f;
  static constexpr float kOuterCards = .35f;

  KitSkill<AS_JokerUltimate> trick{*this};
  KitSkill<PS_JokerMultiCard> multiCard{*this};
  KitSkill<PS_JokerSplitCard> splitCard{*this};
  int attacks = 0;  // since the last special one

  void CastSkill() override { Start(DealCards()); }
  Routine DealCards() {
    const int volleys = CountHits(trick->duration, trick->interval);
    for (int volley = 0; volley < volleys; ++volley) {
      const AttackData attack = SkillAttack(trick, trick->damageMultiplyPerCard * stats.attackPerSecond);
      for (int card = 0; card < kCardsInVolley; ++card) {
        const float x = chance.Range(View::Left() + kBesides, View::Right() - kBesides);
        BaseBullet::Fire(bullet, {.from = {x, WallY() + kAboveWall}, .attack = attack, .isPiercing = true});
      }
      buffController->TakeBuffs(trick.Effects().buffs);
      PlaySfx(sfxShot);
      co_await Seconds(trick->interval);
    }
  }

  void ReleaseNormalAttack() override {
    const bool isSpecial = splitCard && ++attacks >= splitCard->numberShots;
    if (isSpecial) attacks = 0;
    if (!multiCard) return BaseHero::ReleaseNormalAttack();
    const float strength = isSpecial ? splitCard->damageMultiply : 1;
    AttackData sides = GetNormalAttackData(strength * kOuterCards);
    sides.type = DamageType::UNKNOWN;
    const auto split = [this, isSpecial](BaseBullet& card, BaseUnit& victim) {
      if (isSpecial) SplitInThree(card, victim, splitCard->splitDamageMultiply);
    };
    ShootThree(GetNormalAttackData(strength), sides,
               {.step = 7.5f, .isPiercing = chance.Roll(multiCard->ratePierce), .afterHit = split});
  }
};
COMPONENT(HeroJoker)
}  // namespace
