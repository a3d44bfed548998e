#include "battle_realtime/hud/ui_game_play.h"

#include "battle_realtime/controller/base_mode.h"
#include "battle_realtime/controller/game_controller.h"
#include "battle_realtime/hud/popup_pause.h"
#include "core/dynamic_value.h"
#include "core/effects/effect_controller.h"
#include "core/event_dispatcher.h"
#include "core/game_config.h"
#include "core/shown_numbers.h"
#include "core/ui/ui_manager.h"
#include "data/campaign/campaign_map.h"
#include "data/campaign/campaign_utils.h"
#include "data/items/item_utils.h"
#include "data/user_data.h"

COMPONENT(UIGamePlay)

namespace {
constexpr int kFirstStageWithPause = 103;
constexpr float kProgressPerSecond = 4;  // the share of what is missing that the bar catches up
constexpr float kGoldPulse = .15f, kGoldPulseSize = .35f;

std::string OfMost(float value, float most) { return Format("{0}/{1}", int(value), int(most)); }
}  // namespace

void UIGamePlay::OnCreate() {
  icGoldScale = icGold->scale;
  Listen(EventID::InitModeDone, *this, [this] { Initialize(); });
  Listen(EventID::CollectGold, *this, [this] { PingPongGold(); });
  btPause->clicked.Connect(*this, [this] { Pause(); });
  BackPressed().Connect(*this, [this] { Back(); });
  AppLeft().Connect(*this, [this] {
    if (MayPause()) Pause();
  });
}

void UIGamePlay::Initialize() {
  mode = GameController::Instance()->mode;
  mode->castle->changed.Connect(*this, [this] { UpdateCastle(); });
  UpdateCastle();
  ShowStage();
  btPause->object.SetShown(MayPause());
  if (const Ref<EffectController> effects = EffectController::Instance()) effects->SetGoldIcon(*icGold);
}

void UIGamePlay::ShowStage() {
  const DynamicValue& battle = DynamicValue::Instance();
  txModeInfo->text = CampaignUtils::GetStageNameId(battle.lastPlayedCampaignStage);
  if (battle.isPlayingCampaignHard) txModeInfo->color = colorModeHard;
  const CampaignStageData* stage = GameData::staticData.campaign->GetStageData(battle.lastPlayedCampaignStage);
  icBoss->SetShown(stage && stage->waves.back().isBoss);
}

// ---- what changes during the battle
void UIGamePlay::UpdateCastle() {
  const BaseCastle& castle = *mode->castle;
  hp->value = castle.HpPercent();
  mp->value = castle.MpPercent();
  txRemainingHp->text = OfMost(castle.hp, castle.stats.maxHp);
  txRemainingMp->text = OfMost(castle.mp, castle.stats.maxMp);
}

void UIGamePlay::OnLateFrame() {
  if (!mode) return;
  txGems->text = ToShortString(ItemUtils::GetQuantityHave(ItemType::GEM));
  txGoldCollected->text = ToShortString(long(std::nearbyint(GameController::Instance()->goldDisplay)));
  const float missing = mode->ProgressSpawn() - progressSpawn->value;
  progressSpawn->value += missing * std::min(1.f, kProgressPerSecond * Time::frame);
}

void UIGamePlay::PingPongGold() {
  const auto pulse = [this](float part) { icGold->scale = icGoldScale * (1 + kGoldPulseSize * 4 * part * (1 - part)); };
  Animate(*icGold, kGoldPulse, pulse, {.ease = Ease::LINEAR});
}

// ---- pauses
bool UIGamePlay::MayPause() const {
  const DynamicValue& battle = DynamicValue::Instance();
  return battle.isPlayingCampaignHard || battle.lastPlayedCampaignStage >= kFirstStageWithPause ||
         !GameConfig::Instance()->isEnableTutorial;
}

void UIGamePlay::Pause() {
  if (mode && !mode->isEndMode) popupPause->Open(*mode);
}

void UIGamePlay::Back() {
  if (UIManager::Instance()->CanBack()) return UIManager::Instance()->Back();
  if (popupPause->object.Shown()) return popupPause->Close();
  if (MayPause()) Pause();
}
