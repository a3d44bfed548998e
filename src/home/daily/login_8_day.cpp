// A new player's eight days: a page of gifts, claimed in any order once their day has come, and a page of packs that
// are bought one after the other.
#include "core/feature.h"
#include "core/localize_manager.h"
#include "core/master_info.h"
#include "core/ui/ui_manager.h"
#include "core/ui/while_open.h"
#include "core/widgets/countdown.h"
#include "data/records/item_utils.h"
#include "data/records/login_8_days.h"
#include "data/records/user_profile_data.h"
#include "data/user_data.h"
#include "purchases/catalogue.h"
#include "purchases/store_button.h"
#include "startup/net/server_copy.h"
#include "views/cells/cell_reward.h"
#include "views/cells/reward_row.h"

namespace {
const std::vector<Login8DayData>& EightDays() { return GameData::staticData.login8Days->listData; }

int DaysUntil(const Login8DayData& day) {
  return (day.GetDayAvailable() - MasterInfo::GetCurrentDateTime().StartOfDay()).Days();
}

class ElementLogin8Day : public Component {
public:
  Action clickAction;
  FIELDS(button, txDay, icReward, objClaimed, objHighlight, objNotify)

  void OnCreate() override {
    button->clicked.Connect(*this, [this] {
      const Action action = clickAction;  // it loads this card anew
      action();
    });
  }

  void Load(const Login8DayData& day, bool isFree) {
    txDay->text = Localize("Day {0}", day.dayIndex + 1);
    const bool isClaimed = day.IsClaimed(isFree);
    const RewardData& reward = isFree ? day.freeReward : day.paidReward;
    icReward->Load(isClaimed ? reward : ItemUtils::InsteadOfOwned({reward}).at(0), false);
    objClaimed->SetShown(isClaimed);
    objNotify->SetShown(!isClaimed && DaysUntil(day) <= 0);
  }
  void Highlight(bool isOn) { objHighlight->SetShown(isOn); }

private:
  Ref<Button> button;
  Ref<Text> txDay;
  Ref<CellReward> icReward;
  Ref<Object> objClaimed, objHighlight, objNotify;
};
COMPONENT(ElementLogin8Day)

// What both pages do.
class ViewLogin8Day : public Component {
public:
  FIELDS(cards, rwCells, txNote, txTitle, txWait, objTaken)

  void OnEnable() override {
    EveryDay(*this, [this] {
      curCardIndex = std::clamp(-DaysUntil(EightDays().front()), 0, int(EightDays().size()) - 1);
      ReloadInfo();
    });
  }

protected:
  int curCardIndex = 0;

  virtual bool IsFree() const = 0;
  virtual Object& TakeButton() const = 0;

  const Login8DayData& Selected() const { return EightDays().at(std::size_t(curCardIndex)); }
  void SetNote(const std::string& how, const std::string& what) {
    txNote->text = how + "\n" + Format("<color=yellow>{0}</color>", what);
  }

  void ReloadInfo() {
    cards->Show<ElementLogin8Day>(EightDays(), [this](ElementLogin8Day& card, const Login8DayData& day) {
      card.Load(day, IsFree());
      card.Highlight(day.dayIndex == curCardIndex);
      card.clickAction = [this, &day] {
        curCardIndex = day.dayIndex;
        ReloadInfo();
      };
    });
    txTitle->text = Localize("Day {0} Rewards", curCardIndex + 1);
    const bool isClaimed = Selected().IsClaimed(IsFree());
    const std::vector<RewardData> rewards = Selected().GetRewards(IsFree());
    rwCells->Show(isClaimed ? rewards : ItemUtils::InsteadOfOwned(rewards));
    const int wait = DaysUntil(Selected());
    objTaken->SetShown(isClaimed);
    TakeButton().SetShown(!isClaimed && wait <= 0);
    txWait->object.SetShown(!isClaimed && wait > 0);
    txWait->text = wait > 1 ? Localize("Wait {0} days", wait) : Localize("Wait {0} day", wait);
  }

private:
  Ref<Cells> cards;
  Ref<RewardRow> rwCells;
  Ref<Text> txNote, txTitle, txWait;
  Ref<Object> objTaken;
};

class ViewLogin8DayFree : public ViewLogin8Day {
public:
  FIELDS_OF(ViewLogin8Day, btClaim)

