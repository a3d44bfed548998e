// Triton sends a wave up the whole lane: it strikes each enemy once and carries it back. He throws three tridents at
// once.
#include "heroes_realtime/hero_kit.h"

// The skill moves a wave from the wall to beyond the top of the view, while a routine looks again
// and again at the band around it and strikes whoever is new there. Normal attacks throw three
// tridents, with a chance of a second volley shortly after.
struct SK_Triton_Active : BaseActiveSkillData {
  float damageMultiply = 3;  // of an attack
  FIELDS_OF(BaseActiveSkillData, damageMultiply)
};
struct SK_Triton_Passive_1 : BaseSkillData {
  float ratePierce = 0;
  FIELDS_OF(BaseSkillData, ratePierce)
};
struct SK_Triton_Passive_2 : BaseSkillData {
  float rateMultishot = 0;
  FIELDS_OF(BaseSkillData, rateMultishot)
};
RECORDS(Triton, SK_Triton_Active, SK_Triton_Passive_1, SK_Triton_Passive_2)

namespace {
class HeroTriton : public BaseHero {
  static constexpr float kWaveSeconds = 5, kWaveLooks = .05f, kRumbleSeconds = 3.5f;
  static constexpr float kWaveHeight = 1, kBeyondTop = 7;  // world units
  // A limit no battle is meant to reach, so that the band leaves nobody out.
  static constexpr std::size_t kAll = 1000;
  static constexpr float kCarried = .5f, kCarriedSeconds = .38f;
  static constexpr float kTrident = .7f, kSecondVolley = .15f;

  KitSkill<SK_Triton_Active> wave{*this};
  KitSkill<SK_Triton_Passive_1> piercing{*this};
  KitSkill<SK_Triton_Passive_2> secondVolley{*this};

  void CastSkill() override {
    PlaySfx("sfx_wave");
    CameraController::Instance()->AddShake(.07f, kRumbleSeconds);
    Start(SendWave());
  }
  Routine SendWave() {
    const Ref<BaseEffect> water = EffectController::Instance()->SpawnFx("effects/tidal_wave", {0, WallY()});
    // The wave is still over an enemy at the next look, .05 seconds later; without this list it
    // would strike him each time.
    std::vector<int> struck;  // battle ids
    // The movement runs beside the loop, which reads the water's present height at each look. Both
    // last 5 seconds: 5 / .05 makes 100 looks.
    MoveTo(water->object, {0, View::Top() + kBeyondTop}, kWaveSeconds);
    for (int looksLeft = CountHits(kWaveSeconds, kWaveLooks); looksLeft > 0; --looksLeft) {
      for (const Ref<BaseUnit>& enemy : EnemiesInBand(water->object.World().y, kWaveHeight, kAll)) {
        if (std::ranges::count(struck, enemy->battleId) > 0) continue;
        struck.push_back(enemy->battleId);
        HitAll({enemy}, SkillAttack(wave, wave->damageMultiply), "effects/splash_water");
        // The blow may have killed him, and only the living are carried.
        if (!enemy->IsDead()) enemy->KnockBack(kCarried, kCarriedSeconds);
      }
      co_await Seconds(kWaveLooks);
    }
    water->End();
  }

  void ReleaseNormalAttack() override {
    ThrowTridents();
    if (secondVolley && RollVolleys(secondVolley->rateMultishot)) After(kSecondVolley, [this] { ThrowTridents(); });
  }
  void ThrowTridents() {
    // Each trident has .7 of an attack, so three on one enemy make 2.1.
    AttackData attack = GetNormalAttackData(kTrident);
    if (piercing) attack.listStatsAdjustmentData = piercing.Effects().debuffs;
    // One roll holds for all three tridents; a second volley calls this method again and rolls
    // anew.
    Shoot(attack, {.bullets = 3, .isPiercing = piercing && chance.Roll(piercing->ratePierce)});
  }
};
COMPONENT(HeroTriton)
}  // namespace
