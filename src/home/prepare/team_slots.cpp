#include "home/prepare/team_slots.h"

#include "core/ids/heroes.h"
#include "core/localize_manager.h"
#include "core/ui/ui_manager.h"
#include "data/records/user_hero_data.h"
#include "data/user_data.h"
#include "startup/tutorial/tutorial_controller.h"

COMPONENT(HeroSlot)
COMPONENT(TeamSlots)

// ---- one place
void HeroSlot::Load(HeroID id, bool isOpen) {
  free->SetShown(id == HeroID::NONE && isOpen);
  locked->SetShown(id == HeroID::NONE && !isOpen);
  hero->object.position = {};
  hero->object.SetShown(id != HeroID::NONE);
  if (id != HeroID::NONE) hero->InitModel(id, {.outfit = User().heroes.GetUsingOutfit(id)});
}

void HeroSlot::PlayEffect() {
  fxSetHero->object.Show();
  fxSetHero->Play("pop");
}

void HeroSlot::OnDragStart(const Finger&) {
  target = -1;
  object.SetLast();  // in front of his neighbours
}

void HeroSlot::OnDrag(const Finger& finger) {
  constexpr Vec2 kGrip{0, -70};  // he hangs from his middle
  hero->object.position = PlaceOn(*hero->object.Parent(), finger.pixel) + kGrip;
  dragged(finger);
}

void HeroSlot::OnDrop(const Finger&) { dropped(); }
void HeroSlot::OnDragLost() { hero->object.position = {}; }

// ---- all of them
std::string HowToMakeRoom() { return "\n" + Localize("Tap a chosen hero first to free a place."); }

void TeamSlots::OnCreate() {
  for (int i = 0; i < int(slots.size()); ++i) {
    HeroSlot& slot = *slots[std::size_t(i)];
    slot.clicked.Connect(*this, [this, i] { Tap(i); });
    slot.dragged.Connect(*this, [this, i](const Finger& finger) { Drag(i, finger); });
    slot.dropped.Connect(*this, [this, i] { Drop(i); });
  }
}

void TeamSlots::Load(const IdMap<HeroID>& team, int openSlots) {
  heroes = team;
  open = openSlots;
  for (int i = 0; i < int(slots.size()); ++i) Show(i);
}

HeroID TeamSlots::At(int slot) const { return heroes.ValueOr(slot, HeroID::NONE); }

bool TeamSlots::Has(HeroID id) const {
  return std::any_of(heroes.begin(), heroes.end(), [id](const auto& entry) { return entry.second == id; });
}

void TeamSlots::Show(int slot) {
  HeroSlot& place = *slots.at(std::size_t(slot));
  place.Load(At(slot), slot < open);
  if (label && heroes.Has(slot)) label(place.Model(), At(slot));
}

void TeamSlots::Add(HeroID id) {
  for (int i = 0; i < open; ++i) {
    if (heroes.Has(i)) continue;
    heroes[i] = id;
    Show(i);
    return slots.at(std::size_t(i))->PlayEffect();
  }
}

void TeamSlots::Remove(HeroID id) {
  for (int i = 0; i < int(slots.size()); ++i)
    if (At(i) == id && heroes.Remove(i)) Show(i);
}

void TeamSlots::Invite(bool on) {
  for (const Ref<HeroSlot>& slot : slots) slot->Invite(on);
}

// ---- fingers
void TeamSlots::Tap(int slot) {
  if (restsInTutorials && TutorialController::IsTeaching()) return;
  if (slots.at(std::size_t(slot))->IsLocked()) return lockTapped();
  if (!heroes.Remove(slot))
    return UIManager::Instance()->ShowTooltips(Localize("Tap a hero's card to fill a free place."));
  Show(slot);
  changed();
}

void TeamSlots::Drag(int from, const Finger& finger) {
  for (int i = 0; i < int(slots.size()); ++i) {
    const HeroSlot& slot = *slots[std::size_t(i)];
    if (!slot.IsLocked() && IsOver(slot.object, finger.pixel)) slots.at(std::size_t(from))->target = i == from ? -1 : i;
  }
}

void TeamSlots::Drop(int from) {
  const int to = slots.at(std::size_t(from))->target;
  const HeroID moved = At(from);
  if (to < 0 || moved == HeroID::NONE) return Show(from);  // another finger may have sent him away
  const HeroID other = At(to);
  heroes.Remove(from);
  if (other != HeroID::NONE) heroes[from] = other;
  heroes[to] = moved;
  Show(from);
  Show(to);
  if (TutorialController::IsActivating() && to == 1 && At(to) == HeroID::DALTON) TutorialController::Next();
  changed();
}
