// The face and the frame that other players see. Both are the player's once he confirms; a bought frame at once.
#include "core/localize_manager.h"
#include "core/ui/ui_manager.h"
#include "data/profile/avatar_frame.h"
#include "data/records/user_profile_data.h"
#include "data/units/static_unit_data.h"
#include "data/user_data.h"
#include "purchases/in_app_purchase_controller.h"
#include "startup/net/server_copy.h"
#include "startup/outside/player_account.h"
#include "views/cells/cell_avatar.h"

namespace {
UserProfileData& Profile() { return User().profile; }

// The picture from the social network, if there is one, and every hero, faction by faction.
std::vector<int> AvatarsToChoose() {
  std::vector<const HeroData*> heroes;
  for (const HeroData& hero : GameData::staticData.units->heroes) heroes.push_back(&hero);
  std::ranges::stable_sort(heroes, {}, &HeroData::factionType);
  std::vector<int> ids;
  if (Service<PlayerAccount>().IsLoggedIn()) ids.push_back(0);
  for (const HeroData* hero : heroes) ids.push_back(int(hero->id));
  return ids;
}

std::vector<const AvatarFrameData*> FramesToChoose() {  // what he has comes first
  std::vector<const AvatarFrameData*> frames;
  for (const AvatarFrameData& frame : *GameData::staticData.avatarFrames) frames.push_back(&frame);
  std::ranges::stable_partition(frames, [](auto* frame) { return Profile().IsAcquiredFrame(int(frame->id)); });
  return frames;
}

class LPreferences : public BaseUI {
public:
  FIELDS_OF(BaseUI, preview, txFrame, tabAvatars, tabFrames, avatars, frames, btConfirm, btBuy, txPrice, cannotBuy,
            txWonIn)

  void OnCreate() override {
    tabAvatars->changed.Connect(*this, [this](bool isOn) { avatars->object.SetShown(isOn); });
    tabFrames->changed.Connect(*this, [this](bool isOn) {
      frames->object.SetShown(isOn);
      if (isOn) OfferFrames();
      Refresh();
    });
    btConfirm->clicked.Connect(*this, [this] { Confirm(); });
    btBuy->clicked.Connect(*this, [this] { Buy(); });
  }

  void OnEnable() override {
    avatarId = Profile().avatarId;
    frameId = Profile().frameId;
    Offer(*avatars, AvatarsToChoose(), avatarId, [](CellAvatar& cell, int id) {
      cell.SetInfo({.playerId = Service<PlayerAccount>().GetID(), .avatarId = id});
    });
    Refresh();
  }

private:
  Ref<CellAvatar> preview;
  Ref<Text> txFrame, txPrice, txWonIn;
  Ref<Toggle> tabAvatars, tabFrames;
  Ref<Cells> avatars, frames;
  Ref<Button> btConfirm, btBuy;
  Ref<Object> cannotBuy;
  int avatarId = 0, frameId = 0;

  template <class Load>
  void Offer(Cells& list, const std::vector<int>& ids, int& chosen, const Load& load) {
    list.Show<Toggle>(ids, [&](Toggle& choice, int id) {
      load(choice.object.Part("avatar").Get<CellAvatar>(), id);
      choice.changed.Clear();  // it may have stood for another
      choice.Set(id == chosen);
      choice.changed.Connect(*this, [this, id, &chosen](bool isOn) {
        if (!isOn) return;
        chosen = id;
        Refresh();
      });
    });
  }

  // Each time from the frame that he wears.
  void OfferFrames() {
    frameId = Profile().frameId;
    std::vector<int> ids;
    for (const AvatarFrameData* frame : FramesToChoose()) ids.push_back(int(frame->id));
    Offer(*frames, ids, frameId, [this](CellAvatar& cell, int id) {
      cell.SetInfo({.playerId = Service<PlayerAccount>().GetID(), .avatarId = avatarId, .frameId = id});
      cell.object.Get<Group>().alpha = Profile().IsAcquiredFrame(id) ? 1 : 0.4f;
    });
  }

  // None for one of a later version.
  const AvatarFrameData* Frame() const { return GameData::staticData.avatarFrames->Find(AvatarFrameId(frameId)); }

  void Refresh() {
    const AvatarFrameData* frame = Frame();
    const bool isMissing = frame && !Profile().IsAcquiredFrame(frameId);
    const bool isOffered = isMissing && frames->object.Shown();
    preview->SetInfo({.playerId = Service<PlayerAccount>().GetID(), .avatarId = avatarId, .frameId = frameId});
    txFrame->text = frame ? frame->GetTitle() : "";
    cannotBuy->SetShown(isOffered && !frame->isAvailablePurchase);
    if (cannotBuy->Shown()) txWonIn->text = Localize(frame->wonIn);
    btBuy->object.SetShown(isOffered && frame->isAvailablePurchase);
    btConfirm->SetInteractable(!isMissing || avatarId != Profile().avatarId);
    if (btBuy->object.Shown()) txPrice->text = InAppPurchaseController::PriceText(frame->productId);
  }

  void Buy() {
    InAppPurchaseController::BuyProductID(Frame()->productId, *this, [this, bought = frameId] {
      Refresh();
      if (frameId == bought) Confirm();  // after a long wait he may be looking at another
    });
  }

  void Confirm() {
    if (IsClosing()) return;
    Close();
    Profile().ChangeAvatar(avatarId);
    if (Profile().IsAcquiredFrame(frameId)) Profile().ChangeFrame(frameId);
    Service<PlayerAccount>().IsLoggedIn() ? SaveHereAndOnServer() : User().Save(true);  // his guild sees it there
  }
};
COMPONENT(LPreferences)
}  // namespace
