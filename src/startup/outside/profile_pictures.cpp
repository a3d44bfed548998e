#include "startup/outside/profile_pictures.h"

#include "engine/paint/photo.h"
#include "engine/platform/http.h"
#include "startup/outside/fb_controller.h"
#include "startup/outside/player_account.h"

namespace {
constexpr Vec2 kPhotoSize{78, 78};  // of the window in an avatar's frame
}

void ProfilePictures::Get(const std::string& playerId, std::function<void(const std::string& sprite)> answer) {
  const Ref<FbController> social = FbController::Instance();
  if (!social || social->appToken.empty()) return answer("");
  const bool isOwn = social->LoggedInUserInfo() && playerId == Service<PlayerAccount>().GetID();
  const std::string network = "FB::", id = playerId.substr(playerId.starts_with(network) ? network.size() : 0);
  std::string address = isOwn ? social->LoggedInUserInfo()->profileImageURL : social->ProfileImageLink(id);
  if (address.find("access_token=") == address.npos) address += "&access_token=" + PercentEncoded(social->appToken);
  SendHttp({.address = address}, [answer](const HttpAnswer& photo) {
    static int count = 0;
    const std::string sprite = "photo/" + std::to_string(++count);
    answer(photo.failure == HttpFailure::NONE && AddPhoto(sprite, photo.body, kPhotoSize) ? sprite : "");
  });
}