  void OnCreate() override {
    btClaim->clicked.Connect(*this, [this] { Claim(); });
  }
  void OnEnable() override {
    const Login8DayData& last = EightDays().back();
    const RewardData gift = ItemUtils::InsteadOfOwned({last.freeReward}).at(0);
    const bool isHero = gift.heroDetail || last.IsClaimed(true);
    SetNote(Localize("Login Day 8"),
            isHero ? Localize("Grants Hero Mina") : Format("{0} x{1:n0}", gift.GetName(), gift.quantity));
    ViewLogin8Day::OnEnable();
  }

private:
  Ref<Button> btClaim;

  bool IsFree() const override { return true; }
  Object& TakeButton() const override { return btClaim->object; }

  void Claim() {
    if (Selected().IsClaimed(true)) return;
    User().profile.Claim8DayLoginFree(curCardIndex);
    ItemUtils::Receive(Selected().GetRewards(true), "login_8_day_free", {.showPopup = true});
    SaveForOtherPhones();
    ReloadInfo();
    object.FindAbove<BaseUI>()->CheckNotify();
  }
};
COMPONENT(ViewLogin8DayFree)

class ViewLogin8DayPaid : public ViewLogin8Day {
public:
  FIELDS_OF(ViewLogin8Day, btPurchase, txTimeLeft)

  void OnCreate() override {
    SetNote(Localize("Purchase Each Day"), Localize("x5 SUMMON EVERYDAY"));
    btPurchase->Sell(GameData::staticData.login8Days->product);
    btPurchase->bought.Connect(*this, [this] { ReloadInfo(); });
    btPurchase->mayBuy = [this] {
      const bool isNext = curCardIndex == User().profile.countClaimed8DayPaid;
      if (!isNext) UIManager::Instance()->ShowToastMessage("Claim previous rewards first!");
      return isNext;
    };
    Countdown::Show(*txTimeLeft, [] {
      const TimeSpan left = User().profile.timeDeactiveLogin8Day - MasterInfo::GetCurrentDateTime();
      return left > TimeSpan() ? Localize("Bundle disappears in: {0}", GetFormattedTimerShort(left)) : "";
    });
  }

private:
  Ref<StoreButton> btPurchase;
  Ref<Text> txTimeLeft;

  bool IsFree() const override { return false; }
  Object& TakeButton() const override { return btPurchase->object; }
};
COMPONENT(ViewLogin8DayPaid)

class LLogin8Day : public BaseUI {
public:
  FIELDS_OF(BaseUI, tabFree, tabPaid)

  void OnEnable() override {
    (User().profile.claimed8DayLoginFree.size() < EightDays().size() ? tabFree : tabPaid)->Set(true);
    EveryDay(*this, [this] { CheckNotify(); });
  }
  void CheckNotify() override { tabFree->object.Part("notify").SetShown(User().profile.IsNotify8DayLoginFree()); }

private:
  Ref<Toggle> tabFree, tabPaid;
};
COMPONENT(LLogin8Day)

// The packs are bought in their order and one at a time, so the count tells which one this is.
void PayLogin8DayPack(const Purchase&) {
  const std::size_t day = std::min(std::size_t(int(User().profile.countClaimed8DayPaid)), EightDays().size() - 1);
  User().profile.Claim8DayLoginPaid();
  ItemUtils::Receive(EightDays()[day].GetRewards(false), "login_8_day_paid", {.showPopup = true});
}

const ProductKind kLogin8DayPacks([](Catalogue& catalogue) {
  catalogue.Add(GameData::staticData.login8Days->product, GameData::staticData.login8Days->priceUSD, PayLogin8DayPack,
                {.isUsedUp = [](const Purchase&) {
                  return std::size_t(int(User().profile.countClaimed8DayPaid)) >= EightDays().size();
                }});
});

const Feature kLogin8Day(UIKey::LOGIN_8_DAY, {.isActive = [] { return User().profile.Is8DayLoginAvailable(); },
                                              .hasDot = [] { return User().profile.IsNotify8DayLoginFree(); }});
}  // namespace
