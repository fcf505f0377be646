#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "foundation/system/system_config.h"
#include "loader/hooks.h"
#include "loader/version/version_names.h"
#include "platform/core/clock.h"
#include "platform/scene/scene_object.h"

// Leads the loader's half of start-up: screens, system config, SDK, the channel's cfg, video, version check,
// package, engine driver and client. Each step is begun by the answer to the one before.
//
// It stays for the whole run. To the low rooms it is `foundation::DriverHost`, which has its `Invoke`.
class LoaderDriver final : public platform::Component {
 public:
  static constexpr int FPS = 30;

  // Null until `Driver` has added it.
  static platform::Ref<LoaderDriver> Instance();

  // `args` are the boot screens: the dialog's object, the loading screen's, and two floats, the effect's
  // start x and the mask's full width. Raises for anything else.
  void Setup(const foundation::CfgTable& xmlDic, bool isIphoneTest, const platform::List& args);
  // Called by name, a moment after the version check.
  void LoadEngine();
  // The engine driver calls it when world and resources stand.
  void LoadClient();

  // The file of the loader's own library.
  static const std::string& GameLoaderName() { return loader::VersionNames::Instance().GameLoaderName; }
  // Adds the component on a child of the driver object that is named after its class.
  template <class T> platform::Ref<T> AddComponentToDriver() {
    return platform::SceneObject::Create(platform::ClassName(typeid(T)), GetOwner())->template Add<T>();
  }
  // Lowers the resolution to the cfg's design width.
  void SetDesignContentScale() const;
  void LogUpdate(loader::UpdateStatus status) const;

  std::string activeTime;  // of the game-start record, in Unix seconds

  bool pvPlaying = false;         // the start-up video
  platform::Action<> pvCallback;  // runs once, when it has ended

 private:
  void OnCreated() override;
  void OnFirstFrame() override;
  void OnQuit() override;

  void InitSystemConfig();
  void InitSystemConfigCallback(bool result, bool downloadCfgResult);
  void InitSystemConfigForChannelCallback(bool result, bool downloadCfgResult);
  void ShowFailure(bool downloadCfgResult);
  void OnConfirm(bool result);
  void PlayVideo();
  void OnVideoEnded();
  void LogGameStart();
  void CheckVersion();
  void OnUpdateVersionCallback();
  void LoadEngineSoon();

  bool playVideo = false;
  platform::Stopwatch sinceVersionCheck;
  std::unique_ptr<platform::Object> client;
};
