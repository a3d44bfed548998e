/*
 * Shares links and pictures, fetches friends to invite, and reads and deletes the requests that
 * friends have sent. Calls that need Graph data pass through WhenLoggedIn, ask the SocialLogin
 * service, and turn the answer into the small structs below before they fill the public ones. A
 * shared screenshot takes two steps: TakeScreenshotForShare writes the file, and ShareScreenshot
 * later reads it back. Where a call ends early, as with a refused login or an empty picture, its
 * callback isn't called, so a caller mustn't wait for it. SendDeleteRequest stands apart: it
 * builds its own HTTP request and doesn't ask for a login.
 */
#include "startup/outside/social_sharing.h"

#include "core/debug_custom.h"
#include "engine/base/ordered_map.h"
#include "engine/base/random.h"
#include "engine/draw/screenshot.h"
#include "engine/platform/store.h"

namespace {
const std::string kWithPictures = "?fields=id,name,picture.width(130).height(130)&limit=1000";
// True from the start of an upload until its answer. It is shared by all callers, so a second
// picture is dropped meanwhile, not queued.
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
// Lists arrive wrapped in an object, as {"data": [...]}, so this layer is needed before the
// elements can be read.
template <class T>
struct GraphList {
  std::vector<T> data;
  FIELDS(data)
};

// An answer that can't be read as such a list counts as an empty one, so the callers still call
// done, with nothing in it.
template <class T>
std::vector<T> ListIn(const ServerAnswer& answer) {
  return answer.Read<GraphList<T>>().value_or(GraphList<T>()).data;
}

// The action is copied into the callback, since the login may be answered after the caller has
// returned.
void WhenLoggedIn(const Action& action) {
  FbController::Instance()->LoginWithReadPermission([=](bool isLoggedIn) {
    if (isLoggedIn) action();
  });
}

std::string ScreenshotFile() { return PlayerFolder() / "FbCaptureImage.png"; }

// Without the sign, find gives npos and the whole text is kept: "12_34" up to '_' is "12", and
// "12" stays "12".
std::string Before(const std::string& text, char sign) { return text.substr(0, text.find(sign)); }

std::string DeletePath(const SocialSharing::Ids& ids) {
  return "?ids=" + PercentEncoded(ToText(ids)) + "&method=delete";
}

using IsDeleted = OrderedMap<std::string, bool>;  // by id
// Ids that were answered with false are left out, so the result may be shorter than what was asked
// for. A key such as "12:x" is given back as "12".
SocialSharing::Ids DeletedOf(const IsDeleted& answers) {
  SocialSharing::Ids deleted;
  for (const auto& [id, isDeleted] : answers)
    if (isDeleted) deleted.push_back(Before(id, ':'));
  return deleted;
}
}  // namespace

void SocialSharing::FeedShare(const SharedLink& link, DoneCallback done) {
  WhenLoggedIn([=] { Service<SocialLogin>().Share(link, done); });
}

void SocialSharing::TakeScreenshotForShare() {
  DebugCustom::Log("Take Screenshot");
  Guarded("screenshot", [] {
    // On a first start the folder may not be there yet; when it is, this does nothing.
    std::filesystem::create_directories(PlayerFolder());
    SaveScreenshot(ScreenshotFile());
  });
}

std::string SocialSharing::GetScreenshot() { return PictureAsJpeg(ScreenshotFile()); }

void SocialSharing::ShareScreenshot(const std::string& message, DoneCallback done) {
  ShareImage(message, GetScreenshot(), std::move(done));
}

void SocialSharing::ShareImage(const std::string& message, const std::string& jpeg, DoneCallback done) {
  // Tested before the login, so that nobody is asked to log in for a picture that won't be sent.
  if (jpeg.empty() || isSendingImage) return DebugCustom::Log("Sending data to FB or Image is null");
  FbController::Instance()->LoginWithPublishAction([=](bool isLoggedIn) {
    // Two calls can both pass the first test while their logins are open, so the flag is tested
    // and set again in one step here. The order matters: a refused login leaves the flag as it
    // was.
    if (!isLoggedIn || std::exchange(isSendingImage, true)) return;
    HttpRequest request{.method = "POST", .address = "/me/photos"};
    request.SetMultipart({{.name = "image", .content = jpeg, .fileName = "image.jpg", .type = "image/jpeg"},
                          {.name = "message", .content = message}});
    Service<SocialLogin>().Graph(request, [done](const ServerAnswer& answer) {
      // Cleared before done runs, so that done itself may send the next picture.
      isSendingImage = false;
      done(answer.IsSuccess());
    });
  });
}

