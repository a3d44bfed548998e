#include "battle_realtime/hud/ui_game_play.h"

#include <algorithm>

#include "battle/popup_pause.h"
#include "battle_realtime/controller/base_mode.h"
#include "battle_realtime/controller/game_controller.h"
#include "battle_realtime/hud/area_control_turret.h"
#include "battle_realtime/hud/button_active_skill.h"
#include "battle_realtime/hud/button_skill_castle.h"
#include "battle_realtime/turrets/base_turret.h"
#include "core/audio_manager.h"
#include "core/effects/effect_controller.h"
#include "core/event_dispatcher.h"
#include "core/game_config.h"
#include "core/ids/event_id.h"
#include "core/ids/heroes.h"
#include "core/ids/items.h"
#include "core/localize_manager.h"
#include "core/shown_numbers.h"
#include "core/this_run.h"
#include "core/ui/tells_on_tap.h"
#include "core/ui/ui_manager.h"
#include "data/campaign/campaign_map.h"
#include "data/campaign/campaign_utils.h"
#include "data/modes/dynamic_value.h"
#include "data/modes/mode_name.h"
#include "data/profile/premium.h"
#include "data/records/item_utils.h"
#include "data/records/user_campaign_data.h"
#include "data/records/user_setting_data.h"
#include "data/units/factions.h"
#include "data/units/static_unit_data.h"
#include "data/user_data.h"
#include "engine/ui/widget_sound.h"
#include "startup/tutorial/tutorial_controller.h"
#include "views/price_tag.h"

COMPONENT(UIGamePlay)

namespace {
constexpr int kFirstStageWithPause = 103, kFirstStageWithRescue = 103;
constexpr int kKillsByHand = 2;
constexpr std::size_t kTurretSlot = 4;  // of the skills' buttons, after the heroes'
constexpr float kProgressSeconds = 1;
constexpr float kInDanger = .3f;           // with less of them their bar turns red
constexpr float kRescueTold = 3;           // seconds, when its button is ready for the first time
constexpr int kLastStageOfOneColor = 400;  // until the player has passed it, hard mode looks like the other

struct ToldInRun {
  bool ofAuto = false;  // or who saves his skills would read it in each battle
};

void TellOfRescue() {
  if (GameController::Instance()->mode->isEndMode) return;
  UIManager::Instance()->ShowToastMessage("The heart above restores your castle, twice in a battle.");
}

std::string OfMost(float value, float most) { return Format("{0:n0}/{1:n0}", std::round(value), std::round(most)); }
}  // namespace

void UIGamePlay::OnCreate() {
  Listen(EventID::InitModeDone, *this, [this] { Initialize(); });
  Listen(EventID::CollectGold, *this, [this] { icGold->Play("bump"); });
  Listen(EventID::EndGame, *this, [this] { popupPause->Close(); });  // the world boss fights on behind it
  btPause->clicked.Connect(*this, [this] { Pause(); });
  btAuto->clicked.Connect(*this, [this] { ToggleAutoFire(); });
  btRecharge->clicked.Connect(*this, [this] { RechargeMp(); });
  BackPressed().Connect(*this, [this] { Back(); });
  AppLeft().Connect(*this, [this] {
    const bool hasBegun = !UIManager::Instance()->IsOpen(UIKey::POWER_UP);
    if (MayPause() && hasBegun) Pause();
  });
}

void UIGamePlay::Initialize() {
  mode = GameController::Instance()->mode;
  mode->castle->changed.Connect(*this, [this] { UpdateCastle(); });
  mode->bossComes.Connect(*this, [this] { WarnOfBoss(); });
  UpdateCastle();
  CampaignStage() > 0 ? ShowStage() : ShowModeName();
  CreateSkillButtons();
  ShowAutoFire();
  LetAimByHandAtFirst();
  ShowPrice(*txCostGemRechargeMp, ItemType::GEM, mode->castle->GetCostRechargeMp());
  btPause->object.SetShown(MayPause());
  ShowPartsOfMode();
  if (mode->turret) areaControlTurret->turret = mode->turret->object.Get<BaseTurret>();
  if (const Ref<EffectController> effects = EffectController::Instance()) effects->SetGoldIcon(icGold->object);
}

