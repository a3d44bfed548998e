#include "data/modes/guild_database.h"

#include <algorithm>

#include "core/ids/items.h"
#include "core/master_info.h"
#include "engine/base/random.h"

std::vector<RewardData> GuildRewardData::GetRewards() const {
  std::vector<RewardData> all = rewards;
  if (tokens > 0) all.insert(all.begin(), RewardData(ItemType::TOKEN_GUILD, tokens));
  return all;
}

int GuildDatabase::GetGuildLevelByExp(int exp) const {
  return std::max(1, int(std::ranges::upper_bound(expLevels, exp) - expLevels.begin()));
}

float GuildDatabase::GetGuildLevelProgressByExp(int exp) const {
  const int level = GetGuildLevelByExp(exp);
  if (level >= MaxLevel()) return 1;
  const float low = float(expLevels[std::size_t(level - 1)]), high = float(expLevels[std::size_t(level)]);
  return std::clamp((float(exp) - low) / (high - low), 0.f, 1.f);
}

int GuildDatabase::GetRandomLogoId() const { return chance.Index(int(logos.size())); }

const std::string& GuildDatabase::GetGuildLogo(int logoId) const {
  return logoId >= 0 && logoId < int(logos.size()) ? logos[std::size_t(logoId)] : defaultLogo;
}

const GuildCheckinRewardData* GuildDatabase::GetCheckinRewardData(int countMembers) const {
  const auto after = std::ranges::upper_bound(checkinRewards, countMembers, {}, &GuildCheckinRewardData::countMembers);
  return after == checkinRewards.begin() ? nullptr : &*std::prev(after);
}

// ---- the boss
FactionType GuildDatabase::GetTodayFaction() {
  using enum FactionType;
  constexpr FactionType kFromSunday[] = {DARK, NATURE, FIRE, WATER, THUNDER, NATURE, LIGHT};
  return kFromSunday[int(MasterInfo::GetCurrentDateTime().DayOfWeek())];
}

std::string GuildDatabase::GetTodayBossPuppet() { return Format("guild_boss/{0}", int(GetTodayFaction())); }

int GuildDatabase::LastReached(float damage) const {
  return int(std::ranges::count_if(bossPowerData,
                                   [=](const auto& step) { return damage >= float(step.takenDamage); })) -
         1;
}

const GuildBossPowerMilestone* GuildDatabase::GetNextLevelBossPowerData(float curDamage) const {
  const int reached = LastReached(curDamage);
  return reached < 0 ? nullptr : &bossPowerData[std::min(std::size_t(reached) + 1, bossPowerData.size() - 1)];
}

float GuildDatabase::GetCurDamageBossProgress(float curDamage) const {
  const int reached = LastReached(curDamage);
  if (reached < 0) return 0;
  if (reached + 1 == int(bossPowerData.size())) return 1;
  const float low = float(bossPowerData[std::size_t(reached)].takenDamage);
  return (curDamage - low) / (float(GetNextLevelBossPowerData(curDamage)->takenDamage) - low);
}

std::vector<RewardData> GuildDatabase::GetGuildBossRewards(float curDamage) const {
  const int reached = LastReached(curDamage);
  return reached < 0 ? std::vector<RewardData>() : bossPowerData[std::size_t(reached)].GetRewards();
}
