// A thing in a scene: a place, components and children.
#pragma once
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/vec2.h"
#include "engine/objects/component.h"
#include "engine/objects/component_kinds.h"
#include "engine/objects/layer.h"

class Object final : public Mortal {
public:
  static Object& Create(std::string name, Object* parent = nullptr);
  static Object& Instantiate(const std::string& file, Object* parent = nullptr);  // content/<file>.json

  std::string name, tag;
  Layer layer;

  // Relative to the parent; moving is setting these. World places are in world units, below a canvas in canvas units.
  Vec2 position, scale{1, 1};
  float angle = 0;
  Vec2 World() const;
  Vec2 ToWorld(Vec2 local) const;
  Vec2 ToLocal(Vec2 world) const;
  Vec2 WorldScale() const;
  float WorldAngle() const;
  void SetWorld(Vec2 place);

  // How large it is while nothing moves it: by its layout, or made so for good. What a screen's letters go by.
  void Resize(float size) { scale = {size, size}, restScale = size; }
  float RestScale() const;  // with all its parents

  void Show();
  void Hide();  // ends its routines, delays and tweens
  void SetShown(bool on) { on ? Show() : Hide(); }
  bool Shown() const { return shown; }  // it and all its parents
  void Destroy();                       // its last hooks run inside; memory goes at the end of the frame
  void Keep() { kept = true; }          // survives scene changes

  Object* Parent() const { return parent; }
  Object& Root();
  void SetParent(Object* newParent, bool keepPose = true);  // in the world; else it goes to the parent's centre
  void SetLast() { SetIndex(-1); }                          // drawn over its siblings
  void SetFirst() { SetIndex(0); }
  std::vector<Object*> Children() const;    // a copy: safe while children come and go
  Object& Part(std::string_view name);      // the nearest descendant of that name; throws when there is none
  Object* FindPart(std::string_view name);  // null when there is none

  template <class T>
  T& Add();  // OnCreate and OnEnable have run when it returns
  template <class T>
  T* Find() const;  // null when it has none
  template <class T>
  T& Get() const;  // throws when it has none
  template <class T>
  T* FindAbove() const;  // on itself or the nearest parent that has one
  template <class T>
  std::vector<T*> FindBelow() const;  // on itself and all descendants, hidden ones too

private:
  friend class Component;
  friend class Lease;
  friend struct EngineAccess;
  explicit Object(std::string name) : name(std::move(name)) {}
  std::vector<std::unique_ptr<Object>>& Siblings() const;
  std::unique_ptr<Object> TakeFromParent();
  bool MoveInto(Object* newParent);
  void SetIndex(int index);
  Component& Attach(std::unique_ptr<Component> component, std::uint32_t kinds);
  template <class Visit>
  void Walk(const Visit& visit) const;

  // Showing and hiding settle in loops, because hooks may ask for the opposite of what is happening.
  bool Wanted() const { return wanted && !dying && (!parent || parent->shown); }
  void Settle();
  void SettleComponents();
  void FinishDestroyingAbove();
  void FinishDestroying();
  void RunDestroyHooks(std::vector<Object*>& ended);
  bool RunsHooks() const;
  bool Ending() const;

  Object* parent = nullptr;
  float restScale = 1;
  std::vector<std::unique_ptr<Object>> children;
  std::vector<std::unique_ptr<Component>> components;  // a removed one leaves a hole until the frame ends
  std::uint32_t kinds = 0;                             // of all components that it has had
  std::uint32_t showing = 1;                           // changes at every hiding: what began before is over
  bool wanted = true, shown = false, settling = false, dying = false, dead = false, kept = false;
  bool hasTasks = false;  // something of it may wait in the scheduler
};

// The first shown component of a class in all that is loaded; null when there is none.
template <class T>
T* FindShown();

#include "engine/objects/object_templates.h"
