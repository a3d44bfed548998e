// All components of one kind that are on, in creation order: what frames go through.
#pragma once
#include <algorithm>
#include <vector>

template <class T>
class SwitchedOn {
public:
  void Add(T& component) { all.insert(PlaceOf(component), &component); }
  void Remove(T& component) {
    const auto place = PlaceOf(component);
    if (place != all.end() && *place == &component) all.erase(place);
  }
  const std::vector<T*>& All() const { return all; }

private:
  std::vector<T*> all;
  auto PlaceOf(T& component) {
    return std::lower_bound(all.begin(), all.end(), &component, [](T* a, T* b) { return a->serial < b->serial; });
  }
};

inline SwitchedOn<class Body> bodiesOn;
inline SwitchedOn<class Clips> clipsOn;
