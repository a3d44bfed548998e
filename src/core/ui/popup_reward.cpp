#include "core/ui/popup_reward.h"

#include "core/audio_tag.h"
#include "engine/ui/widget_sound.h"

COMPONENT(PopupReward)

namespace {
constexpr int kMostWithoutScrolling = 6;
constexpr float kBetweenCells = .1f;
constexpr double kPatience = 3;  // seconds after which a tap closes it, though cells are still coming
}  // namespace

void PopupReward::OnCreate() {
  btnBackground->clicked.Connect(*this, [this] { Close(); });
}

Object& PopupReward::CellAt(int index) { return groupCell->At<Area>(index).object.Part("reward"); }

void PopupReward::SetCanClose(bool on) {
  btnBackground->SetInteractable(on);
  hint->SetShown(on);
}

void PopupReward::Open(int count, LoadCell load, Options options) {
  if (count == 0) return;
  object.Hide();  // ends what an earlier opening has begun
  SetCanClose(false);
  for (int i = 0; i < count; ++i) CellAt(i).Hide();
  groupCell->HideFrom(count);
  object.Show();
  Scroll& scroll = groupCell->object.Get<Scroll>();
  scroll.canScroll = count > kMostWithoutScrolling;
  scroll.SetOffset(0);
  if (options.isPlaySfxRewards) PlayWidgetSound(AudioTag::SFX_RECEIVE_REWARD);
  if (options.delayHide > 0) AfterReal(options.delayHide, [this] { object.Hide(); });
  Start(Reveal(count, std::move(load)));
}

Routine PopupReward::Reveal(int count, LoadCell load) {
  const double start = Time::real;
  co_await EndOfFrame();
  for (int i = 0; i < count; ++i) {
    CellAt(i).Show();
    load(CellAt(i), i);
    co_await RealSeconds(kBetweenCells);
    if (Time::real - start >= kPatience) SetCanClose(true);
  }
  SetCanClose(true);
}
