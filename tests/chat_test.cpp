// The chat's rooms, and other players' words as text.
#include "../server/chat_rooms.h"
#include "engine/paint/text_markup.h"
#include "server_fixture.h"
#include "social/chat/chat_manager.h"
#include "social/chat/chat_text.h"

namespace {
class Chat : public ServerTest {
protected:
  Chat() {
    SetService<ChatStore>(MakeChatStoreStandIn());
    Object::Instantiate("config/outside_services");
    LogIn("ada");
  }
  // The service is held outside the fixture, so the store is taken out again and does not reach
  // the next test.
  ~Chat() override { SetService<ChatStore>(nullptr); }
  ChatManager& Manager() { return *ChatManager::Instance(); }
  void OthersSay(int count) {
    for (int i = 0; i < count; ++i) AddMessage(Rows(), kWorldRoom, {.content = "Hello"});
  }
  const std::vector<ChatMessage>& world = ThisRun<ChatOfRun>().worldChat;
};
}  // namespace

TEST_F(Chat, ARoomBeginsWithItsNewestAndOnlyGrowsUntilItIsStopped) {
  OthersSay(70);
  int snapshots = 0;
  Manager().ListenerNewMessage(ChatChannel::WORLD, [&] { ++snapshots; });
  PlayWithServer(2.5);
  // Of the 70 waiting messages only the newest 50 come in, and the listener hears of them once,
  // not 50 times.
  EXPECT_EQ(world.size(), 50u);
  EXPECT_EQ(snapshots, 1);

  standIn.isDown = true;  // nothing is lost meanwhile, and slow answers bring nothing twice
  OthersSay(30);
  PlayWithServer(2);
  standIn.isDown = false;
  standIn.delay = 2.5;
  PlayWithServer(6);
  OthersSay(30);
  PlayWithServer(7);
  // 50 from the beginning, 30 written while the server was down and 30 during the slow answers
  // make 110, so none was lost or entered twice.
  EXPECT_EQ(world.size(), 110u);
  EXPECT_FALSE(HasLogged("/chat/world"));

  OthersSay(1);
  PlayWithServer(3);
  Manager().RemoveListenerNewMessage(ChatChannel::WORLD);
  // Counted right after the listener is gone; four more seconds must add no request, and the room
  // has to be empty.
  const int requests = CountRequests("GET /chat/world");
  PlayWithServer(4);
  EXPECT_TRUE(world.empty());
  EXPECT_EQ(CountRequests("GET /chat/world"), requests);
}

TEST_F(Chat, AServerThatIsDownIsAskedEverMoreSeldom) {
  standIn.isDown = true;
  Manager().ListenerNewMessage(ChatChannel::WORLD, [] {});
  PlayWithServer(40);
  // Waits that double from one second, for example, would ask at 0, 1, 3, 7, 15 and 31 seconds,
  // which is six times in 40.
  EXPECT_LE(CountRequests("GET /chat/world"), 6);
}

TEST_F(Chat, OneMessageIsOnItsWayAtATimeAndARefusalIsTold) {
  std::string told;
  const auto tell = [&](const std::string& name) {
    return [&told, name](bool isKept) { told += name + (isKept ? " kept, " : " refused, "); };
  };
  Manager().SendChatGuild("in no guild", tell("guild"));
  Manager().SendGuildRecruitment(tell("card"));
  Manager().SendChatWorld("one", tell("first"));
  Manager().SendChatWorld("two", tell("second"));
  PlayWithServer(0.2);
  Manager().SendChatWorld(std::string(500, 'a'), tell("long"));
  PlayWithServer(0.2);
  // Neither the guild's message nor the card is answered, as there is no guild, and "two" is
  // dropped without a word while "one" is on its way. The 500 letters are sent later, and their
  // refusal is told.
  EXPECT_EQ(told, "first kept, long refused, ");
}

TEST_F(Chat, OnlyColourBoldAndItalicGetThrough) {
  // Taking <b> out of the third text joins what is left to <size=9>. That must come out as letters
  // and not be read as a tag in its turn.
  for (const auto& [typed, shown] : {std::pair<std::string, std::string>{"<b>a</b><i>b</i><color=red>c</color>", "abc"},
                                     {"<size=200>a", "<size=200>a"},
                                     {"<<b>size=9><sprite=1>", "<size=9><sprite=1>"},
                                     {"<color=gold+99999999999>", "<color=gold+99999999999>"},
                                     {"a\nb", "a b"},
                                     {":00:01 at 18:00 :99", "😀😂 at 18:00 :99"}}) {
    std::string text;
    for (const TextPiece& piece : ReadMarkup(ChatRichText(typed))) {
      // A piece with a size or a sprite would mean that a player's own tag had taken effect.
      EXPECT_TRUE(piece.size == 0 && piece.sprite.empty()) << typed;
      text += piece.text;
    }
    EXPECT_EQ(text, shown);
  }
}
