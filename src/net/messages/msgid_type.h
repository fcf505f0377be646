#pragma once

#include <cstdint>
#include <string_view>

// The first two bytes of every message.
enum class MSGIDType : uint16_t {
  // From the servers.
  MSGID_CLIENT_LOGIN_RESP = 1,
  MSGID_CLIENT_NOTIFY_ATTACH_BASEAPP = 2,
  MSGID_CLIENT_ENTITY_ATTACHED = 3,
  MSGID_CLIENT_AVATAR_ATTRI_SYNC = 4,
  MSGID_CLIENT_RPC_RESP = 5,
  MSGID_CLIENT_ENTITY_POS_SYNC = 6,
  MSGID_CLIENT_AOI_ENTITIES = 8,
  MSGID_CLIENT_AOI_NEW_ENTITY = 9,
  MSGID_CLIENT_ENTITY_CELL_ATTACHED = 10,
  MSGID_CLIENT_OTHER_ENTITY_ATTRI_SYNC = 11,
  MSGID_CLIENT_OTHER_ENTITY_POS_SYNC = 12,
  CLIENT_OTHER_ENTITY_MOVE_REQ = 13,
  MSGID_CLIENT_AOI_DEL_ENTITY = 15,
  CLIENT_ENTITY_POS_PULL = 16,
  CLIENT_OTHER_ENTITY_POS_PULL = 17,
  MSGID_CLIENT_ENTITY_POS_TELEPORT = 18,
  CLIENT_OTHER_ENTITY_TELEPORT = 19,
  CLIENT_CHECK_RESP = 20,
  MSGID_CLIENT_RELOGIN_RESP = 21,
  MSGID_CLIENT_NOTIFY_MULTILOGIN = 22,

  // From the client.
  LOGINAPP_CHECK = 30,
  MSGID_LOGINAPP_LOGIN = 31,
  BASEAPP_CLIENT_LOGIN = 32,
  BASEAPP_CLIENT_RPCALL = 33,
  MSGID_BASEAPP_CLIENT_MOVE_REQ = 34,
  BASEAPP_CLIENT_RPC2CELL_VIA_BASE = 35,
  MSGID_BASEAPP_CLIENT_OTHERS_MOVE_REQ = 36,
  MSGID_BASEAPP_CLIENT_RELOGIN = 37,
  MSGID_BASEAPP_CLIENT_MOVE_PART_REQ = 38,
  MAX_CLIENT_MSGID = 50,

  // Between servers.
  ALLAPP_ONTICK = 101,
  ALLAPP_SETTIME = 102,
  ALLAPP_SHUTDOWN_SERVER = 103,
  LOGINAPP_MODIFY_LOGIN_FLAG = 4102,
  LOGINAPP_SELECT_ACCOUNT_CALLBACK = 4103,
  LOGINAPP_NOTIFY_CLIENT_TO_ATTACH = 4104,
};

class Pluto;

namespace net {
// What the client knows of one message id.
struct MessageType {
  // The row of an id that nobody has named is that of 0, with an empty name.
  static const MessageType& Of(MSGIDType id);
  // The type of a body, by its first two bytes. Raises for a shorter body.
  static const MessageType& Of(std::string_view body);
  // What a log may show of a body, scrambled or not. Of a message with a secret that is only the id.
  static std::string_view WithoutSecret(std::string_view body);

  MSGIDType id;
  std::string_view name;
  // The one object that decodes such messages.
  Pluto& (*getDecoder)();
  // The server counts such messages, and sends them again if they get lost with the line. Messages that
  // aren't counted only tell how the world is now.
  bool isCounted = true;
  // Such messages hold a password, a token or a reconnect key.
  bool isSecret = false;
};
}  // namespace net
