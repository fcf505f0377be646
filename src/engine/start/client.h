#pragma once

#include <chrono>
#include <functional>
#include <utility>

#include "engine/start/client_options.h"

namespace engine {
// The whole client, as the program, the tour and the tests run it. One at a time in a process.
class Client {
 public:
  explicit Client(ClientOptions options) : options(std::move(options)) {}
  ~Client() { ShutDown(); }
  Client(const Client&) = delete;
  Client& operator=(const Client&) = delete;

  // From now on SIGINT and SIGTERM make any client over. A second one ends the process.
  static void EndOnSignals();

  // Makes a new world. `prepare` runs when folders, device and types stand, before the first scene. Raises
  // for a missing folder or first scene, and is then shut down.
  void Start(const std::function<void()>& prepare = {});
  bool IsStarted() const { return started; }

  // Runs one frame at the target rate: waits for its time or, if fast, for the answers that are under way.
  void Step();
  // The client was asked to quit, or has had its frames.
  bool IsOver() const;

  // Afterwards the client can start again, on the same data folder.
  void ShutDown();

  // The content folder that the options name. Raises if it is missing.
  std::string ContentFolder() const;

  ClientOptions options;  // read by `Start`

 private:
  using Time = std::chrono::steady_clock::time_point;

  void SetUpPlatform() const;
  double WaitForFrame();

  bool started = false;
  Time lastFrame;
  Time lastDue;
};
}  // namespace engine
