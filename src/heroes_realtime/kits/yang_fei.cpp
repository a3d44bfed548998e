// Yang Fei opens her fans, and every enemy bleeds. Every few volleys pierce, and some of their bullets have a gift of
// their own.
#include "battle_realtime/bosses/world_boss.h"
#include "core/event_dispatcher.h"
#include "core/ids/event_id.h"
#include "engine/base/json_text.h"
#include "heroes_realtime/hero_kit.h"

struct SK_YangFei_0 : BaseActiveSkillData {
  float damageMultiply = 0;        // of an attack
  float maxHpDamagePerSecond = 0;  // of the victim's HP ...
  float maxDamageByAttack = 2;     // ... but no more than so many attacks
  int bleedDuration = 4;           // seconds
  FIELDS_OF(BaseActiveSkillData, damageMultiply, maxHpDamagePerSecond, maxDamageByAttack, bleedDuration)
};
struct SK_YangFei_1 : BaseSkillData {
  int bullets = 1;
  FIELDS_OF(BaseSkillData, bullets)
};
struct SK_YangFei_2 : BaseSkillData {
  int intervalHit = 7;  // from one special volley to the next
  float regenMp = 0;
  FIELDS_OF(BaseSkillData, intervalHit, regenMp)
};
RECORDS(YangFei, SK_YangFei_0, SK_YangFei_1, SK_YangFei_2)

namespace {
class HeroYangFei : public BaseHero {
  static constexpr float kStrikeDelay = 1;
  static constexpr const char* kColorOfGift[] = {"ember", "tarn", "heather", "water"};  // the debuffs, then MP

  KitSkill<SK_YangFei_0> dance{*this};
  KitSkill<SK_YangFei_1> fan{*this};
  KitSkill<SK_YangFei_2> gifts{*this};
  int volleys = 0;  // from the last special one on
  Enemies bleedingEnemies;

  void OnInitModeDone() override {  // who has fallen may come back as another
    Listen(EventID::EnemyDie, *this, [this](const Ref<BaseUnit>& enemy) {
      if (std::erase(bleedingEnemies, enemy) > 0)
        DebugCustom::LogFormat("RemoveBleedingEnemy, Remaining={0}", bleedingEnemies.size());
    });
  }

  void CastSkill() override {
    EffectController::Instance()->SpawnFx("effects/petals", View::camera);
    Start(LetAllBleed());
  }
  Routine LetAllBleed() {
    co_await Seconds(kStrikeDelay);
    PlaySfx("sfx_swords");
    CameraController::Instance()->AddShake(CameraShakeType::Medium);
    AttackData attack = SkillAttack(dance, dance->damageMultiply);
    attack.critType = AttackCritType::Critable;
    bleedingEnemies = GameController::Instance()->GetEnemies();
    std::erase_if(bleedingEnemies, [](const Ref<BaseUnit>& enemy) {
      return enemy->IsDead() || !enemy->IsInBattleField();  // who comes later must not bleed
    });
    HitAll(Enemies(bleedingEnemies), attack, "effects/sword_cut");
    for (int second = 0; second < dance->bleedDuration; ++second) {
      co_await Seconds(1);
      for (const Ref<BaseUnit>& enemy : Enemies(bleedingEnemies))
        if (enemy && !enemy->IsDead()) Bleed(*enemy);
    }
  }
  void Bleed(BaseUnit& enemy) {
    const bool isWorldBoss = enemy.object.Find<WorldBossRobot>() != nullptr;  // its HP mean nothing
    const float most = stats.attack * dance->maxDamageByAttack;
    const float damage = isWorldBoss ? most : std::min(enemy.stats.maxHp * dance->maxHpDamagePerSecond, most);
    enemy.TakeDamageOverTime(
        {{.type = DamageType::BLEED, .damage = damage, .isIgnoreDefense = !isWorldBoss}, *this, enemy});
  }

  void ReleaseNormalAttack() override {
    const int bullets = fan ? fan->bullets : 1;
    const bool isSpecial = gifts && volleys++ >= gifts->intervalHit;
    if (isSpecial) volleys = 1;
    const std::vector<int> gifted = isSpecial ? ChooseGifted(bullets) : std::vector<int>();
    if (isSpecial) DebugCustom::Log("SpecialBullet=" + ToText(gifted));
    const auto prepare = [&](BaseBullet& shot, int index) {
      const char* color = std::ranges::count(gifted, index) > 0 ? kColorOfGift[GiveOne(shot.attack)] : "light";
      shot.object.Get<Image>().sprite = Format("shot/comet?color={0}", color);
    };
    Shoot(GetNormalAttackData(ShareOfBullet(bullets)),
          {.bullets = bullets, .isPiercing = isSpecial, .prepare = prepare});
  }
  static std::vector<int> ChooseGifted(int bullets) {  // never the last of the fan
    std::vector<int> indices;
    for (int index = 0; index < bullets - 1; ++index) indices.push_back(index);
    chance.Shuffle(indices);
    indices.resize(std::min<std::size_t>(indices.size(), bullets < 4 ? 1 : 2));
    return indices;
  }
  std::size_t GiveOne(AttackData& attack) {  // one of the debuffs, or MP for the castle
    const std::vector<StatsAdjustmentData>& debuffs = gifts.Effects().debuffs;
    const auto gift = std::size_t(chance.Index(int(debuffs.size()) + 1));
    if (gift == debuffs.size()) {
      BaseCastle::Instance()->AdjustMp(gifts->regenMp);
      DebugCustom::LogFormat("RegenCastleMp={0}", gifts->regenMp);
    } else {
      attack.listStatsAdjustmentData = {debuffs[gift]};
    }
    return gift;
  }
};
COMPONENT(HeroYangFei)
}  // namespace