int UIGamePlay::CampaignStage() const {
  const DynamicValue& battle = DynamicValue::Instance();
  return battle.curGameMode == GameMode::CAMPAIGN ? battle.lastPlayedCampaignStage : 0;
}

void UIGamePlay::ShowStage() {
  const DynamicValue& battle = DynamicValue::Instance();
  txModeInfo->text = CampaignUtils::GetStageNameId(battle.lastPlayedCampaignStage);
  const bool isHardShown = battle.isPlayingCampaignHard && User().campaign.currentStageId > kLastStageOfOneColor;
  txModeInfo->color = isHardShown ? colorModeHard : colorStage;
  const CampaignStageData* stage = GameData::staticData.campaign->GetStageData(battle.lastPlayedCampaignStage);
  if (const CampaignMapData* map = GameData::staticData.campaign->GetMapDataByStageId(battle.lastPlayedCampaignStage))
    txModeInfo->object.Parent()->Get<TellsOnTap>().text = map->mapName;
  icBoss->SetShown(stage && std::ranges::any_of(stage->waves.back().groups, [](const GroupSpawnData& group) {
                     return group.type != EnemyType::NORMAL;
                   }));
}

// In the place of the stage.
void UIGamePlay::ShowModeName() {
  const DynamicValue& battle = DynamicValue::Instance();
  txModeInfo->object.Parent()->Hide();
  plateMode->Show();
  txModeName->text = GetModeName(battle.curGameMode);
  if (battle.curGameMode == GameMode::BOSS) txModeName->color = battle.isBossHard ? colorModeHard : colorBossHunting;
}

void UIGamePlay::ShowPartsOfMode() {
  const bool isCampaign = CampaignStage() > 0;
  progressSpawn->object.SetShown(isCampaign);
  btRescue->SetShown(CampaignStage() >= kFirstStageWithRescue && !DynamicValue::Instance().isPlayingCompletedStage);
  if (btRescue->Shown() && CampaignStage() == kFirstStageWithRescue) After(kRescueTold, TellOfRescue);
  groupGold->SetShown(isCampaign || DynamicValue::Instance().curGameMode == GameMode::FARM_GOLD);
  uiWorldBoss->SetShown(DynamicValue::Instance().curGameMode == GameMode::WORLD_BOSS);
  groupTime->SetShown(mode->TimeLeft().has_value());
  if (DynamicValue::Instance().curGameMode == GameMode::TRIAL)
    hp->object.Get<TellsOnTap>().text = "In a trial the castle can't fall.";
}

void UIGamePlay::CreateSkillButtons() {
  const TeamData& team = DynamicValue::Instance().playerTeamData;
  const StaticUnitData& units = *GameData::staticData.units;
  if (mode->turret)
    CreateButtonSkill(*mode->turret, kTurretSlot, units.GetTurretData(team.turret->id)->GetFactionData().color);
  for (const auto& [slot, data] : team.heroes) {
    const Ref<BaseUnit> hero = mode->GetHeroBySlotIndex(slot);
    if (!hero) continue;
    const HeroData& kind = *units.GetHeroData(data.id);
    CreateButtonSkill(*hero, std::size_t(slot), kind.GetFactionData().color);
    skillButton.at(std::size_t(slot))->SetIcon(SkillIconInOutfit(kind, data.outfitId));
  }
  HideUntilTheirLessons(team);
}

void UIGamePlay::CreateButtonSkill(const BaseUnit& unit, std::size_t slot, const std::string& color) {
  auto& player = unit.object.Get<BasePlayer>();
  if (!player.ActiveSkill()) return;
  ButtonActiveSkill& button = *skillButton.at(slot);
  button.Init(player, color);
}

