// Yang Fei plays chess with her team. She is the king; the others get pieces, which she holds for them as long as she
// lives.
#include "heroes_turnbased/hero_kit_tb.h"

struct SK_YangFeiTB_0 : UltimateTB {
  float stunRate = 0, buffKingMaxHpDamage = 0, buffKingMaxDamageByAttack = 0, buffPawnAttackPerStack = 0;
  float buffChariotAttack = 0, buffCannonIgnoreDef = 0;
  int stunDuration = 0, buffPawnMaxStacks = 0, buffChariotDuration = 0, buffChariotSpeed = 0;
  FIELDS_OF(UltimateTB, stunRate, stunDuration, buffKingMaxHpDamage, buffKingMaxDamageByAttack, buffPawnMaxStacks,
            buffPawnAttackPerStack, buffChariotDuration, buffChariotAttack, buffChariotSpeed, buffCannonIgnoreDef)
};
struct SK_YangFeiTB_2 : BaseSkillData {
  float speedBonus = 0, damageReductionBonus = 0;
  FIELDS_OF(BaseSkillData, speedBonus, damageReductionBonus)
};
struct SK_YangFeiTB_3 : BaseSkillData {
  float buffHorseMaxHpDamage = 0;
  FIELDS_OF(BaseSkillData, buffHorseMaxHpDamage)
};
struct SI_YangFei : SignatureItemData {};
RECORDS(YangFeiTB, SK_YangFeiTB_0, SK_YangFeiTB_2, SK_YangFeiTB_3, SI_YangFei)

namespace {
class HeroYangFeiTB : public BaseHeroTB {
  struct Pieces {
    int pawns = 0;
    int chariotTurns = 0;  // of its holder
    bool hasCannon = false, hasKnight = false;
    bool hasCast = false;  // an ultimate, in this round
  };

  SkillTB<SK_YangFeiTB_0> skDataUltimate{*this};
  SkillTB<SK_YangFeiTB_2> skDataNonCritable{*this};
  SkillTB<SK_YangFeiTB_3> skDataBasicAttack{*this};
  std::array<Pieces, 6> buffedAllies;  // by their places
  std::vector<Ref<BaseEffect>> markers;

  Pieces& PiecesOf(const BaseUnitTB& ally) { return buffedAllies.at(std::size_t(ally.slotIndex)); }

  // ---- the king
  AttackDataTB AsKing(AttackDataTB attack, const BaseUnitTB& enemy) const {
    attack.extraDamage = std::min(enemy.stats.maxHpTB * skDataUltimate->buffKingMaxHpDamage,
                                  stats.attackTB * skDataUltimate->buffKingMaxDamageByAttack);
    if (skDataNonCritable) attack.critType = AttackCritType::None;
    return attack;
  }

  Routine CastSkill() override {
    FxFor(1, "effects/duel/fans", EnemyCentre());
    co_await Seconds(1);
    const AttackDataTB fans = Ultimate(
        {.damageMultiply = skDataUltimate->damageMultiply,
         .crowdControl = {Control(CrowdControlType::STUN, skDataUltimate->stunDuration, skDataUltimate->stunRate)}});
    for (const Ref<BaseUnitTB>& target : skillTargets) Strike(*target, AsKing(fans, *target));
    PlayImpact(CameraShakeType::Medium);
    for (const Ref<BaseUnitTB>& strongest : Highest(Allies(), 1, &Stats::attackTB))
      PiecesOf(*strongest).hasCannon = true;
    GivePawnsToAll(Perk(3) ? 2 : 1);
    ReloadAllyStats();
    co_await CompleteSkill(1);
  }

  AttackDataTB GetNormalAttackData(const BaseUnitTB& target) override {
    return AsKing(BaseHeroTB::GetNormalAttackData(target), target);
  }

  void ReleaseBullet() override {
    BaseHeroTB::ReleaseBullet();
    if (skDataBasicAttack)
      for (const Ref<BaseUnitTB>& ally : RandomOf(Without(Allies(), *this), 1)) {
        PiecesOf(*ally).hasKnight = true;
        GivePawns(*ally, 2);
      }
    if (Perk(3)) GivePawnsToAll(1);
    ReloadAllyStats();
  }

