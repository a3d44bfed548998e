// The second tab of a member: all of them, the leader's tools, and the way out.
#pragma once
#include "engine/engine.h"
#include "startup/net/server_answer.h"

class ViewGuildMemberList : public Component {
public:
  void ReloadElements();
  void ReloadGuild(DoneCallback done = {});  // from the server; then its buttons rest for a while
  void CheckPendingRequestNotify();

  FIELDS(elements, btReloadGuild, btLeaveGuild, btDisband, btRequestList, notifyRequests)
  void OnCreate() override;
  void OnEnable() override;

private:
  Ref<Cells> elements;
  Ref<Button> btReloadGuild, btLeaveGuild, btDisband, btRequestList;
  Ref<Object> notifyRequests;

  void RestButtons();
};
