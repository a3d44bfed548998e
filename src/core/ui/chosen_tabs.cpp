#include "core/ui/chosen_tabs.h"

#include <algorithm>

ChosenTabs::ChosenTabs(const Object& screen) {
  for (const ToggleGroup* group : screen.FindBelow<ToggleGroup>()) {
    const std::vector<Toggle*> tabs = group->Toggles();
    const auto on = std::ranges::find_if(tabs, &Toggle::IsOn);
    chosen.push_back(on == tabs.end() ? kNone : std::size_t(on - tabs.begin()));
  }
}

void ChosenTabs::ChooseIn(const Object& screen) const {
  const std::vector<ToggleGroup*> found = screen.FindBelow<ToggleGroup>();
  const std::vector<Ref<ToggleGroup>> groups(found.begin(), found.end());  // a tab may make its list anew
  for (std::size_t i = 0; i < std::min(groups.size(), chosen.size()); ++i) {
    if (!groups[i]) continue;
    const std::vector<Toggle*> tabs = groups[i]->Toggles();
    if (chosen[i] < tabs.size()) tabs[chosen[i]]->Set(true);
  }
}
