/*
 * Builds the requests with which a client logs in or reconnects, and turns the answers into
 * events. Each `Encode` writes the message id first, then the fields in the order of the wire, and
 * closes the body with `EndPluto`. On the way in, `DoDecode` keeps the fields in members and
 * `HandleData` sends them out, so decoding has to come first. The token from the answer in
 * `BaseLoginPluto` is what its own `Encode` takes for the next server.
 */
#include "net/messages/login_messages.h"

#include "foundation/crypto/md5_utils.h"
#include "foundation/events/event_dispatcher.h"
#include "foundation/events/event_names.h"
#include "foundation/text/packing.h"
#include "net/log/rpc_msg_log_manager.h"
#include "net/messages/msgid_type.h"

using net::MessageReader, net::MessageWriter;
using enum MSGIDType;

// In the message log, most answers stand under the id of their request, and the definition check under that
// of its answer.

std::string CheckDefMD5Pluto::Encode(std::span<const std::byte> defMD5) {
  MessageWriter message;
  message.Push(LOGINAPP_CHECK);
  // The message carries the digest as formatted text, while the log entry below packs the raw
  // bytes.
  message.PushCounted(MD5Utils::FormatMD5(defMD5));
  if (RPCMsgLogManager::IsRecord()) {
    RPCMsgLogManager::Send(CLIENT_CHECK_RESP, {CommonUtils::PackArray(defMD5)});
  }
  return EndPluto(message);
}

void CheckDefMD5Pluto::DoDecode(MessageReader& reader) {
  result = DefCheckResult(reader.Read<uint8_t>());
  if (RPCMsgLogManager::IsRecord()) RPCMsgLogManager::Receive(CLIENT_CHECK_RESP, {result});
}

void CheckDefMD5Pluto::HandleData() { EventDispatcher::TriggerEvent(RPCEvents::Instance().CheckDef, result); }

std::string LoginPluto::Encode(std::string_view passport, std::string_view password,
                               std::string_view loginArgs) {
  MessageWriter message;
  message.Push(MSGID_LOGINAPP_LOGIN);
  // The order is fixed by the message: passport, password, arguments. The log entry leaves out the
  // one in the middle.
  for (const std::string_view text : {passport, password, loginArgs}) message.PushCounted(text);
  if (RPCMsgLogManager::IsRecord()) RPCMsgLogManager::Send(MSGID_LOGINAPP_LOGIN, {passport, loginArgs});
  return EndPluto(message);
}

// Nobody knows which of the texts is the password.
std::string LoginPluto::Encode(std::span<const std::string> args) {
  MessageWriter message;
  message.Push(MSGID_LOGINAPP_LOGIN);
  // The caller decides the number and order of the texts. To match the other overload they must be
  // passport, password and arguments.
  for (const std::string& text : args) message.PushCounted(text);
  if (RPCMsgLogManager::IsRecord()) RPCMsgLogManager::Send(MSGID_LOGINAPP_LOGIN, {});
  return EndPluto(message);
}

void LoginPluto::DoDecode(MessageReader& reader) {
  // The enum is a `uint8_t` underneath, so a byte without a name, such as 15, is kept as it is.
  // Listeners must expect such values.
  result = LoginResult(reader.Read<uint8_t>());
  if (RPCMsgLogManager::IsRecord()) RPCMsgLogManager::Receive(MSGID_LOGINAPP_LOGIN, {result});
}

void LoginPluto::HandleData() { EventDispatcher::TriggerEvent(RPCEvents::Instance().Login, result); }

std::string BaseLoginPluto::Encode(std::string_view token, std::string_view defMD5) {
  MessageWriter message;
  message.Push(BASEAPP_CLIENT_LOGIN);
  message.PushCounted(token);
  message.PushCounted(defMD5);
  // The empty list still gives a line with the time and the name of the message, but neither token
  // nor digest.
  if (RPCMsgLogManager::IsRecord()) RPCMsgLogManager::Send(BASEAPP_CLIENT_LOGIN, {});
  return EndPluto(message);
}

void BaseLoginPluto::DoDecode(MessageReader& reader) {
  ip = reader.ReadText();
  port = reader.Read<uint16_t>();
  token = reader.ReadCounted();  // as it came, whatever its bytes: it goes back to a server
  if (RPCMsgLogManager::IsRecord()) {
    // Only the address goes to the log; the token is left out.
    RPCMsgLogManager::Receive(MSGID_CLIENT_NOTIFY_ATTACH_BASEAPP, {ip, port});
  }
}

void BaseLoginPluto::HandleData() {
  // The braces permit only a widening, so port 65535 stays 65535 and cannot turn negative.
  EventDispatcher::TriggerEvent(RPCEvents::Instance().BaseLogin, ip, int32_t{port}, token);
}

std::string ReConnectPluto::Encode(uint32_t msgCnt, std::string_view key, std::string_view defMD5) {
  MessageWriter message;
  message.Push(MSGID_BASEAPP_CLIENT_RELOGIN);
  // A bare number of four bytes, in front of the two counted texts.
  message.Push(msgCnt);
  message.PushCounted(key);
  message.PushCounted(defMD5);
  if (RPCMsgLogManager::IsRecord()) RPCMsgLogManager::Send(MSGID_BASEAPP_CLIENT_RELOGIN, {});
  return EndPluto(message);
}

void ReConnectPluto::DoDecode(MessageReader& reader) {
  // Both fields are read whatever the error says, so a refusal must carry the count too.
  error = reader.Read<uint8_t>();
  msgCnt = reader.Read<uint32_t>();
  if (RPCMsgLogManager::IsRecord()) {
    RPCMsgLogManager::Receive(MSGID_BASEAPP_CLIENT_RELOGIN, {error, msgCnt});
  }
}

void ReConnectPluto::HandleData() {
  EventDispatcher::TriggerEvent(RPCEvents::Instance().ReConnectResp, int32_t{error}, msgCnt);
}

// The message has no fields to decode; its arrival is the whole news, and the event has no
// arguments.
void DefuseLoginPluto::HandleData() { EventDispatcher::TriggerEvent(RPCEvents::Instance().DefuseLogin); }
