// What a player does with his friends at the social network; not used yet. Who isn't logged in is asked to log in
// first; when he refuses, nothing more happens.
//   SocialSharing::FeedShare({.address = gameUrl, .name = "Fellmarch"}, [](bool isShared) { ... });
#pragma once
#include <vector>

#include "startup/outside/fb_controller.h"

struct FbAppRequestData {                  // what a friend has sent through the network
  std::string requestId, requestIdPrefix;  // the prefix ends before the first "_"
  std::string data, senderName, senderId;
};

struct SocialSharing {
  static void FeedShare(const SharedLink& link, DoneCallback done);
  static void ShareLink(const std::string& link, DoneCallback done) { FeedShare({.address = link}, std::move(done)); }

  static void TakeScreenshotForShare();
  static std::string GetScreenshot();  // the last one taken, as JPEG; empty when there is none
  static void ShareScreenshot(const std::string& message, DoneCallback done);
  static void ShareImage(const std::string& message, const std::string& jpeg, DoneCallback done);  // one at a time

  // At most so many, drawn as a row from the whole list: those who play, or those who could be invited.
  using Friends = std::vector<FbUserInfo>;
  static void GetFriends(int numberFriend, bool justFriendPlayedGame, std::function<void(const Friends&)> done);
  static void InviteFriends(const std::string& message, const std::vector<std::string>& friendIds,
                            const std::string& data, std::function<void(int countInvited)> done);
  static constexpr auto& SendDataToFriendViaAppRequest = InviteFriends;

  using AppRequests = std::vector<FbAppRequestData>;
  static void GetDataFromFriendAppRequest(std::function<void(const AppRequests&)> done);
  using Ids = std::vector<std::string>;
  static void DeleteDataFromFriendAppRequest(const AppRequests& requests,
                                             std::function<void(const Ids& deletedIds)> done);
  // The same without the network's own ways; none: no answer.
  static void SendDeleteRequest(const Ids& requestIds, std::function<void(const std::optional<Ids>& deletedIds)> done);
};
