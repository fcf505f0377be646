#pragma once

#include <string>

#include "platform/scene/scene_object.h"

// Runs the game's half of start-up: the world, the resource manifests, and then the client. From its first
// frame to the end of the run it pumps the connection to the servers.
class EngineDriver final : public platform::Component {
 public:
  static constexpr int kFrameOrder = -80;

  // Null until its first frame.
  static platform::Ref<EngineDriver> Instance();

  // Makes the client by messages alone.
  void OnSyncLoadClient();

  // Messages of the Android host. Each becomes the event of its name.
  void OnStartRecordOK(const std::string& result);
  void OnStopRecordOK(const std::string& result);
  void OnAstarEvent(const std::string& result);

  platform::Action<> onUpdate;
  platform::Action<> onLateUpdate;

 private:
  void OnFirstFrame() override;
  void OnFrame() override;
  void OnLateFrame() override;
  void OnPause(bool paused) override;
  void OnQuit() override;

  platform::Routine<> InitEngine();
};
