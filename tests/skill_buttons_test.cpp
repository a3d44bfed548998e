/*
 * Fights battles and works the buttons of active skills by taps and by touches, then reads the
 * castle's MP, the turret's attack and the parts of the button to see whether a skill was cast.
 * Most tests start with BeginWithReadySkill, which begins a battle and returns a button that
 * shows. Tap calls the button directly, while Drag and the touch tests go through pixels and need
 * frames in between for the touches to be handled.
 */
#include "battle_fixture.h"
#include "battle_realtime/combat/base_bullet.h"
#include "battle_realtime/combat/base_player.h"
#include "battle_realtime/hud/button_active_skill.h"
#include "battle_realtime/hud/skill_aim_view.h"
#include "battle_realtime/hud/ui_game_play.h"
#include "battle_realtime/units/base_enemy.h"
#include "core/event_dispatcher.h"
#include "core/ids/enemies.h"
#include "core/ids/event_id.h"
#include "core/ids/heroes.h"
#include "core/ids/turrets.h"
#include "core/ui/popup_toast_message.h"
#include "data/records/user_hero_data.h"
#include "data/records/user_profile_data.h"
#include "data/records/user_turret.h"
#include "data/records/user_turret_data.h"

namespace {
class SkillButtons : public BattleTest {
protected:
  SkillButtons() { SetFrameParts({.input = TellInput}); }

  static void Tap(Object& button) { button.Get<Button>().OnTap({}); }

