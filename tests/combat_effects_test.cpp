/*
 * Covers the short-lived sights of a battle: pooled effects, marks that follow a unit, floating
 * texts for hits and healing, and coins that turn into gold. The tests work through one
 * EffectController made from its model, except where they ask PoolingController directly. Frames
 * and Play move the time after which effects hide, texts fade and coins arrive, and Shown reads
 * the texts back from the FloatingTexts below the controller.
 */
#include "core/effects/effect_controller.h"
#include "core/event_dispatcher.h"
#include "core/ids/event_id.h"
#include "core/pooling_controller.h"
#include "engine_fixture.h"

namespace {
class CombatEffects : public EngineTest {
protected:
  EffectController& effects = MakeEffects();

  static EffectController& MakeEffects() {
    Object& made = Object::Instantiate("models/effect_controller");
    // The fixture holds a plain reference to this controller, so its object has to outlive the
    // scene that one of the tests replaces.
    made.Keep();
    return made.Get<EffectController>();
  }
  std::vector<FloatingTexts::Seen> Shown() const { return effects.object.FindBelow<FloatingTexts>()[0]->Shown(); }
  std::vector<std::string> Texts() const {
    std::vector<std::string> texts;
    for (const auto& shown : Shown()) texts.push_back(shown.text);
    return texts;
  }
};

TEST_F(CombatEffects, TheNextOneIsTheOneThatHid) {
  Object& first = effects.SpawnFx("effects/hit", {1, 2}).object;
  first.scale = {3, 3};
  EXPECT_NE(&effects.SpawnFx("effects/hit", {1, 2}).object, &first) << "it still shows";
  EXPECT_NE(&effects.SpawnFx("effects/puff", {1, 2}).object, &first);
  Play(2);
  EXPECT_FALSE(first.Shown()) << "its particles have gone";

  const std::vector<Object*> again{&effects.SpawnFx("effects/hit", {0, 1}).object,
                                   &effects.SpawnFx("effects/hit", {0, 1}).object};
  // One of the two spawns must get the hidden object back and the other must not, whichever comes
  // first; handing it out twice would let two users move the same effect.
  EXPECT_EQ(std::count(again.begin(), again.end(), &first), 1);
  EXPECT_EQ(first.World(), Vec2(0, 1));
  EXPECT_EQ(first.scale, Vec2(1, 1)) << "as in its model, whatever its last user did";
}

TEST_F(CombatEffects, PoolsForgetWhatWentWithItsScene) {
  Object& field = Object::Create("field");
  const Ref<Object> bullet = PoolingController::Get("effects/streak", field);
  bullet->Show();
  field.Hide();  // the bullet goes back, though nobody hid it
  field.Show();
  EXPECT_FALSE(bullet->Shown());
  EXPECT_EQ(Ref<Object>(PoolingController::Get("effects/streak", field)), bullet);
  bullet->Show();
  // The bullet is destroyed with its field. The pool must notice this and make a new one for the
  // next field instead of handing out the dead object.
  field.Destroy();
  EXPECT_EQ(PoolingController::Get("effects/streak", Object::Create("next")).name, "streak");
}

TEST_F(CombatEffects, MarksFollowTheirUnitAndGoWithIt) {
  Object& unit = Object::Create("unit");
  unit.scale = {-2, 2};  // a boss who looks to the left
  const Ref<BaseEffect> stun = effects.SpawnFx("effects/stun", unit, {0, 1});
  unit.position = {2, 3};
  Frames(2);
  // The offset is added in world units, without the unit's scale: {2, 3} and {0, 1} give {2, 4}.
  // From the scale of {-2, 2} the mark takes only the size, so it is not mirrored when its unit
  // looks to the left.
  EXPECT_EQ(stun->object.World(), Vec2(2, 4));
  EXPECT_EQ(stun->object.scale, Vec2(2, 2));
  unit.Destroy();
  Frames(1);
  EXPECT_FALSE(stun->object.Shown());

  effects.SpawnFx("effects/fire", Vec2{});
  WriteContent("scenes/Next", R"({ "name": "Next" })");
  LoadScene("Next");
  Frames(1);
  EXPECT_EQ(FindShown<BaseEffect>(), nullptr) << "nothing burns on in the next scene";
}

TEST_F(CombatEffects, TextsOfTheLaneStayBetweenWhatStandsAtItsSides) {
  constexpr float kWaves = 331, kCastleSkills = -300, kHalfOfWord = 50;  // canvas units; a short word's
  effects.ShowTextDamage({3.4f, 1}, HitResult{.isCrit = true});
  effects.ShowTextDamage({-3.4f, 1}, HitResult{.isCrit = true});
  ASSERT_EQ(Shown().size(), 2u);
  // A text is placed by its middle, so half a word must still fit beside it: the right one stays
  // below 331 - 50 = 281, the left one above -300 + 50 = -250.
  EXPECT_LT(Shown()[0].at.x, kWaves - kHalfOfWord);
  EXPECT_GT(Shown()[1].at.x, kCastleSkills + kHalfOfWord);
}

TEST_F(CombatEffects, TextsTellWhatAHitWas) {
  using enum DamageType;
  effects.ShowTextDamage({0, 1}, HitResult{.type = NORMAL_ATTACK, .damage = 1284.9f});
  effects.ShowTextDamage({0, 2}, HitResult{.type = BURN, .damage = 7, .isIgnoreDefense = true});
  effects.ShowTextDamage({0, 3}, HitResult{.type = SPLASH, .damage = 96, .isIgnoreDefense = true});
  effects.ShowTextDamage({0, 4}, HitResult{.type = SPLASH, .damage = 96, .isCrit = true, .isIgnoreDefense = true});
  effects.ShowTextDamage({}, HitResultTB{.damage = 250.5f, .isCrit = true});
  effects.ShowTextDamage({}, HitResultTB{.damage = 250, .isCrit = true, .isBlocked = true});
  effects.ShowTextHeal({}, 2'500'000);
  // Fractions are cut and not rounded, so 1284.9 becomes 1,284. A hit that ignores defence gets
  // the knife only as SPLASH, not as BURN, and a critical one shows its word instead of the
  // number. For HitResultTB a critical hit keeps its number, and a block hides it even when the
  // hit was critical.
  EXPECT_EQ(Texts(), (std::vector<std::string>{"1,284", "7", "<sprite=🔪> 96", "<sprite=💥> Critical", "-250", "Block",
                                               "+2.50M"}));
  Play(1);
  EXPECT_TRUE(Texts().empty());
}

TEST_F(CombatEffects, NumbersOfOneUnitDontCoverEachOther) {
  constexpr float kHeight = 26;
  const auto hit = [&](float damage) { effects.ShowTextDamage({2, 1}, HitResultTB{.damage = damage}); };
  hit(1), hit(2);
  Play(.1);
  hit(3);
  effects.ShowTextDamage({.6f, 1}, HitResultTB{.damage = 4});  // his neighbour
  effects.ShowTextHeal({2, .6f}, 5);                           // below the hits
  Play(.2);
  const auto shown = Shown();
  ASSERT_EQ(shown.size(), 5);
  // Newer numbers push the earlier ones of the same unit up by more than a line, even when two
  // come in the same moment, so the list runs from top to bottom.
  for (int earlier : {0, 1}) EXPECT_GT(shown[earlier].at.y, shown[earlier + 1].at.y + kHeight);
  // The neighbour stands 1.4 units aside and has a column of its own, level with the newest number
  // here.
  EXPECT_EQ(shown[3].at.y, shown[2].at.y);
  EXPECT_LT(shown[4].at.y, shown[2].at.y - kHeight);
}

TEST_F(CombatEffects, InTheCrowdOfALaneNoTextCoversAnother) {
  const HitResult crit{.damage = 9, .isCrit = true};
  effects.ShowTextDamage({}, crit);
  effects.ShowTextDamage({.3f, 0}, crit);
  effects.ShowTextDamage({.3f, .1f}, HitResult{.damage = 9});
  // The second and third hits land only .3 units from the first, so their texts are left out and
  // not moved elsewhere.
  EXPECT_EQ(Texts().size(), 1);
  effects.ShowTextDamage({0, -1}, crit);
  EXPECT_EQ(Texts().size(), 1) << "the same word again, over the next head";
  effects.ShowTextDamage({0, -1}, HitResult{.damage = 9});
  effects.ShowTextDamage({3, 0}, crit);
  // Another text over the next head is let in, and so is the same word once it is 3 units away,
  // which makes three.
  EXPECT_EQ(Texts().size(), 3);
  Play(.8);
  effects.ShowTextDamage({}, HitResult{.damage = 8});
  EXPECT_EQ(Texts().size(), 4) << "the first has risen, and fades";
}

TEST_F(CombatEffects, CoinsBringTheirGoldToTheCounterOnce) {
  float collected = 0;
  Listen(EventID::CollectGold, effects, [&](float value) { collected += value; });
  effects.SpawnGold({1, 1}, 0);
  effects.SpawnGold({1, 1}, 5);
  effects.SpawnGold({2, 1}, 7);
  Play(3);
  EXPECT_EQ(collected, 0) << "they lie for a while";
  Play(2);
  // The coins worth 5 and 7 arrive between the third and the fifth second and add up to 12, to
  // which the spawn of 0 brings nothing. Five more seconds must not pay them again.
  EXPECT_EQ(collected, 12);
  Play(5);
  EXPECT_EQ(collected, 12);
}
}  // namespace