  void LoadPermanentModifiers() override {
    BaseHeroTB::LoadPermanentModifiers();
    if (!skDataNonCritable || Allies().size() < Team().size()) return;
    AddModifier({Stat::SPEED_TB, skDataNonCritable->speedBonus});
    AddModifier({Stat::DAMAGE_REDUCTION_TB, skDataNonCritable->damageReductionBonus});
  }

  // ---- the pieces of the others
  void GivePawns(const BaseUnitTB& ally, int count) {
    Pieces& pieces = PiecesOf(ally);
    if (pieces.chariotTurns > 0) return;
    pieces.pawns += count;
    if (pieces.pawns < skDataUltimate->buffPawnMaxStacks) return;
    pieces.pawns = 0;
    pieces.chariotTurns = skDataUltimate->buffChariotDuration;
  }

  void GivePawnsToAll(int count) {
    for (const Ref<BaseUnitTB>& ally : Without(Allies(), *this)) GivePawns(*ally, count);
  }

  StatsModifiers GetModifierToAlly(const BaseUnitTB& ally) const override {
    const Pieces& pieces = buffedAllies.at(std::size_t(ally.slotIndex));
    StatsModifiers gifts;
    if (pieces.pawns > 0)
      gifts.push_back({Stat::ATTACK_PERCENT_TB, skDataUltimate->buffPawnAttackPerStack * float(pieces.pawns)});
    if (pieces.hasCannon) gifts.push_back({Stat::SKILL_IGNORE_DEF_TB, skDataUltimate->buffCannonIgnoreDef});
    if (pieces.chariotTurns > 0) {
      gifts.push_back({Stat::ATTACK_PERCENT_TB, skDataUltimate->buffChariotAttack});
      gifts.push_back({Stat::SPEED_TB, float(skDataUltimate->buffChariotSpeed)});
    }
    if (pieces.hasKnight) gifts.push_back({Stat::MAX_HP_DAMAGE_TB, skDataBasicAttack->buffHorseMaxHpDamage});
    return gifts;
  }

  void ReloadAllyStats() {
    for (const Ref<BaseUnitTB>& ally : Allies()) ally->ReloadStats();
    ShowPieces();
  }

  // In a row at their feet.
  void ShowPieces() {
    for (const Ref<BaseEffect>& marker : std::exchange(markers, {})) marker->object.Hide();
    if (IsDead()) return;
    for (const Ref<BaseUnitTB>& ally : Allies()) {
      const Pieces& pieces = PiecesOf(*ally);
      Vec2 place{-.45f, -.12f};
      const auto show = [&](const char* piece, int count) {
        for (; count > 0; --count, place.x += .22f)
          markers.push_back(Fx(Format("effects/duel/chess_{0}", piece), *ally, place));
      };
      show("king", ally.Get() == this);
      show("cannon", pieces.hasCannon);
      show("knight", pieces.hasKnight);
      show("chariot", pieces.chariotTurns > 0);
      show("pawn", pieces.pawns);
    }
  }

  void OnInitModeDone() override {
    if (Perk(1)) GivePawnsToAll(1);
    ReloadAllyStats();
  }

  void OnAHeroEndTurn(const BaseUnitTB& actor) override {
    if (!IsAlly(actor)) return;
    Pieces& pieces = PiecesOf(actor);
    const bool losesChariot = pieces.chariotTurns > 0 && --pieces.chariotTurns == 0;
    if (std::exchange(pieces.hasKnight, false) || losesChariot) ReloadAllyStats();
  }

  void OnHeroUseUltimate(BaseUnitTB& caster) override {
    if (IsAlly(caster)) PiecesOf(caster).hasCast = true;
  }

  void OnBeginNewRound() override {
    for (const Ref<BaseUnitTB>& ally : Team()) {
      Pieces& pieces = PiecesOf(*ally);
      if (std::exchange(pieces.hasCast, false) && std::exchange(pieces.hasCannon, false) && !Perk(2))
        ally->TakeCCs({Control(CrowdControlType::STUN, 1)});
    }
    ReloadAllyStats();
  }

  void OnHeroDie(const ProcessedAttackDataTB& hit) override {
    if (!IsAlly(*hit.victim)) return;
    if (IsDead()) buffedAllies = {};
    PiecesOf(*hit.victim) = {};
    ReloadAllyStats();
  }
};
COMPONENT(HeroYangFeiTB)
}  // namespace
