// Stands in the scene of the managers, and goes on to the title.
#include "core/services/analytics.h"
#include "data/user_data.h"
#include "engine/app/app.h"
#include "engine/draw/visual.h"
#include "engine/paint/sprites.h"
#include "startup/tracker_controller.h"

namespace {
constexpr float kPaintingTitle = 1000;   // milliseconds in a frame: nothing moves yet
constexpr double kLongestPainting = 10;  // seconds; what isn't there then is painted as the title shows

class Root : public Component {
public:
  void OnStart() override {
    Service<Analytics>().CollectEvents(true);
    if (shortcutScene.empty()) return void(Start(ShowTitle()));
    User().Load();
    TrackerController::Begin();
    LoadScene(shortcutScene);
  }

private:
  Routine ShowTitle() {
    const std::vector<std::string> sprites = SpritesOf(ModelTemplate("scenes/Login"));
    const double due = Time::real + kLongestPainting;
    while (!PaintAhead(sprites, kPaintingTitle) && !Time::Reached(Time::real, due)) co_await NextFrame();
    LoadScene("Login");
  }
};
COMPONENT(Root)
}  // namespace
