/*
 * Shows a player's frame and, inside it, either his hero or a photo. SetInfo prefers the hero;
 * failing that it puts up a placeholder, then looks among the pictures already fetched before it
 * asks the service.
 */
#include "views/cells/cell_avatar.h"

#include <map>

#include "data/profile/avatar_frame.h"
#include "data/records/user_profile_data.h"
#include "data/units/static_unit_data.h"
#include "data/user_data.h"
#include "startup/outside/player_account.h"
#include "startup/outside/profile_pictures.h"

COMPONENT(CellAvatar)

namespace {
constexpr const char* kNoPicture = "icon/glyph?g=👤&w=64";

// Asked for once a run, also those that don't exist.
std::map<std::string, std::string>& Pictures() {
  // Never destroyed, so an answer that comes late while the program ends still finds the map.
  static auto& pictures = *new std::map<std::string, std::string>;
  return pictures;
}
}  // namespace

void CellAvatar::SetInfoLocalPlayer() {
  const UserProfileData& profile = User().profile;
  SetInfo({Service<PlayerAccount>().GetID(), profile.avatarId, profile.frameId});
}

void CellAvatar::SetInfo(const AvatarInfo& info) {
  const AvatarFrameData* frame = GameData::staticData.avatarFrames->Find(AvatarFrameId(info.frameId));
  object.Get<Image>().sprite = frame ? frame->image : "ui/frame?color=gold";
  // Set before the early returns: an answer for the cell's former player then no longer matches,
  // even if a hero shows now.
  playerId = info.playerId;
  const HeroData* hero = GameData::staticData.units->heroes.Find(HeroID(info.avatarId));
  look->object.SetShown(hero);
  photo->object.SetShown(!hero);
  if (hero) {
    look->puppet = hero->Avatar();
    return;
  }
  // Also clears the former player's photo from a cell that is used again.
  photo->sprite = kNoPicture;
  if (playerId.empty() || info.avatarId > 0) return;  // a hero of a later version has no picture here
  if (const auto known = Pictures().find(playerId); known != Pictures().end()) return ShowPhoto(known->second);
  Service<ProfilePictures>().Get(playerId, [self = Ref(*this), id = playerId](const std::string& sprite) {
    // Stored before the cell is checked, so the picture is kept even if the cell is gone.
    Pictures()[id] = sprite;
    if (self && self->playerId == id) self->ShowPhoto(sprite);
  });
}

void CellAvatar::ShowPhoto(const std::string& sprite) {
  if (!sprite.empty()) photo->sprite = sprite;
}
