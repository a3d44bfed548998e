// Stands in the scene of the managers, and goes on to the title.
#include "core/services/analytics.h"
#include "data/user_data.h"
#include "engine/app/app.h"
#include "startup/tracker_controller.h"

namespace {
class Root : public Component {
public:
  void OnStart() override {
    Service<Analytics>().CollectEvents(true);
    if (shortcutScene.empty()) return LoadScene("Login");
    User().Load();
    TrackerController::Begin();
    LoadScene(shortcutScene);
  }
};
COMPONENT(Root)
}  // namespace
