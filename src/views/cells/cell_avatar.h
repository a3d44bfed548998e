// A player's face in his frame: cells/avatar. One that has a Button can be tapped.
//   avatar->SetInfo({.playerId = row.id, .avatarId = row.avatarId, .frameId = row.frameId});
//   avatar->object.Get<Button>().clicked.Connect(...)
#pragma once
#include "engine/animation/puppet.h"
#include "engine/objects/model.h"
#include "engine/ui/image.h"

struct AvatarInfo {
  std::string playerId;  // for his picture from the social network, when he has chosen no hero
  int avatarId = 0;      // a hero's
  int frameId = 0;
};

class CellAvatar : public Component {
public:
  void SetInfoLocalPlayer();
  void SetInfo(const AvatarInfo& info);

  FIELDS(look, photo)

private:
  Ref<Puppet> look;
  Ref<Image> photo;
  std::string playerId;  // whose picture is wanted now: an older answer may still come
  void ShowPhoto(const std::string& sprite);
};
