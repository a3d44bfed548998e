#include "views/rank_medal.h"

#include "engine/objects/model.h"

void ShowRank(Image& medal, Text& number, int rank) {
  static const char* const kMedals[] = {"🥇", "🥈", "🥉"};
  const bool hasMedal = rank >= 1 && rank <= int(std::size(kMedals));
  medal.object.SetShown(hasMedal);
  if (hasMedal) medal.sprite = Format("icon/glyph?g={0}&w=64", kMedals[rank - 1]);
  number.text = hasMedal ? "" : rank > 0 ? Format("{0:n0}", rank) : "?";
}
