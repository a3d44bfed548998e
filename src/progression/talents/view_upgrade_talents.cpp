// Talents: each draw raises one of them by a level. Points for it gather in a store, also while the player is away.
#include "core/audio_tag.h"
#include "core/event_dispatcher.h"
#include "core/ids/event_id.h"
#include "core/ids/items.h"
#include "core/localize_manager.h"
#include "core/master_info.h"
#include "core/shown_numbers.h"
#include "core/static_value.h"
#include "core/ui/ui_manager.h"
#include "core/ui/while_open.h"
#include "core/widgets/countdown.h"
#include "data/records/user_ability_data.h"
#include "data/talents/talent_data.h"
#include "data/user_data.h"
#include "engine/ui/widget_sound.h"
#include "progression/upgrade_button.h"
#include "progression/upgrade_view.h"
#include "startup/tutorial/tutorial_controller.h"
#include "views/rewarded_ad.h"

namespace {
UserAbilityData& Abilities() { return User().abilities; }
const StaticTalentData& Table() { return *GameData::staticData.talents; }

Requirement DrawRequirement() {
  if (Abilities().GetTotalTalentLevels() >= Table().GetMaxUpgradePoints())
    return {.obstacle = Localize("All talents have reached their highest level")};
  return {.price = {{ItemType::GOLD, Abilities().GetGoldRequireUpgradeNextTalent()},
                    {ItemType::TALENT_POINTS, Abilities().GetTalentPointRequireUpgradeNextTalent()}}};
}

class ElementTalent : public Component {  // content/cells/talent.json
public:
  FIELDS(icon, textName, textLevel, textDrawn, drawn)

  void OnCreate() override {
    object.Get<Button>().clicked.Connect(*this, [this] {
      const int level = std::max(Abilities().GetTalentLevel(talent->id), 1);
      UIManager::Instance()->ShowTooltips(talent->GetName() + "\n" + talent->GetDescription(level) + "\n" +
                                          Localize("In total at level {0}", level));
    });
  }
  void Load(const TalentData& shown) {
    talent = &shown;
    const int level = Abilities().GetTalentLevel(talent->id);
    object.Get<Image>().sprite = "ui/cell?color=" + std::string(talent->GetTierData().color);
    object.Get<Group>().isGrey = level == 0;
    icon->sprite = talent->icon;
    textName->text = talent->GetName();
    textLevel->text = Format("{0}/{1}", level, talent->GetMaxLevel());
  }
  void ShowDrawn(int levels) {  // 0: none
    textDrawn->object.SetShown(levels > 0);
    textDrawn->text = Format("+{0}", levels);
  }
  void Celebrate() { drawn->Play(); }
  TalentID Id() const { return talent->id; }

private:
  Ref<Image> icon;
  Ref<Text> textName, textLevel, textDrawn;
  Ref<Particles> drawn;
  const TalentData* talent = nullptr;
};
COMPONENT(ElementTalent)

class ViewUpgradeTalents : public UpgradeView {
public:
  FIELDS_OF(UpgradeView, middle, talents, textTotal, about, drawn, btDraw, store, textStore, textTime, btClaim,
            btFaster)

  void OnCreate() override {
    btDraw->Sell("upgrade_talent", DrawRequirement, [this] { Draw(); });
    btClaim->clicked.Connect(*this, [this] { Claim(); });
    btFaster->clicked.Connect(*this, [this] {
      WatchAdForBonus(*this, "rewarded_faster_recover_talent", [this] {
        Abilities().ViewAdsFasterRecoverTalentPoint();
        Refresh();
      });
    });
    btFaster->refused.Connect(*this, [] {
      if (Abilities().idleTalentPoints >= StaticValue::MAX_TALENT_POINTS_IDLE)
        return UIManager::Instance()->ShowToastMessage("Claim your talent points first");
      if (!MasterInfo::IsFetchedData())
        return UIManager::Instance()->ShowToastMessageError(MessageErrorType::NETWORK_CONNECTION_FAILED);
      UIManager::Instance()->ShowToastMessage(MessageTemplateType::COMEBACK_TOMORROW);
    });
    Countdown::Show(*textTime, [] {
      constexpr auto kEach = StaticValue::TIME_RECOVER_TALENT_POINTS_BY_SECOND;
      const DateTime next = Abilities().lastTimeRecoverTalentPoints + TimeSpan::OfSeconds(kEach);
      return ToStringTimer(std::max(next - MasterInfo::GetCurrentDateTime(), TimeSpan()));
    });
    Listen(EventID::RecoverTalentPoint, *this, [this] {
      if (object.Shown()) Refresh();
    });
  }
  void OnEnable() override {
    // The lesson asks for a draw before any points have gathered.
    TutorialController::Begin(TutorialType::TALENT,
                              {{ItemType::TALENT_POINTS, Abilities().GetTalentPointRequireUpgradeNextTalent()}});
    drawnInPress.clear();
    EveryChange(*this, [this] { Refresh(); });
    Start(EverySecond([this] { FillStore(); }));
  }
  Dot Waiting() const override {
    return Abilities().IsNotifyTalent() ? Dot::READY : DotIf(DrawRequirement().WhyNot().empty(), Dot::GROWTH);
  }

private:
  Ref<Object> middle;  // holds the talents
  Ref<Cells> talents;
  Ref<Text> textTotal, textStore, textTime;
  Ref<Object> about;             // until the first draw
  std::vector<Ref<Text>> drawn;  // the last ones, the newest first
  struct Raised {
    const TalentData* talent;
    int levels;
  };
  std::vector<Raised> told;              // by `drawn`
  std::map<TalentID, int> drawnInPress;  // levels, each of which stands on its talent
  Ref<Image> store;
  Ref<UpgradeButton> btDraw;
  Ref<Button> btClaim, btFaster;

