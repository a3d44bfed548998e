#include "core/ui/ui_manager.h"
#include "data/records/user_profile_data.h"
#include "engine/ui/input.h"
#include "player_fixture.h"

namespace {
class Renaming : public PlayerTest {};
}  // namespace

TEST_F(Renaming, TakesTheKeyboardAndItsEnterKey) {
  Object::Instantiate("ui/ui_manager");
  SetFrameParts({.input = TellInput});
  UIManager::Instance()->LoadUI(UIKey::SETTINGS, {},
                                [](BaseUI& settings) { settings.object.Part("popupChangeName").Show(); });
  Play(1);
  TypeText("Player_01");
  PressEditKey(EditKey::ENTER);
  Frames(2);
  EXPECT_EQ(user.profile.userName, "Player_01");
}
