// A button that buys the next step of something: a level, a grade. It shows the price, is grey while the step can't be
// had, shows in short what must come first, and a tap says it in full. Held down, it may buy on and on.
//   btLevelUp->Sell("level_up_hero", [this] { return LevelUpRequirement(Hero()); }, [this] { LevelUp(); });
//   btLevelUp->Refresh();
#pragma once
#include "engine/engine.h"
#include "progression/price.h"

// What a step takes.
struct Requirement {
  Price price;
  std::string obstacle;  // why it can't be had at any price now, in the player's language
  struct {
    std::string icon, text;  // what must come first, in short: it stands in the price's place
  } first;
  std::string WhyNot() const { return obstacle.empty() ? price.WhatLacks() : obstacle; }
};

Requirement Grown(const std::string& highest = "Highest level reached");  // there is no next step; English

class UpgradeButton : public Button {
public:
  // `buy` runs when the price is paid; `place` names it for statistics. Without `buy` it only shows the price: a tap is
  // told as `clicked`, and leads to where it is bought.
  void Sell(std::string place, std::function<Requirement()> requirement, Action buy);
  void Refresh();  // also by itself, when the player has more or less

  int BoughtInPress() const { return bought; }  // before the one that is just given

  bool canRepeat = false;  // while a finger stays on it, each time with a higher tone
  FIELDS_OF(Button, canRepeat, label, icon, cost)

  void OnEnable() override;
  void OnPress(const Finger& finger) override;
  void OnRelease(const Finger& finger) override;
  void OnTap(const Finger& finger) override;
  void OnDisable() override;
  void Change(DrawState& state) const override;

private:
  Ref<Text> label;
  std::vector<Ref<Image>> icon;  // one for each kind of cost
  std::vector<Ref<Text>> cost;
  std::string place;
  std::function<Requirement()> ask;
  Action buy;
  bool isOffered = true;
  int presses = 0;         // a later one ends an earlier
  int bought = 0;          // in this press
  std::string whyStopped;  // in this press; told again as he lets go, which then buys nothing

  bool Buy();
  bool MayGoOn(int goldToKeep) const;
  bool TakesMore(const Price& last) const;
  void TellOfHolding() const;
  Routine Repeat(int press);
};