  // Of the turret, after the battle's first seconds.
  Object& BeginWithReadySkill(int stage = 105) {
    Begin(stage);
    Play(3.1);
    // Takes the first button that shows, so it is the turret's only as long as no hero with a
    // button comes before it.
    for (ButtonActiveSkill* button : UIGamePlay::Instance()->object.FindBelow<ButtonActiveSkill>())
      if (button->object.Shown()) return button->object;
    throw std::runtime_error("no skill has a button");
  }
  // The target is in world units, like the button's place behind the HUD. Frames run after each
  // step so that the press, the move and the release are handled one after another.
  void Drag(const Object& button, Vec2 target) {
    TouchDown(View::ToPixels(WorldBehind(button)));
    Frames(2);
    TouchMove(View::ToPixels(target));
    Frames(2);
    TouchUp(View::ToPixels(target));
    Frames(2);
  }
  // Looked up at every call, so it follows a test that begins a second battle.
  static BaseCastle& Castle() { return *GameController::Instance()->mode->castle; }
  static BaseUnit& Turret() { return *GameController::Instance()->mode->turret; }
};

TEST_F(SkillButtons, CastForMpAndRestAfterwards) {
  Object& button = BeginWithReadySkill();
  const float attack = Turret().stats.attack, mp = Castle().mp;
  Tap(button);
  EXPECT_GT(Turret().stats.attack, attack);
  // No frame has run since the tap, so nothing has been regained and the price of 30 shows
  // exactly.
  EXPECT_EQ(Castle().mp, mp - 30);

  Play(2);
  EXPECT_TRUE(button.Part("wait").Shown());
  const float rest = Castle().mp;
  Tap(button);
  EXPECT_EQ(Castle().mp, rest);
  // With the 2 seconds above this makes 10 since the cast, by which time the attack must be back
  // to its old value.
  Play(8);
  EXPECT_EQ(Turret().stats.attack, attack) << "the rage is over";
}

TEST_F(SkillButtons, AreLeftOnlyIfAllHaveRestedThoughTheMpAreBackEarlier) {
  Object& button = BeginWithReadySkill();
  EXPECT_TRUE(UIGamePlay::Instance()->AreAllSkillsLeft());
  Tap(button);
  // Fills the MP again, so that only the skill's rest can make the answer false.
  Castle().AdjustMpPercent(1);
  EXPECT_FALSE(UIGamePlay::Instance()->AreAllSkillsLeft());
}

TEST_F(SkillButtons, DoNothingWithoutMpOrAfterTheBattle) {
  Object& button = BeginWithReadySkill();
  const float attack = Turret().stats.attack;
  // Leaves exactly 29 MP, one short of the price of 30.
  Castle().AdjustMp(29 - Castle().mp);
  Tap(button);
  EXPECT_EQ(Turret().stats.attack, attack);
  EXPECT_FALSE(button.Part("wait").Shown());
  EXPECT_EQ(button.Get<Clips>().Current(), "refuse");

  // With full MP only the end of the battle can keep the skill from being cast.
  Castle().AdjustMpPercent(1);
  GameController::Instance()->mode->EndGame(true);
  Tap(button);
  EXPECT_EQ(Castle().MpPercent(), 1);
}

TEST_F(SkillButtons, AimedOnesAreDraggedToTheFieldAndDroppedOnTheWallToThinkAgain) {
  user.heroes.ReceiveHero(HeroID::DALTON, Quality::COMMON, 1);
  // In the first slot, his button is the one that BeginWithReadySkill finds, and not the turret's.
  user.profile.lastPlayedTeam.heroes[0] = HeroID::DALTON;
  Object& grenade = BeginWithReadySkill();
  Tap(grenade);
  EXPECT_TRUE(FindShown<PopupToastMessage>()) << "that it wants to be dragged";
  EXPECT_EQ(Castle().MpPercent(), 1);
  // In this battle y = -5 is on the wall, where a drop casts nothing, and y = 2 is in the field.
  Drag(grenade, {0, -5});
  EXPECT_EQ(Castle().MpPercent(), 1);
  EXPECT_FALSE(grenade.Part("wait").Shown());

  Drag(grenade, {0, 2});
  EXPECT_LT(Castle().MpPercent(), 1);
  EXPECT_TRUE(grenade.Part("wait").Shown());
}

TEST_F(SkillButtons, OthersAreCastWhereverOnTheFieldTheyAreDropped) {
  Object& button = BeginWithReadySkill();
  const float attack = Turret().stats.attack;
  Drag(button, {-3, -5});
  EXPECT_EQ(Castle().MpPercent(), 1) << "dropped on the wall to think again";
  Drag(button, {0, 2});
  EXPECT_LT(Castle().MpPercent(), 1);
  EXPECT_GT(Turret().stats.attack, attack);

  // Begins another battle, with full MP and a rested skill; the button of the first one isn't used
  // any more.
  Object& other = BeginWithReadySkill();
  Drag(other, WorldBehind(other) + Vec2{.3f, 0});
  EXPECT_LT(Castle().MpPercent(), 1) << "a finger that slips is still a tap";
}

TEST_F(SkillButtons, TwoFingersOnOneButtonCastOnce) {
  Object& button = BeginWithReadySkill();
  TouchDown(View::ToPixels(WorldBehind(button)), 0);
  TouchMove(View::ToPixels({0, 2}), 0);
  Frames(2);
  // Casts while finger 0 is still aiming, so its release below comes to a skill that already
  // rests.
  Tap(button);
  const float mp = Castle().mp;
  TouchUp(View::ToPixels({0, 2}), 0);
  Frames(1);
  // One frame may give back up to 1 MP, whereas a second cast would take the MP below what they
  // were.
  EXPECT_LE(Castle().mp, mp + 1);
  EXPECT_GE(Castle().mp, mp) << "the skill rests: it is neither cast nor paid again";
}

TEST_F(SkillButtons, NothingIsCastIntoAPauseByAFingerThatWasAiming) {
  Object& button = BeginWithReadySkill();
  TouchDown(View::ToPixels(WorldBehind(button)), 0);
  TouchMove(View::ToPixels({0, 2}), 0);
  Frames(2);
  UIGamePlay::Instance()->Pause();
  TouchUp(View::ToPixels({0, 2}), 0);
  Frames(2);
  // The release during the pause must not cast, and after Resume the skill must be ready rather
  // than stuck in its aim.
  EXPECT_EQ(Castle().MpPercent(), 1);
  UIGamePlay::Instance()->Resume();
  Frames(2);
  EXPECT_TRUE(button.Get<ButtonActiveSkill>().IsReady());
}

TEST_F(SkillButtons, TwoThumbsAimTwoSkills) {
  BeginWithTeam({HeroID::DALTON, HeroID::PAVEL});
  Play(3.1);
  std::vector<ButtonActiveSkill*> buttons = UIGamePlay::Instance()->object.FindBelow<ButtonActiveSkill>();
  Object& hud = UIGamePlay::Instance()->object;
  const auto aims = [&hud] {
    return std::ranges::count_if(hud.FindBelow<SkillAimView>(), [](const auto* aim) { return aim->object.Shown(); });
  };
  const Vec2 goals[] = {{-1, 2}, {1, 3}};
  // The number serves as the finger's id, the button's index and the goal's index at once.
  for (const int thumb : {0, 1}) {
    TouchDown(View::ToPixels(WorldBehind(buttons.at(std::size_t(thumb))->object)), thumb);
    TouchMove(View::ToPixels(goals[thumb]), thumb);
  }
  Frames(2);
  EXPECT_EQ(aims(), 2);
  EXPECT_TRUE(hud.Part("cancelSkill").Shown());
  TouchUp(View::ToPixels(goals[1]), 1);
  Frames(2);
  EXPECT_EQ(aims(), 1) << "the first one still aims";
  EXPECT_TRUE(hud.Part("cancelSkill").Shown());

  // The first thumb is never lifted: the end of the battle itself has to clear its aim and the
  // cancel sign.
  GameController::Instance()->mode->EndGame(true);
  EXPECT_EQ(aims(), 0);
  EXPECT_FALSE(hud.Part("cancelSkill").Shown());
}

TEST_F(SkillButtons, WhoFallsByTheRagingBallistaExplodesOnceAmongTheOthers) {
  Object& button = BeginWithReadySkill();
  // Keeps the allies out of it, so that the hits counted come from the turret's shot and its
  // blast.
  GameController::Instance()->SetActiveAllies(false);
  Tap(button);
  std::vector<Ref<BaseEnemy>> crowd;
  for (const float x : {0.f, .3f, .6f, 2.5f})
    crowd.emplace_back(BaseEnemy::Spawn(EnemyID::STREET_1_BALANCE, Castle().object, {.place = {x, 3}, .level = 10}));
  Frames(1);
  int blasts = 0;
  Listen(EventID::EnemyTakeDamage, Castle(),
         [&](const ProcessedAttackData& hit) { blasts += hit.type == DamageType::SPLASH; });
  // The shot fells the first, whose blast hits the second and the third: 2 splash hits. If the
  // second, felled by that blast, exploded too, the third would take another hit and make it more.
  // The fourth stands too far away at 2.5.
  crowd[0]->hp = crowd[1]->hp = 1;
  crowd[0]->TakeAttack(Turret().GetNormalAttackData(1));
  EXPECT_TRUE(crowd[1]->IsDead());
  EXPECT_FALSE(crowd[2]->IsDead());
  EXPECT_EQ(blasts, 2);
}

TEST_F(SkillButtons, AGrownBallistaShootsAFanOfWeakerBolts) {
  UserTurret& ballista = *user.turrets.GetData(TurretID::BALISTA);
  ballista.level = 101;
  ballista.quality = int(Quality::RARE);
  Begin(105);
  std::vector<BaseBullet*> bolts;
  // Waits at most 600 frames and stops at the first one with a bolt in sight, so that only a
  // single volley is measured.
  for (int frame = 0; frame < 600 && bolts.empty(); ++frame) {
    Frames(1);
    bolts = GameController::Instance()->object.FindBelow<BaseBullet>();
    std::erase_if(bolts, [](const BaseBullet* bolt) { return !bolt->object.Shown(); });
  }
  ASSERT_EQ(bolts.size(), 3);
  // Neighbours are 5 degrees apart, so the three bolts span 10.
  EXPECT_NEAR(bolts[1]->object.angle - bolts[0]->object.angle, 5, .01f);
  EXPECT_NEAR(bolts[2]->object.angle - bolts[1]->object.angle, 5, .01f);
}
}  // namespace
