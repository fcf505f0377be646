#pragma once

#include "standin/game/game_servers.h"
#include "support/game_test.h"

namespace test {
// A `GameTest` with the stand-in servers, and with the sample definitions and server scripts.
class ServerTest : public GameTest {
 protected:
  // Steps frames. Before each of them pool jobs have ended, and after it all that either side has sent
  // arrives.
  void Play(double seconds = FrameSeconds, int frames = 1) {
    for (int frame = 0; frame < frames; ++frame) {
      Settle();
      Step(seconds);
      servers.Exchange();
    }
  }

  standin::GameServers servers{client.ContentFolder()};
};
}  // namespace test
