// The places of a team that the player makes up. A tap sends a hero away; a finger takes him to another place, where
// two of them change. Only code brings new ones.
//   slots->changed.Connect(*this, [this] { Refresh(); });
#pragma once
#include "core/saved_id.h"
#include "home/prepare/hero_lobby.h"

class HeroSlot : public Touchable {
public:
  Signal<> clicked, dropped;
  Signal<const Finger&> dragged;

  void Load(HeroID id, bool isOpen);  // NONE: nobody
  void PlayEffect();                  // someone new has come
  void Invite(bool on) { wanted->SetShown(on); }
  bool IsLocked() const { return locked->Shown(); }
  HeroLobby& Model() const { return *hero; }

  FIELDS(hero, locked, free, wanted, fxSetHero)
  bool TakesDrag(Vec2) const override { return hero->object.Shown(); }
  void OnTap(const Finger&) override { clicked(); }
  void OnDragStart(const Finger&) override;
  void OnDrag(const Finger& finger) override;
  void OnDrop(const Finger&) override;
  void OnDragLost() override;

  int target = -1;  // the place that a finger has brought him to last

private:
  Ref<HeroLobby> hero;
  Ref<Object> locked, free, wanted;
  Ref<Clips> fxSetHero;
};

std::string HowToMakeRoom();  // a line for who may want to exchange one hero for another

class TeamSlots : public Component {
public:
  Signal<> changed;  // by the player
  Signal<> lockTapped;
  void (*label)(HeroLobby& model, HeroID id) = nullptr;  // writes above each hero who takes a place

  IdMap<HeroID> heroes;                                 // by slot
  void Load(const IdMap<HeroID>& team, int openSlots);  // the others are locked
  bool Has(HeroID id) const;
  bool IsFull() const { return int(heroes.size()) >= open; }
  void Add(HeroID id);  // to the first free place
  void Remove(HeroID id);
  void Invite(bool on);  // the free places show that somebody could stand there

  FIELDS(AS(slots, "slot"), restsInTutorials)
  void OnCreate() override;

private:
  std::vector<Ref<HeroSlot>> slots;
  bool restsInTutorials = true;  // taps do nothing while a lesson asks for something else
  int open = 0;

  HeroID At(int slot) const;
  void Show(int slot);
  void Tap(int slot);
  void Drag(int from, const Finger& finger);
  void Drop(int from);
};
