#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "platform/core/clock.h"
#include "platform/scene/scene_object.h"

class DefaultConfirmBox;
class DefaultProgressBar;
class UpdateMgr;

// The first component. It brings up what is needed to show something and to fetch the rest, runs the first
// updater and hands over to `LoaderDriver`. From then on it only copies the clocks for the game.
//
// It logs through `DriverLogger` alone: the game's logger must not be used before the cfg stands.
class Driver final : public platform::Component {
 public:
  static constexpr int kFrameOrder = -100;

  Driver();
  ~Driver() override;
  static platform::Ref<Driver> Instance();

  // Runs the first updater, and then the loader that is linked in.
  void LoadLoader();

  // In place of that, a code library can name the loader, which is linked in all the same: the downloaded
  // library if there is one, else the shipped one. Every failure ends in the box, with "exit" alone. A phone
  // ships the library inside a bundle, a desktop as it is. Once there is a loader, loading another raises.
  void LoadLibraryOnMobile();
  void LoadLibraryOnDesktop();
  // Takes the library from the bundle in that file.
  void LoadLibraryFromMemory(std::string path);

  // The object that measures the device at the first start. It is inactive, and may be missing.
  platform::Ref<platform::SceneObject> benchmarkGO;

 private:
  void OnCreated() override;
  void OnFrame() override;
  void OnQuit() override;

  void TryBenchmark(platform::Action<> continuation);
  void EndBenchmark();
  void HandOver();
  platform::List GetScreens() const;

  void CheckHasBootParts() const;
  void BeginLibraryLoad();
  platform::Routine<> OpenLibraryBundle(std::string path);
  void HandOverToLibrary(std::string_view url, std::string_view bytes);
  template <class Load> void GuardLibraryLoad(const Load& load);
  void DisposeBootParts();

  std::unique_ptr<DefaultConfirmBox> confirmBox;
  std::unique_ptr<DefaultProgressBar> progressBar;
  std::unique_ptr<UpdateMgr> updateMgr;
  bool isBenchmarkState = false;
  platform::Stopwatch stepTime;
};
