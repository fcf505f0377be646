#pragma once

#include "engine/start/client.h"
#include "platform/files/folders.h"
#include "platform/files/temporary_folder.h"

namespace bench {
// A started client without a scene, for as long as this lives.
class World {
 public:
  World() {
    client.options.dataFolder = folder.Path();
    client.options.firstScene = "";
    client.options.fast = true;
    client.Start([&] { platform::Folders::Instance().working = folder.Path(); });
  }

 private:
  const platform::TemporaryFolder folder;
  engine::Client client{engine::ClientOptions()};
};
}  // namespace bench
