#include "data/records/whole_save.h"

#include "core/game_config.h"
#include "core/master_info.h"
#include "data/records/user_profile_data.h"
#include "engine/base/device_clock.h"
#include "engine/base/format.h"
#include "engine/platform/store.h"

namespace {
constexpr char kLastPlayed[] = "last_fight", kCopyOwner[] = "copy_owner";  // in the store
constexpr char kIsByPhone[] = "last_fight_by_phone";                       // the server's time wasn't known

// He may have played before the server's time came, and the phone's clock may be wrong.
TimeSpan PhoneIsSlowBy() { return MasterInfo::GetCurrentDateTime() - DeviceNow(); }
std::string Later(const std::string& date, TimeSpan by) {
  const std::optional<DateTime> time = ParseDateTime(date);
  return time ? ToIsoText(*time + by) : "";
}

std::string MemberOf(const std::string& wholeSave, const char* place) {
  return FromText<std::string>(JsonAt(wholeSave, place).value_or("\"\""), "a whole save", Reading::SAVE);
}
}  // namespace

std::string AboutThisSave() {
  return Format(
      "\"version\":{0},\"lastFight\":{1},\"copyOwner\":{2}", GameConfig::Instance()->version,
      ToText(Later(PlayerStore().Text(kLastPlayed), PlayerStore().Int(kIsByPhone) ? PhoneIsSlowBy() : TimeSpan())),
      ToText(PlayerStore().Text(kCopyOwner)));
}

void TakeAbout(const std::string& wholeSave) {
  PlayerStore().Set(kLastPlayed, MemberOf(wholeSave, "/lastFight"));
  PlayerStore().Set(kIsByPhone, 0);
  PlayerStore().Set(kCopyOwner, CopyOwnerIn(wholeSave));
}

bool IsOfNewerGame(const std::string& wholeSave) {
  const std::string version = JsonAt(wholeSave, "/version").value_or("0");
  return FromText<int>(version, "a save's version", Reading::SAVE) > GameConfig::Instance()->version;
}

UserProfileData ProfileIn(const std::string& wholeSave) { return RecordIn<UserProfileData>(wholeSave, "/profile"); }

DateTime LastPlayedIn(const std::string& wholeSave) {
  return ParseDateTime(MemberOf(wholeSave, "/lastFight")).value_or(DateTime());
}
void NotePlaying() {
  PlayerStore().Set(kLastPlayed, ToIsoText(MasterInfo::GetCurrentDateTime()));
  PlayerStore().Set(kIsByPhone, int(!MasterInfo::IsFetchedData()));
}

std::string CopyOwnerIn(const std::string& wholeSave) { return MemberOf(wholeSave, "/copyOwner"); }
std::string CopyOwner() { return PlayerStore().Text(kCopyOwner); }
void NoteCopyOwner(const std::string& socialId) { PlayerStore().Set(kCopyOwner, socialId); }
