#include <filesystem>

#include "core/ui/ui_manager.h"
#include "engine/base/content_files.h"
#include "engine_fixture.h"

namespace {
constexpr float kClosing = .31f;  // what the animation takes

class Screens : public EngineTest {
protected:
  void SetUp() override {
    EngineTest::SetUp();
    const std::string game = ContentFolder();
    for (const char* key : {"ui_a", "ui_b", "ui_c"})
      WriteContent(std::string("ui/") + key,
                   R"({ "BaseUI": {}, "children": [ { "name": "panel", "AnimationPopupUI": {}, "Area": {} } ] })");
    WriteContent("scenes/Next", R"({ "name": "Next" })");
    AddFilesOf(game);
    manager = Object::Instantiate("ui/ui_manager").Get<UIManager>();
    manager->object.Keep();
  }

  static void AddFilesOf(const std::string& folder) {
    for (const auto& file : std::filesystem::recursive_directory_iterator(std::filesystem::absolute(folder))) {
      const auto link = ContentFolder() / std::filesystem::relative(file.path(), folder);
      if (file.is_directory())
        create_directories(link);
      else if (!exists(link))
        create_symlink(file.path(), link);
    }
  }
  BaseUI* Find(const std::string& key) {
    for (Object* root : RootObjects())
      if (root->name == key && root->Shown()) return root->Find<BaseUI>();
    return nullptr;
  }
  void Open(const std::string& key, UIOptions options = {}) {
    OpenUI(key, options);
    Frames(3);
  }
  std::string Shown() {  // from the lowest to the topmost, as they are drawn
    std::map<int, std::string> byOrder;
    for (Object* root : RootObjects())
      if (BaseUI* screen = root->Find<BaseUI>(); screen && root->Shown())
        byOrder[root->Get<Canvas>().order] += root->name.substr(3);
    std::string names;
    for (const auto& [order, name] : byOrder) names += name;
    return names;
  }

  Ref<UIManager> manager;
};

TEST_F(Screens, TheBackKeyClosesThemInOrder) {
  for (const char* key : {"ui_a", "ui_b", "ui_c"}) Open(key);
  EXPECT_EQ(Shown(), "abc");
  for (const char* left : {"ab", "a", ""}) {
    ASSERT_TRUE(manager->CanBack());
    manager->Back();
    Play(kClosing);
    EXPECT_EQ(Shown(), left);
  }
  EXPECT_FALSE(manager->CanBack());
}

TEST_F(Screens, CloseBelowTheTop) {
  for (const char* key : {"ui_a", "ui_b"}) Open(key);
  Find("ui_a")->Close();
  Open("ui_c");
  Play(kClosing);
  EXPECT_EQ(Shown(), "bc");
  manager->Back();
  Play(kClosing);
  EXPECT_EQ(Shown(), "b");
  manager->Back();
  Play(kClosing);
  EXPECT_FALSE(manager->CanBack());
}
}  // namespace
