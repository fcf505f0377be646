#pragma once

#include <initializer_list>
#include <span>
#include <string>
#include <string_view>

#include "foundation/text/format.h"
#include "net/messages/msgid_type.h"

// The message log, in "/log2/": what the client sends and hears, one line a message. Its callers ask
// `IsRecord` first, so that no text is built in vain. Lines may come from any thread; the main thread writes
// them, once a frame.
class RPCMsgLogManager {
 public:
  using Values = std::span<const foundation::FormatArgument>;

  static bool IsRecord();
  static void SetRecord(bool on);

  static void Send(MSGIDType id, Values values);
  static void Receive(MSGIDType id, Values values);
  //   RPCMsgLogManager::Send(id, {passport, loginArgs});
  static void Send(MSGIDType id, std::initializer_list<foundation::FormatArgument> values) {
    Send(id, Values(values.begin(), values.size()));
  }
  static void Receive(MSGIDType id, std::initializer_list<foundation::FormatArgument> values) {
    Receive(id, Values(values.begin(), values.size()));
  }
  // Keeps a body as it came, still scrambled. Of a message with a secret, only the id is kept.
  static void ReceiveByte(std::string_view body);
  static void WriteMsg(std::string_view text);

  // Appends what has gathered to the file. What cannot be written is lost, and only the first of several
  // failures in a row is logged.
  static void DoRecord();
  // Closes the file for good.
  static void Release();

  // "00 05 ab ", in lower case.
  static std::string GetByteString(std::string_view bytes);
};
