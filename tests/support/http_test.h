#pragma once

#include <string>
#include <string_view>

#include "standin/http/http_server.h"
#include "support/game_test.h"

namespace test {
// A `GameTest` with a stand-in that serves only what the test puts there.
class HttpTest : public GameTest {
 protected:
  std::string Url(std::string_view path) const { return server.Address() + std::string(path); }

  // Lets the requests under way come to their callbacks, in one frame of a second.
  static void Finish() {
    Settle();
    Step(1);
  }
  // Steps for so long. All that the client sends meanwhile has reached the server by the end.
  static void Run(double seconds) {
    for (double passed = 0; passed < seconds; passed += FrameSeconds) {
      Step();
      Settle();
    }
  }

  standin::HttpServer server;
};
}  // namespace test