void SocialSharing::GetFriends(int numberFriend, bool justFriendPlayedGame, std::function<void(const Friends&)> done) {
  if (numberFriend <= 0) return;
  const auto take = [=](const ServerAnswer& answer) {
    const std::vector<Friend> all = ListIn<Friend>(answer);
    // Here last is a length, not an index. With 10 friends and 3 wanted it is 3, and a drawn start
    // of 4 takes the friends 4, 5 and 6. With 2 friends and 3 wanted, the start is 0 and both are
    // taken.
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
  WhenLoggedIn([=] { Service<SocialLogin>().Graph({.address = path + kWithPictures}, take); });
}

void SocialSharing::InviteFriends(const std::string& message, const std::vector<std::string>& friendIds,
                                  const std::string& data, std::function<void(int countInvited)> done) {
  WhenLoggedIn([=] { Service<SocialLogin>().Invite(message, friendIds, data, done); });
}

void SocialSharing::GetDataFromFriendAppRequest(std::function<void(const AppRequests&)> done) {
  const auto take = [=](const ServerAnswer& answer) {
    AppRequests requests;
    // A request without data is skipped. The values are given by position, so they must keep the
    // order of the fields in FbAppRequestData.
    for (const AppRequest& one : ListIn<AppRequest>(answer))
      if (!one.data.empty()) requests.push_back({one.id, Before(one.id, '_'), one.data, one.from.name, one.from.id});
    done(requests);
  };
  WhenLoggedIn([=] { Service<SocialLogin>().Graph({.address = "/me/apprequests?fields=id,data,from"}, take); });
}

void SocialSharing::DeleteDataFromFriendAppRequest(const AppRequests& requests,
                                                   std::function<void(const Ids& deletedIds)> done) {
  Ids ids;
  for (const FbAppRequestData& request : requests) ids.push_back(request.requestId);
  if (ids.empty()) return;
  const auto take = [=](const ServerAnswer& answer) {
    // An unreadable answer is reported as an empty list, the same as when nothing was deleted.
    done(DeletedOf(answer.Read<IsDeleted>().value_or(IsDeleted())));
  };
  DebugCustom::Log("DELETE: " + ToText(ids));
  WhenLoggedIn([=] { Service<SocialLogin>().Graph({.address = DeletePath(ids)}, take); });
}

// The host and the access token, which the other calls leave to the service, are added to the
// address here.
void SocialSharing::SendDeleteRequest(const Ids& requestIds,
                                      std::function<void(const std::optional<Ids>& deletedIds)> done) {
  const std::string token = Service<SocialLogin>().GetTokenFb();
  const std::string host = FbController::Instance()->graphUrl + "/";
  SendHttp({.address = host + DeletePath(requestIds) + "&access_token=" + PercentEncoded(token)},
           [done](const HttpAnswer& answer) {
             if (answer.failure != HttpFailure::NONE) {
               DebugCustom::Log(Format("Graph DELETE Error: {0}", answer.status));
               // No value means that the request itself failed. An answer that arrives but can't
               // be parsed gives an empty list instead.
               return done(std::nullopt);
             }
             Ids deleted;
             try {
               deleted = DeletedOf(FromText<IsDeleted>(answer.body));
               DebugCustom::Log("Graph DELETE Ok: " + answer.body);
             } catch (const std::runtime_error&) {
               DebugCustom::Log("Graph DELETE parse json error: " + answer.body);
             }
             // Called outside the try, so that an exception thrown by done isn't taken for a parse
             // error.
             done(deleted);
           });
}
