// The copy of the save that the game server keeps for a player who is logged in.
#pragma once
#include <cstdint>
#include <functional>
#include <string>

// For what was paid for, and for what the game server gives only once: saves now, on this phone and, for a linked
// player, in the server's copy. One that doesn't arrive is sent again at home, also after a restart.
void SaveHereAndOnServer();
// For what waits for him on each of his phones. One that hasn't heard of it would give it once more, and he would be
// asked which of the two saves to keep. A copy that doesn't arrive is left to the next one.
void SaveForOtherPhones();

struct ServerCopy {
  static bool IsSaveOfAccount();  // this save is that of who is logged in
  static bool IsWorthwhile();     // there is something to lose

  // Sends one: each day, and when something was won, but `intervalBackup` seconds after the last one at the earliest;
  // forced: now.
  // While another copy is on its way, one that is answered for waits until that has ended.
  static void SaveDataToServer(bool forceSave, std::function<void(bool isSaved)> answer = {});

  static void SaveBeforeLeaving();  // what was won since the last one, since he may go on with another phone

  // The phones of one player. The server takes a copy only from a save that has grown from the one it holds; else
  // another phone has written since. Where nothing was won here meanwhile, the game goes on with that one's save, and
  // where one of the two has all of the other, with that. Else he is asked which to go on with: as soon as nothing
  // covers the home screen.
  static bool HasGrownFrom(const std::string& there);  // or there is none: nothing is lost when this one replaces it
  // Nothing is lost when that one replaces this one, if it is given what was paid for here.
  static bool HasGrownInto(const std::string& there);
  static bool IsOfOtherPhone();      // at the last look it was
  static bool IsAllThere();          // and has all that this save has
  static bool FollowOtherPhone();    // false: there is nothing to follow, or he must be asked
  static bool OvertakeOtherPhone();  // this save has all of that one, and is copied in its place
  static void AskWhenHomeIsFree();
  static void LookAnew();  // he may have played on another phone

  // At once, to whoever is logged in. What was paid for in the copy that it replaces goes on in this save.
  static void Send(const std::string& there, const std::function<void(bool isSaved)>& done);
  static std::string AsNextCopy(const std::string& wholeSave);  // a save that takes the place of this one, there first
  static std::int64_t NumberOf(const std::string& wholeSave);   // of that copy; 0: none
};
