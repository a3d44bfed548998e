#include "startup/platform/social_sharing.h"

#include "core/debug_custom.h"
#include "engine/base/ordered_map.h"
#include "engine/base/random.h"
#include "engine/draw/screenshot.h"
#include "engine/platform/store.h"

namespace {
const std::string kWithPictures = "?fields=id,name,picture.width(130).height(130)&limit=1000";
bool isSendingImage = false;

struct PictureData {
  std::string url;
  FIELDS(url)
};
struct Picture {
  PictureData data;
  FIELDS(data)
};
struct Friend {
  std::string id, name;
  Picture picture;
  FIELDS(id, name, picture)
};
struct Sender {
  std::string id, name;
  FIELDS(id, name)
};
struct AppRequest {
  std::string id, data;
  Sender from;
  FIELDS(id, data, from)
};
template <class T>
struct GraphList {
  std::vector<T> data;
  FIELDS(data)
};

template <class T>
std::vector<T> ListIn(const ServerAnswer& answer) {
  return answer.Read<GraphList<T>>().value_or(GraphList<T>()).data;
}

// Nothing more happens when he doesn't want to log in: `refused` tells who asked.
void WhenLoggedIn(Action action, Action refused) {
  FbController::Instance()->LoginWithReadPermission([=](bool isLoggedIn) { isLoggedIn ? action() : refused(); });
}

std::string ScreenshotFile() { return PlayerFolder() / "FbCaptureImage.png"; }

std::string Before(const std::string& text, char sign) { return text.substr(0, text.find(sign)); }
}  // namespace

void SocialSharing::FeedShare(const SharedLink& link, DoneCallback done) {
  WhenLoggedIn([=] { Service<SocialLogin>().Share(link, done); }, [=] { done(false); });
}

void SocialSharing::TakeScreenshotForShare() {
  DebugCustom::Log("Take Screenshot");
  Guarded("screenshot", [] {
    std::filesystem::create_directories(PlayerFolder());
    SaveScreenshot(ScreenshotFile());
  });
}

std::string SocialSharing::GetScreenshot() { return PictureAsJpeg(ScreenshotFile()); }

void SocialSharing::ShareScreenshot(const std::string& message, DoneCallback done) {
  ShareImage(message, GetScreenshot(), std::move(done));
}

void SocialSharing::ShareImage(const std::string& message, const std::string& jpeg, DoneCallback done) {
  if (jpeg.empty() || std::exchange(isSendingImage, true)) {
    DebugCustom::Log("Sending data to FB or Image is null");
    return done(false);
  }
  const DoneCallback end = [done](bool isShared) {
    isSendingImage = false;
    done(isShared);
  };
  FbController::Instance()->LoginWithPublishAction([=](bool isLoggedIn) {
    if (!isLoggedIn) return end(false);
    HttpRequest request{.method = "POST", .address = "/me/photos"};
    request.SetMultipart({{.name = "image", .content = jpeg, .fileName = "image.jpg", .type = "image/jpeg"},
                          {.name = "message", .content = message}});
    Service<SocialLogin>().Graph(request, end);
  });
}

void SocialSharing::GetFriends(int numberFriend, bool justFriendPlayedGame, std::function<void(const Friends&)> done) {
  if (numberFriend <= 0) return done({});
  const auto take = [=](const ServerAnswer& answer) {
    const std::vector<Friend> all = ListIn<Friend>(answer);
    const int count = int(all.size()), last = std::min(count, numberFriend);
    const int first = count > numberFriend ? looks.Index(count - numberFriend) : 0;
    DebugCustom::LogFormat("List friend: {0} - Number friend to invite: {1}", count, numberFriend);
    DebugCustom::LogFormat("Loop from startIndex={0} < endIndex={1}; i++", first, first + last);
    Friends friends;
    for (int i = first; i < first + last; ++i) {
      const Friend& one = all[std::size_t(i)];
      friends.push_back({.id = one.id, .name = one.name, .profileImageURL = one.picture.data.url});
    }
    done(friends);
  };
  const std::string path = justFriendPlayedGame ? "/me/friends" : "/me/invitable_friends";
  WhenLoggedIn([=] { Service<SocialLogin>().Graph({.address = path + kWithPictures}, take); }, [=] { done({}); });
}

void SocialSharing::InviteFriends(const std::string& message, const std::vector<std::string>& friendIds,
                                  const std::string& data, std::function<void(int countInvited)> done) {
  WhenLoggedIn([=] { Service<SocialLogin>().Invite(message, friendIds, data, done); }, [=] { done(0); });
}

void SocialSharing::GetDataFromFriendAppRequest(std::function<void(const AppRequests&)> done) {
  const auto take = [=](const ServerAnswer& answer) {
    AppRequests requests;
    for (const AppRequest& one : ListIn<AppRequest>(answer))
      if (!one.data.empty()) requests.push_back({one.id, Before(one.id, '_'), one.data, one.from.name, one.from.id});
    done(requests);
  };
  WhenLoggedIn([=] { Service<SocialLogin>().Graph({.address = "/me/apprequests?fields=id,data,from"}, take); },
               [=] { done({}); });
}

void SocialSharing::DeleteDataFromFriendAppRequest(
    const AppRequests& requests, std::function<void(const std::vector<std::string>& deletedIds)> done) {
  std::vector<std::string> ids;
  for (const FbAppRequestData& request : requests) ids.push_back(request.requestId);
  if (ids.empty()) return done({});
  const auto take = [=](const ServerAnswer& answer) {
    std::vector<std::string> deleted;
    for (const auto& [id, isDeleted] :
         answer.Read<OrderedMap<std::string, bool>>().value_or(OrderedMap<std::string, bool>()))
      if (isDeleted) deleted.push_back(Before(id, ':'));
    done(deleted);
  };
  DebugCustom::Log("DELETE: " + ToText(ids));
  const std::string path = "?ids=" + PercentEncoded(ToText(ids)) + "&method=delete";
  WhenLoggedIn([=] { Service<SocialLogin>().Graph({.address = path}, take); }, [=] { done({}); });
}