  void Refresh() {
    talents->Show<ElementTalent>(Table());
    for (int i = 0; i < talents->Count(); ++i) {
      ElementTalent& cell = talents->At<ElementTalent>(i);
      const auto drawnNow = drawnInPress.find(cell.Id());
      cell.ShowDrawn(drawnNow == drawnInPress.end() ? 0 : drawnNow->second);
    }
    textTotal->text =
        Localize("Total level {0}/{1}", Abilities().GetTotalTalentLevels(), Table().GetMaxUpgradePoints());
    btDraw->Refresh();
    ShowTold();  // in the language of now
    ShowStore();
  }

  void ShowStore() {
    const UserAbilityData& points = Abilities();
    const bool isGrowing = points.isRecoveringTalentPoints && MasterInfo::IsFetchedData();
    textStore->text = Format("{0}/{1}", int(points.idleTalentPoints), StaticValue::MAX_TALENT_POINTS_IDLE);
    btClaim->SetInteractable(points.idleTalentPoints > 0);
    btFaster->SetInteractable(isGrowing && points.countViewAdsFastRecover <
                                               StaticValue::DAILY_LIMIT_WATCH_ADS_FASTER_RECOVER_TALENT);
    textTime->object.SetShown(isGrowing);
  }

  void FillStore() {
    if (const int hours = Abilities().HoursToRecover(); hours > 0)
      User().ChangeByItself([hours] { Abilities().RecoverTalentPoints(hours); });
    ShowStore();
  }

  void Claim() {
    Abilities().ClaimIdleTalentPoints();
    PlayWidgetSound(AudioTag::SFX_RECEIVE_REWARD);
    Refresh();
    TutorialController::Next();
  }

  void Draw() {
    if (btDraw->BoughtInPress() == 0) drawnInPress.clear();
    const TalentID raised = Abilities().UpgradeRandomTalent();
    ++drawnInPress[raised];
    Refresh();
    Tell(*Table().Find(raised));
    for (int i = 0; i < talents->Count(); ++i)
      if (ElementTalent& cell = talents->At<ElementTalent>(i); cell.Id() == raised) {
        talents->object.Get<Scroll>().ShowPart(cell.object, true, 0.2f);
        cell.Celebrate();
      }
    TutorialController::Next();
  }

  // Who keeps the button down draws several: what they bring together stands there. As many talents stay to be read as
  // there is room for.
  void Tell(const TalentData& raised) {
    about->Hide();
    const auto before = std::ranges::find(told, &raised, &Raised::talent);
    const int levels = drawnInPress.at(raised.id);
    if (before != told.end()) told.erase(before);
    told.insert(told.begin(), {&raised, levels});
    if (told.size() > drawn.size()) told.pop_back();
    ShowTold();
  }

  void ShowTold() {
    float height = 0;
    for (std::size_t i = 0; i < drawn.size(); ++i) {
      drawn[i]->object.SetShown(i < told.size());
      if (i >= told.size()) continue;
      const auto& [talent, times] = told[i];
      drawn[i]->text = Format("<color=#{0}>{1} +{2}</color>   {3}", GetColorHexCode("gold"), talent->GetName(), times,
                              talent->GetGain(Abilities().GetTalentLevel(talent->id), times));
      height += drawn[i]->Size().y;
      if (i > 0 && height > RoomToTell()) drawn[i]->object.Hide();
    }
  }

  float RoomToTell() const {  // between the talents and the store
    constexpr float kMargins = 16;
    const float low = middle->position.y - talents->object.Get<Scroll>().size.y / 2;
    return low - store->object.position.y - store->size.y / 2 - kMargins;
  }
};
COMPONENT(ViewUpgradeTalents)
}  // namespace
