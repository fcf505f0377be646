/*
 * Packs moved positions and angles into message bodies. The three encoders share `Build`, but each
 * object keeps its body in a buffer of its own and returns a view into it. That view must not
 * outlive the object.
 */
#include "net/messages/move_messages.h"

#include "net/log/rpc_msg_log_manager.h"
#include "net/messages/pluto.h"

using enum MSGIDType;

namespace {
// Each field is pushed with the type that the caller gives it, so changing a parameter's type in
// an `Encode` changes the message. The fold over the comma keeps the fields in the order of the
// arguments.
void Build(std::string& body, MSGIDType id, auto... fields) {
  net::MessageWriter message;
  message.Push(id);
  (message.Push(fields), ...);
  Pluto::EndPluto(message, body);
}
}  // namespace

std::string_view MovePluto::Encode(uint8_t eulerAnglesX, uint8_t eulerAnglesY, uint8_t eulerAnglesZ,
                                   int32_t x, int32_t y, int32_t z) {
  constexpr MSGIDType Id = MSGID_BASEAPP_CLIENT_MOVE_REQ;
  Build(encodeBuff, Id, eulerAnglesX, eulerAnglesY, eulerAnglesZ, x, y, z);
  if (RPCMsgLogManager::IsRecord()) {
    RPCMsgLogManager::Send(Id, {eulerAnglesX, eulerAnglesY, eulerAnglesZ, x, y, z});
  }
  return encodeBuff;
}

std::string_view OthersMovePluto::Encode(uint32_t entityID, uint8_t eulerAnglesX, uint8_t eulerAnglesY,
                                         uint8_t eulerAnglesZ, int32_t x, int32_t y, int32_t z) {
  constexpr MSGIDType Id = MSGID_BASEAPP_CLIENT_OTHERS_MOVE_REQ;
  Build(encodeBuff, Id, entityID, eulerAnglesX, eulerAnglesY, eulerAnglesZ, x, y, z);
  // Unlike the other two, this entry holds only x and y.
  if (RPCMsgLogManager::IsRecord()) RPCMsgLogManager::Send(Id, {x, y});
  return encodeBuff;
}

std::string_view BossPartMovePluto::Encode(uint32_t entityID, uint8_t partID, int32_t x, int32_t y,
                                           int32_t z) {
  constexpr MSGIDType Id = MSGID_BASEAPP_CLIENT_MOVE_PART_REQ;
  Build(encodeBuff, Id, entityID, partID, x, y, z);
  if (RPCMsgLogManager::IsRecord()) RPCMsgLogManager::Send(Id, {entityID, partID, x, y, z});
  return encodeBuff;
}
