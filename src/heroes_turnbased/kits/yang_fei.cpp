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
ENUM(YangFeiBuffType, King, Chariot, Cannon, Knight, Pawn)

class HeroYangFeiTB : public BaseHeroTB {
  using enum YangFeiBuffType;
  struct Pieces {
    std::array<int, 5> stacks{};  // by YangFeiBuffType
    int chariotTurns = 0;         // of its holder
    bool hasCast = false;         // an ultimate, in this round
  };

  KitSkillTB<SK_YangFeiTB_0> skDataUltimate{*this};
  KitSkillTB<SK_YangFeiTB_2> skDataNonCritable{*this};
  KitSkillTB<SK_YangFeiTB_3> skDataBasicAttack{*this};
  // Holds what each place has, not each unit, and is the only record of the pieces: gifts and
  // markers are both worked out from it.
  std::array<Pieces, 6> buffedAllies;  // by their places
  std::vector<Ref<BaseEffect>> markers;

  // A slotIndex outside 0 to 5 throws here instead of reaching into other memory.
  Pieces& PiecesOf(const BaseUnitTB& ally) { return buffedAllies.at(std::size_t(ally.slotIndex)); }

  // ---- the king
  float GetKingExtraDamage(const BaseUnitTB& enemy) const {
    // The smaller value wins, so enemies with huge HP don't break the scale: 10% of 20000 HP is
    // 2000, but 1.5 times 1000 attack caps it at 1500.
    return std::min(enemy.stats.maxHpTB * skDataUltimate->buffKingMaxHpDamage,
                    stats.attackTB * skDataUltimate->buffKingMaxDamageByAttack);
  }

