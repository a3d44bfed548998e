// Stands in a scene that only brings along what is kept, and goes on to the next one.
#include "engine/objects/model.h"

namespace {
class NextScene : public Component {
public:
  std::string scene;
  FIELDS(scene)
  void OnStart() override { LoadScene(scene); }
};
COMPONENT(NextScene)
}  // namespace
