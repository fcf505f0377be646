#include "world/player/players_test.h"

#include <utility>

#include "foundation/events/event_dispatcher.h"
#include "foundation/events/event_names.h"
#include "net/log/rpc_msg_log_manager.h"
#include "platform/files/files.h"
#include "support/data_path.h"

namespace world {
using namespace platform;

PlayersTest::PlayersTest() {
  Run("function CSCALL_ON_TOUCH_TERRAIN(point) Record('touch', point.x, point.y, point.z) end");
  RPCMsgLogManager::SetRecord(true);
}

Ref<EntityPlayer> PlayersTest::Enter() {
  const auto prepare = [](Entity& player) {
    player.dbid = 77;
    dynamic_cast<EntityPlayer&>(player).vocation = 1;
  };
  Registry().CreateEntity(PlayerId, "PlayerAvatar", EntityMgr::AttrSet::Unowned(prepare));
  Finish();
  return EntityPlayer::Shared().Player;
}

void PlayersTest::Call(std::string_view method, const Value& argument) {
  EventDispatcher::TriggerEvent(RPCEvents::Instance().RPCResp, method, List{argument});
}

std::string PlayersTest::TakeMessages() {
  RPCMsgLogManager::DoRecord();
  std::string text;
  const std::string folder = test::DataPath("RuntimeResource/log2/");
  for (const std::string& file : Files::List(folder)) text += Files::Read(folder + file).value();
  return text.substr(std::exchange(readMessages, text.size()));
}
}  // namespace world
