#pragma once

#include <fmt/format.h>

#include <cstdint>

#include "config/tables/game_data_table.h"
#include "net/log/rpc_msg_log_manager.h"
#include "platform/core/object.h"

class EntityCreature;

// What the server tells of the fights around the player counts only for those whom he sees.
namespace world {
// True if a message about somebody doesn't count. Null is somebody whom the client doesn't know. A cast needs
// a model that is shown, and a number one to float over.
bool CanDiscardCast(const platform::Ref<EntityCreature>& caster);
bool CanDiscardNumber(const platform::Ref<EntityCreature>& target);
// The first model brings all buffs that the creature has by then. Later it may lack one for a while.
bool CanDiscardBuff(const platform::Ref<EntityCreature>& target);
bool CanDiscardEndOfBuff(const platform::Ref<EntityCreature>& target);

// True if the player doesn't see so far.
bool IsTooFar(const EntityCreature& creature);
// The same, but some skills, actions and buffs count wherever they are, as their row says.
template <class Row>
bool IsTooFar(const EntityCreature& creature, GameDataTable<Row> (*getTable)(), uint32_t id) {
  if (!IsTooFar(creature)) return false;
  const config::RowPtr<Row> row = getTable()[static_cast<int32_t>(id)];
  return !row || row->__need_record != 1;
}

// A line in the message log, if that is on.
template <class... Args> void LogMessage(fmt::format_string<const Args&...> line, const Args&... args) {
  if (RPCMsgLogManager::IsRecord())
    RPCMsgLogManager::Receive(MSGIDType::MSGID_CLIENT_RPC_RESP, {fmt::format(line, args...)});
}
}  // namespace world