  // The attack comes in as a copy, so CastSkill can build its fans once and still give each target
  // its own extra damage.
  AttackDataTB AsKing(AttackDataTB attack, const BaseUnitTB& enemy) const {
    attack.extraDamage = GetKingExtraDamage(enemy);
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
    // The strikes are over by now, so new pieces don't count for this cast. Unlike with pawns, she
    // is not left out of the choice here.
    for (const Ref<BaseUnitTB>& strongest : Highest(Allies(), 1, &Stats::attackTB)) AddBuff(*strongest, Cannon);
    AddPawns(Perk(3) ? 2 : 1);
    // AddBuff changes only the record. Stats and markers follow here, once for all the pieces
    // given above.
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
        AddBuff(*ally, Knight);
        // Whoever has a chariot gets no pawns until it is gone. The same rule is in
        // GetBuffPawnTargets, as AddBuff does not check it.
        if (GetBuffStacks(*ally, Chariot) == 0) AddBuff(*ally, Pawn, 2);
      }
    // The ally chosen above can get this pawn too: with 1 held and a limit of 4, 1 + 2 + 1 makes a
    // chariot at once.
    if (Perk(3)) AddPawns(1);
    ReloadAllyStats();
  }

  void LoadPermanentModifiers() override {
    BaseHeroTB::LoadPermanentModifiers();
    // The bonus needs the whole team: as soon as Allies() are fewer than Team(), a reload leaves
    // both modifiers out.
    if (!skDataNonCritable || Allies().size() < Team().size()) return;
    AddModifier({Stat::SPEED_TB, skDataNonCritable->speedBonus});
    AddModifier({Stat::DAMAGE_REDUCTION_TB, skDataNonCritable->damageReductionBonus});
  }

  // ---- the pieces of the others
  int GetBuffStacks(const BaseUnitTB& ally, YangFeiBuffType type) const {
    return buffedAllies.at(std::size_t(ally.slotIndex)).stacks.at(std::size_t(type));
  }

  // Enough pawns become a chariot.
  void AddBuff(const BaseUnitTB& ally, YangFeiBuffType type, int stacks = 1) {
    int& held = PiecesOf(ally).stacks.at(std::size_t(type));
    const int most = type == Pawn ? skDataUltimate->buffPawnMaxStacks : 1;
    // A full piece is left as it is, so a second chariot does not renew the turns of the first.
    if (held >= most) return;
    // Pawns may go over the limit for a moment: 2 held plus 2 with a limit of 3 is 4. They become
    // one chariot and the surplus is lost, since RemoveBuff sets the count to 0.
    held += stacks;
    DebugCustom::LogFormat("{0} buff {1} to {2}", object.name, NameOf(type), ally.object.name);
    // Counted down in OnAHeroEndTurn, at the end of the holder's own turns.
    if (type == Chariot) PiecesOf(ally).chariotTurns = skDataUltimate->buffChariotDuration;
    if (type != Pawn || held < most) return;
    DebugCustom::LogFormat("{0} upgrade buff PAWN to CHARIOT", ally.object.name);
    RemoveBuff(ally, Pawn);
    AddBuff(ally, Chariot);
  }

  bool RemoveBuff(const BaseUnitTB& ally, YangFeiBuffType type) {  // whether he had it
    // Takes all stacks at once. The old count tells whether there was anything to remove, so
    // callers reload only when something changed.
    if (std::exchange(PiecesOf(ally).stacks.at(std::size_t(type)), 0) == 0) return false;
    DebugCustom::LogFormat("{0} remove buff {1} from {2}", object.name, NameOf(type), ally.object.name);
    return true;
  }

  UnitsTB GetBuffPawnTargets() const {
    return Where(Without(Allies(), *this), [&](const BaseUnitTB& ally) { return GetBuffStacks(ally, Chariot) == 0; });
  }

  void AddPawns(int count) {
    // The targets are chosen before the first pawn is given, and each gets the whole count in one
    // call, so the limit is checked once per ally.
    for (const Ref<BaseUnitTB>& ally : GetBuffPawnTargets()) AddBuff(*ally, Pawn, count);
  }

  // Works the gifts out anew from the stacks, so a removed piece needs no undoing, only a reload.
  // The king gives none here: its worth is the extra damage in AsKing.
  StatsModifiers GetModifierToAlly(const BaseUnitTB& ally) const override {
    StatsModifiers gifts;
    // Pawns add up: 3 of them at .05 each give .15 attack.
    if (const int pawns = GetBuffStacks(ally, Pawn); pawns > 0)
      gifts.push_back({Stat::ATTACK_PERCENT_TB, skDataUltimate->buffPawnAttackPerStack * float(pawns)});
    if (GetBuffStacks(ally, Cannon) > 0)
      gifts.push_back({Stat::SKILL_IGNORE_DEF_TB, skDataUltimate->buffCannonIgnoreDef});
    if (GetBuffStacks(ally, Chariot) > 0) {
      gifts.push_back({Stat::ATTACK_PERCENT_TB, skDataUltimate->buffChariotAttack});
      gifts.push_back({Stat::SPEED_TB, float(skDataUltimate->buffChariotSpeed)});
    }
    // Knights are given only in ReleaseBullet behind the check of skDataBasicAttack, so its data
    // is there when one is held.
    if (GetBuffStacks(ally, Knight) > 0)
      gifts.push_back({Stat::MAX_HP_DAMAGE_TB, skDataBasicAttack->buffHorseMaxHpDamage});
    return gifts;
  }

  // Must follow every change of the pieces, or stats and markers would still show the old ones.
  void ReloadAllyStats() {
    for (const Ref<BaseUnitTB>& ally : Allies()) ally->ReloadStats();
    ShowPieces();
  }

  // In a row at their feet.
  void ShowPieces() {
    // All markers are taken away and drawn anew, so none is left behind for a piece that is gone.
    // When she is dead it stops after that.
    for (const Ref<BaseEffect>& marker : std::exchange(markers, {})) marker->object.Hide();
    if (IsDead()) return;
    for (const Ref<BaseUnitTB>& ally : Allies()) {
      Vec2 place{-.45f, -.12f};
      const auto show = [&](YangFeiBuffType type, const char* marker) {
        // The place moves on for every piece and is shared by all the calls below: three pieces
        // stand at -.45, -.23 and -.01, whatever their kinds.
        for (int count = GetBuffStacks(*ally, type); count > 0; --count, place.x += .22f)
          markers.push_back(Fx(marker, *ally, place));
      };
      show(King, "effects/duel/chess_king");
      show(Cannon, "effects/duel/chess_cannon");
      show(Knight, "effects/duel/chess_knight");
      show(Chariot, "effects/duel/chess_chariot");
      show(Pawn, "effects/duel/chess_pawn");
    }
  }

  void OnInitModeDone() override {
    AddBuff(*this, King);
    if (Perk(1)) AddPawns(1);
    ReloadAllyStats();
  }

  void OnAHeroEndTurn(const BaseUnitTB& actor) override {
    if (!IsAlly(actor)) return;
    int& turns = PiecesOf(actor).chariotTurns;
    // The chain stops at 0 turns, so the count never goes below it. With 2 turns the first end
    // leaves 1, and the second leaves 0 and takes the chariot.
    const bool losesChariot = turns > 0 && --turns == 0 && RemoveBuff(actor, Chariot);
    // The knight lasts until its holder's turn ends. RemoveBuff must stand before the ||, or a
    // lost chariot would skip it and leave the knight in place.
    if (RemoveBuff(actor, Knight) || losesChariot) ReloadAllyStats();
  }

  void OnHeroUseUltimate(BaseUnitTB& caster) override {
    // Only noted here. The cannon stays until the next round begins, so it still counts for this
    // ultimate.
    if (IsAlly(caster)) PiecesOf(caster).hasCast = true;
  }

  void OnBeginNewRound() override {
    for (const Ref<BaseUnitTB>& ally : Team()) {
      // The order matters: the note is cleared for everybody, then the cannon is taken from those
      // who cast, and only then Perk(2) spares them the stun. Without a cast the cannon is kept.
      if (!std::exchange(PiecesOf(*ally).hasCast, false) || !RemoveBuff(*ally, Cannon) || Perk(2)) continue;
      ally->TakeCCs({Control(CrowdControlType::STUN, 1)});
      DebugCustom::LogFormat("[CannonBuff] {0} got STUN", ally->object.name);
    }
    ReloadAllyStats();
  }

  void OnHeroDie(const ProcessedAttackDataTB& hit) override {
    if (!IsAlly(*hit.victim)) return;
    // When she has fallen all pieces go, and the reload below takes the gifts from those still
    // standing. Otherwise only the victim loses his.
    if (IsDead()) buffedAllies = {};
    PiecesOf(*hit.victim) = {};
    ReloadAllyStats();
  }
};
COMPONENT(HeroYangFeiTB)
}  // namespace
