// One row of the chat: cells/chat_row. It has a bubble for the player's own messages and one for everybody else's.
#pragma once
#include "engine/engine.h"
#include "social/chat/chat_manager.h"
#include "views/cells/cell_avatar.h"
#include "views/cells/obj_vip.h"

class ChatInfoLoader : public Component {
public:
  void Load(const ChatMessage& message, ChatChannel channel, bool isTranslateOn);

  Action translated;  // a message that has arrived has a new content
  FIELDS(avatar, vip, txName, icLeader, txTime, txContent, btContent, btTranslate)
  void OnCreate() override;
  void OnFrame() override;

private:
  Ref<CellAvatar> avatar;
  Ref<ObjVip> vip;
  Ref<Text> txName, txTime, txContent;
  Ref<Object> icLeader;
  Ref<Button> btContent, btTranslate;  // the first is also the content's background
  ChatMessage data;
  ChatChannel curChannel = ChatChannel::WORLD;
  int fonts = 0;  // by whose letters name and content were fitted

  void PlaceBesideName();
  void ShowContent();
  void ClickBtTranslate();
  void ClickAvatar();
  void ClickBtContent();
};

class ElementChat : public Component {
public:
  void SetData(const ChatMessage* message, ChatChannel channel);  // none: an empty row

  Ref<ChatInfoLoader> loaderMyChat, loaderOtherChat;
  FIELDS(loaderMyChat, loaderOtherChat)
};