bool UIGamePlay::IsTurretSkillReady() const { return skillButton.at(kTurretSlot)->IsReady(); }

int UIGamePlay::CountSkillsAtRest() const {
  return int(std::ranges::count_if(skillButton,
                                   [](const auto& button) { return button->object.Shown() && !button->IsReady(); }));
}

// Who has learned to aim the turret has its skill from the start.
void UIGamePlay::HideUntilTheirLessons(const TeamData& team) {
  using enum TutorialType;
  if (CampaignStage() == 101 && TutorialController::IsDue(CONTROL_TURRET))
    HideUntilLesson(*skillButton.at(kTurretSlot), USE_SKILL_TURRET);
  if (CampaignStage() != 102 || !TutorialController::IsDue(USE_DALTON_GRENADE_AND_RECHARGE_MANA)) return;
  for (const auto& [slot, hero] : team.heroes)
    if (hero.id == HeroID::DALTON)
      HideUntilLesson(*skillButton.at(std::size_t(slot)), USE_DALTON_GRENADE_AND_RECHARGE_MANA);
}

void UIGamePlay::HideUntilLesson(ButtonActiveSkill& button, TutorialType lesson) {
  if (!button.object.Shown()) return;  // it is nobody's
  button.object.Hide();
  Listen(EventID::BeginTutorial, button, [&button, lesson](TutorialType begun) {
    if (begun == lesson) button.object.Show();
  });
}

// In the first stage the player aims by hand, until he has seen how that works.
void UIGamePlay::LetAimByHandAtFirst() {
  if (CampaignStage() != 101 || DynamicValue::Instance().isPlayingCampaignHard ||
      !GameConfig::Instance()->isEnableTutorial)
    return;
  areaControlTurret->RemindToAim();
  btAuto->object.Hide();
  Listen(EventID::EnemyDie, *this, [this] {
    if (++countEnemyDie == kKillsByHand) btAuto->object.Show();
  });
}

// ---- what changes during the battle
void UIGamePlay::UpdateCastle() {
  const BaseCastle& castle = *mode->castle;
  hp->value = castle.HpPercent();
  hp->color = castle.HpPercent() < kInDanger ? "ember" : "moss";
  mp->value = castle.MpPercent();
  txRemainingHp->text = OfMost(castle.hp, castle.stats.maxHp);
  const float mpToSpend = castle.MpPercent() < 1 ? std::floor(castle.mp) : castle.mp;  // 29.6 don't pay for 30
  txRemainingMp->text = OfMost(mpToSpend, castle.stats.maxMp);
  btRecharge->SetInteractable(castle.MpPercent() < 1);
  shield->value = castle.ShieldPercent();
  shield->object.SetShown(castle.HasShieldSkill());
  ShowCastleSkills();
  knowsSkills |= castle.MpPercent() < 1;  // he has cast one
  const bool isHurt = castle.HpPercent() < 1 && !castle.IsDead();
  // Who casts nothing then may think that AUTO does.
  const bool mayWait = DynamicValue::Instance().isAutoFire && HasSkill() && !knowsSkills;
  if (isHurt && mayWait && !std::exchange(ThisRun<ToldInRun>().ofAuto, true)) TellOfAuto();
}

void UIGamePlay::ShowCastleSkills() {
  const BaseCastle& castle = *mode->castle;
  castleSkills->Show<ButtonSkillCastleIngame>(castle.Skills(),
                                              [&](ButtonSkillCastleIngame& button, const BaseSkillData* skill) {
                                                button.Load(*skill);
                                                button.Active(!castle.IsSpent(*skill));
                                              });
}

void UIGamePlay::OnLateFrame() {
  if (!mode) return;
  txGems->text = ToShortString(ItemUtils::GetQuantityHave(ItemType::GEM));
  txGoldCollected->text =
      ToShortString(std::int64_t(std::nearbyint(mode->PaidFor(GameController::Instance()->goldDisplay))));
  icPowerUp->SetShown(DynamicValue::Instance().isPowerUpWatchAds);
  if (const std::optional<float> left = mode->TimeLeft())
    txTime->text = ToStringTimer(TimeSpan::OfSeconds(std::ceil(*left)));
}

