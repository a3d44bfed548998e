#include "battle_turnbased/controller/game_controller_tb.h"

#include "battle_turnbased/controller/base_mode_tb.h"
#include "core/debug_custom.h"
#include "data/modes/dynamic_value.h"

COMPONENT(GameControllerTB)

void GameControllerTB::OnStart() {
  const GameMode played = DynamicValue::Instance().curGameMode;
  const std::string* model = modes.Find(played);
  if (!model) {
    DebugCustom::LogError(Format("Nobody fights turn by turn in {0}", NameOf(played)));
    return LoadScene("Home");
  }
  mode = Object::Instantiate(*model, &object).Get<BaseModeTB>();
  mode->Initialize();
  if (mode->GetAllHeroes().empty()) {
    DebugCustom::LogError(Format("Nobody has come to fight in {0}", NameOf(played)));
    return LoadScene("Home");
  }
  mode->StartGame();
}
