#include "core/ui/popup_reward.h"

#include "core/audio_tag.h"
#include "core/localize_manager.h"
#include "core/ui/ui_manager.h"
#include "engine/ui/widget_sound.h"

COMPONENT(PopupReward)

namespace {
constexpr std::size_t kMostWithoutScrolling = 6;
constexpr float kBetweenCells = .1f;
constexpr double kPatience = 3;  // seconds after which a tap closes it, though cells are still coming
}  // namespace

void PopupReward::OnCreate() {
  btnBackground->clicked.Connect(*this, [this] {
    // Beside buttons he would leave the screen below, too: there he only puts away what is explained.
    if (hint->Shown() || !UIManager::Instance()->AreTooltipsThere()) Back();
  });
  groupCell->object.Get<Scroll>().tappedBetween.Connect(*this, [this] { btnBackground->OnTap({}); });
}

bool PopupReward::GoesOn(Object& tapped) {
  PopupReward* popup = tapped.FindAbove<PopupReward>();
  if (!popup || std::exchange(popup->told, tapped) != tapped || !popup->hint->Shown()) return false;
  popup->btnBackground->OnTap({});
  return true;
}

Object& PopupReward::CellAt(int index) { return groupCell->At<Area>(index).object.Part("reward"); }

void PopupReward::SetCanClose(bool on) {
  btnBackground->SetInteractable(on);
  const bool haveButtonsCome = on && buttons;
  hint->SetShown(on && !haveButtonsCome);
  if (buttons) buttons->SetShown(haveButtonsCome);
}

void PopupReward::Back() {
  const Ref<Object> way = buttons && buttons->Shown() ? buttons : Ref<Object>();
  BaseUI::Back();
  if (way) way->FindAbove<BaseUI>()->Back();  // nothing is left there that he hasn't seen
}

void PopupReward::Close() {
  if (!Stays()) return;
  if (buttons) buttons->Show();
  BaseUI::Close();
}

void PopupReward::Open(int count, LoadCell load, Options options) {
  if (count == 0) return;
  if (!Stays()) {
    loads.clear();
    greeted = 0;
    purpose = options.title;
    if (buttons && !buttons->Shown()) buttons = {};  // else they would lie over what comes now
    heldUntil = 0;
  }
  if (purpose != options.title) purpose = "";
  title->Part("label").Get<Text>().text = purpose.empty() ? Localize("Rewards") : purpose;
  if (options.buttons) buttons = options.buttons;
  heldUntil = std::max(heldUntil, Time::real + options.held);
  const std::size_t first = loads.size();
  for (int i = 0; i < count; ++i) loads.push_back([load, i](Object& cell) { load(cell, i); });

  told = {};
  object.Hide();  // ends what an earlier opening has begun
  SetCanClose(false);
  for (int i = 0; i < int(loads.size()); ++i) CellAt(i).Hide();
  groupCell->HideFrom(int(loads.size()));
  object.Show();
  Greet(options);
  Scroll& scroll = groupCell->object.Get<Scroll>();
  scroll.canScroll = loads.size() > kMostWithoutScrolling;
  scroll.SetOffset(0);
  if (options.isPlaySfxRewards) PlayWidgetSound(AudioTag::SFX_RECEIVE_REWARD);
  if (options.delayHide > 0) AfterReal(options.delayHide, [this] { object.Hide(); });
  Start(Reveal(first));
}

// The cells make room for them, and the popup grows.
void PopupReward::Greet(const Options& options) {
  constexpr int kMost = 2;  // nothing sells more at once, and others have their cells
  constexpr float kGreeting = 160, kTitle = 340, kHint = -330, kTop = 269, kBottom = -281;
  for (const auto& load : options.newHeroes)
    if (greeted < kMost) load(newHeroes->At<Button>(greeted++).object);
  newHeroes->HideFrom(greeted);
  const float above = greeted > 0 ? 88 : 0, below = greeted > 0 ? 60 : 0;
  const float top = kTop + above - kGreeting * float(greeted), bottom = kBottom - below;
  title->position.y = kTitle + above;
  hint->position.y = kHint - below;
  Scroll& window = groupCell->object.Get<Scroll>();
  window.size.y = top - bottom;
  groupCell->object.position.y = (top + bottom) / 2 - window.WindowMiddle().y;  // the cells stand where he scrolled to
}

// Those before the first are known already.
Routine PopupReward::Reveal(std::size_t first) {
  const double start = Time::real;
  co_await EndOfFrame();
  for (std::size_t i = 0; i < loads.size(); ++i) {
    Object& cell = CellAt(int(i));
    cell.Show();
    loads[i](cell);
    if (i < first) continue;
    co_await RealSeconds(kBetweenCells);
    if (Time::real - start >= kPatience) SetCanClose(true);
  }
  co_await RealSeconds(float(std::max(0., heldUntil - Time::real)));
  SetCanClose(true);
}