void UIGamePlay::SetProgressSpawn(float rate) {
  spawned = rate;
  if (std::exchange(isProgressMoving, true)) return;
  const float start = progressSpawn->value;
  const auto fill = [this, start, rate](float part) { progressSpawn->value = std::lerp(start, rate, part); };
  const auto goOn = [this, rate] {
    isProgressMoving = false;
    if (spawned != rate) SetProgressSpawn(spawned);
  };
  Animate(progressSpawn->object, kProgressSeconds, fill, {.ease = Ease::LINEAR, .done = goOn});
}

void UIGamePlay::WarnOfBoss() {
  PlayWidgetSound("sfx_warning_boss");
  uiWarningBoss->Show();
}

// ---- what the player may do
void UIGamePlay::ToggleAutoFire() {
  const bool isOn = !DynamicValue::Instance().isAutoFire;
  User().settings.ToggleAutoFire(isOn);
  ShowAutoFire();
  PostEvent(EventID::ToggleAutoFire, isOn);
  isOn ? TellOfAuto() : UIManager::Instance()->ShowToastMessage("You aim now: touch the field.");
  TutorialController::Next();
}

bool UIGamePlay::HasSkill() const {
  return std::ranges::any_of(skillButton, [](const auto& button) { return button->object.Shown(); });
}

// MP may come back as fast as he casts, so they alone don't tell.
bool UIGamePlay::AreAllSkillsLeft() const {
  const auto isLeft = [](const auto& button) { return !button->object.Shown() || button->IsLeft(); };
  return HasSkill() && mode->castle->MpPercent() >= 1 && std::ranges::all_of(skillButton, isLeft);
}

void UIGamePlay::TellOfAuto() const {
  UIManager::Instance()->ShowToastMessage(HasSkill() ? "AUTO aims for you now. You cast the skills."
                                                     : "AUTO aims for you now.");
}

void UIGamePlay::ShowAutoFire() {
  const bool isOn = DynamicValue::Instance().isAutoFire;
  btAuto->object.Get<Image>().sprite = isOn ? "ui/button?color=moss" : "ui/button?color=heather";
}

void UIGamePlay::RechargeMp() {
  if (!mode || mode->isEndMode) return;
  const int most = PremiumUtils::GetMaxTimeRechargeMp();
  if (countRechargeMp < most || DynamicValue::Instance().curGameMode == GameMode::TRIAL) {
    countRechargeMp += mode->castle->RechargeMP();
    return;
  }
  UIManager::Instance()->ShowToastMessage(
      Localize("You can only recharge mp <color=yellow>{0}</color> times per match", most), false);
  AudioManager::Instance()->PlaySfxError();
}

// ---- pauses
bool UIGamePlay::MayPause() const {
  return CampaignStage() == 0 || DynamicValue::Instance().isPlayingCampaignHard ||
         CampaignStage() >= kFirstStageWithPause || !GameConfig::Instance()->isEnableTutorial;
}

void UIGamePlay::Pause() {
  if (mode && !mode->isEndMode) popupPause->Open(*mode);
}

void UIGamePlay::Resume() {
  popupPause->Close();
  mode->Resume();
}

void UIGamePlay::Back() {
  if (UIManager::Instance()->CanBack()) return UIManager::Instance()->Back();
  if (popupPause->object.Shown()) return popupPause->Back();
  if (MayPause()) return Pause();
  const bool isTaught = TutorialController::IsTeaching();  // the lesson answers
  if (mode && !mode->isEndMode && !isTaught)
    UIManager::Instance()->Refuse(
        Localize("You can pause from stage {0} on.", CampaignUtils::GetStageNameId(kFirstStageWithPause)), false);
}
