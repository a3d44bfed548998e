/*
 * Shows one legion's level, health, prize and the blows it takes. Load reads the present state
 * from the rules, while AnimateTakeDamage relies on the numbers in the blow, so the health shown
 * is that right after this blow. Both draw it through LoadHp.
 */
#include "events/legion_war/legion_view.h"

#include "core/localize_manager.h"

COMPONENT(LegionView)

void LegionView::OnCreate() {
  for (const Ref<Clips>& warrior : warriors)
    warrior->ended.Connect(*this, [warrior](const std::string& clip) {
      // The cast of a blow is played without a loop, so the warrior has to be sent back to idle
      // when it ends.
      if (clip == "cast") warrior->Play("idle");
    });
}

void LegionView::Load() {
  const LegionWarRules rules;
  const Legion legion = rules.Of(side);
  txLevel->text = Localize("Lv.{0}", int(legion.level));
  LoadHp(legion.hp, EventLegionWarData::GetLegionMaxHp(legion.level));
  const std::optional<RewardData> prize = rules.PrizeOf(side);
  cellReward->object.SetShown(prize.has_value());
  if (!prize) return;
  cellReward->Load(*prize, false);
  hand->Hide();
}

void LegionView::LoadHp(int hp, int maxHp) {
  constexpr float kWidth = 314;  // of all of them: a legion in full health fills its panel
  // Makes the slots and the gaps between them fill the width exactly: 5 points with a gap of 4
  // give 318 / 5 - 4 = 59.6, and 5 * 59.6 + 4 * 4 = 314. maxHp must be above 0.
  const float gap = marks->gap, width = (kWidth + gap) / float(maxHp) - gap;
  for (int point = 0; const Ref<Object>& slot : hpSlots) {
    slot->SetShown(point < maxHp);
    slot->Part("bar").SetShown(point < hp);
    for (Object* mark : {&*slot, &slot->Part("bar")}) mark->Get<Image>().size.x = width;
    ++point;
  }
}

void LegionView::PointAtMissingPrize() { hand->SetShown(!LegionWarRules().PrizeOf(side)); }

void LegionView::AnimateTakeDamage(const LegionBlow& blow) {
  LoadHp(blow.hpLeft, blow.maxHp);
  txDamage->text = blow.damage > 0 ? Format("-{0:n0}", blow.damage) : Localize("Block [a blow]");
  txDamage->object.Hide();  // its fading begins anew
  txDamage->object.Show();
  troop->Play(blow.hpLeft > 0 ? "charge" : "fall");
  for (const Ref<Clips>& warrior : warriors) warrior->Play("cast", {.loop = false});
  if (blow.damage > 0) sparks->Play();
}
