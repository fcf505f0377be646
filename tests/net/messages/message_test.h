#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "foundation/crypto/secrets.h"
#include "foundation/events/event_dispatcher.h"
#include "foundation/text/packing.h"
#include "foundation/text/text_utils.h"
#include "net/log/rpc_msg_log_manager.h"
#include "net/messages/pluto.h"
#include "platform/core/clock.h"
#include "platform/files/files.h"
#include "support/data_path.h"
#include "support/game_test.h"
#include "support/hex.h"

namespace test {
// Messages that are not scrambled, so that a test can spell them out, with the message log on.
class MessageTest : public GameTest {
 protected:
  MessageTest() {
    foundation::Secrets::Use("wireKey = 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0");
    platform::WallClock::Set({}, {});
    RPCMsgLogManager::SetRecord(true);
  }

  static void Receive(std::string_view hex) {
    std::string bytes = FromHex(hex);
    const size_t length = bytes.size();
    RPCMsgLogManager::ReceiveByte(bytes);
    bytes.append(16, '\x11');  // right behind a message lies the next one
    Pluto::Decode(std::span(bytes).first(length)).HandleData();
  }
  // The message log, without times.
  static std::string Recorded() {
    RPCMsgLogManager::DoRecord();
    const std::string path = DataPath("RuntimeResource/log2/log_19700101.txt");
    return foundation::ReplaceAll(platform::Files::Read(path).value_or("no file"), "000000000 ", "");
  }

  // Notes what that event tells: "3|258".
  template <class... Params> void Listen(const std::string& event) {
    EventDispatcher::AddEventListener(
        event, platform::Action<Params...>::Unowned([this](Params... values) {
          heard.push_back(CommonUtils::PackList(std::vector<foundation::FormatArgument>{values...}, '|'));
        }));
  }

  std::vector<std::string> heard;
};
}  // namespace test
