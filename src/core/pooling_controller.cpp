#include "core/pooling_controller.h"

#include <unordered_map>

#include "engine/objects/model.h"

namespace {
using Pool = std::vector<Ref<Object>>;

class Pooled : public Component {
public:
  Pool* pool = nullptr;
  const Vec2 scale = object.scale;
  const float angle = object.angle;

  void OnDisable() override {
    object.Hide();  // also when only its parent hid
    pool->push_back(object);
  }
};

struct HashOfText {  // finds a name without making a string of it
  using is_transparent = void;
  std::size_t operator()(std::string_view text) const { return std::hash<std::string_view>()(text); }
};

Pool& PoolOf(std::string_view model) {
  static auto& pools = *new std::unordered_map<std::string, Pool, HashOfText, std::equal_to<>>;
  const auto known = pools.find(model);
  return known != pools.end() ? known->second : pools[std::string(model)];
}

Object* TakeStored(Pool& pool) {
  while (!pool.empty()) {
    const Ref<Object> last = pool.back();
    pool.pop_back();
    if (last) return last.Get();
  }
  return nullptr;
}

Object& Make(std::string_view model, Pool& pool) {
  Object& made = InstantiateHidden(std::string(model));
  made.Hide();
  made.Add<Pooled>().pool = &pool;
  return made;
}
}  // namespace

Object& PoolingController::Get(std::string_view model, Object& parent) {
  Pool& pool = PoolOf(model);
  Object* stored = TakeStored(pool);
  Object& taken = stored ? *stored : Make(model, pool);
  if (taken.Parent() != &parent) taken.SetParent(&parent, false);
  const Pooled& asMade = taken.Get<Pooled>();
  taken.position = {};
  taken.scale = asMade.scale;
  taken.angle = asMade.angle;
  return taken;
}
