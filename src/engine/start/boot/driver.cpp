#include "engine/start/boot/driver.h"

#include "engine/start/boot/loader_driver.h"
#include "foundation/http/http_wrappr.h"
#include "foundation/log/driver_logger.h"
#include "foundation/system/engine_prop_utils.h"
#include "foundation/text/a10001.h"
#include "foundation/text/default_language.h"
#include "foundation/upload/error_queue.h"
#include "foundation/upload/log_uploader.h"
#include "graphics/quality/benchmark.h"
#include "graphics/quality/graphics_quality.h"
#include "loader/configuration/update_mgr.h"
#include "loader/screens/default_confirm_box.h"
#include "loader/screens/default_progress_bar.h"

using namespace platform;

Driver::Driver() = default;
Driver::~Driver() = default;

Ref<Driver> Driver::Instance() { return Singleton<Ref<Driver>>(); }

void Driver::OnCreated() try {
  Singleton<Ref<Driver>>() = this;
  LogUploader::GetInstance().DriverInstance = this;
  foundation::UploadLoggedErrors();
  DriverLogger::Info("[Driver] ----------------------------- Awake ----------------------------- [Start]");
  a10001::LoadLocal();
  HttpWrappr::Install(*this);

  confirmBox = std::make_unique<DefaultConfirmBox>();
  progressBar = std::make_unique<DefaultProgressBar>();
  progressBar->Show();
  updateMgr = std::make_unique<UpdateMgr>(*confirmBox, *progressBar);
  DefaultLanguage::LoadLocal();
  progressBar->UpdateTip(DefaultLanguage::GetString("init"));

  TryBenchmark(Action<>::Of<&Driver::EndBenchmark>(this));
} catch (const std::exception& error) {
  DriverLogger::Error("[Driver] Awake[Fail],reason:{0}", foundation::Describe(error));
}

void Driver::OnFrame() {
  if (isBenchmarkState) return;
  EnginePropUtils::Instance().CopyClocks();
  if (progressBar) progressBar->OnUpdate();
}

void Driver::OnQuit() { DriverLogger::Release(); }

void Driver::TryBenchmark(Action<> continuation) {
  GraphicsQuality::Init();
  if (!GraphicsQuality::DoesNeedBenchmark() || !benchmarkGO) return continuation();
  isBenchmarkState = true;
  Benchmark::OnEnd() = continuation;
  benchmarkGO->SetActive(true);
}

void Driver::EndBenchmark() {
  if (std::exchange(isBenchmarkState, false)) EnginePropUtils::Instance().CopyClocks();
  Destroy(benchmarkGO);
  LoadLoader();
}

void Driver::CheckHasBootParts() const {
  if (!updateMgr || LoaderDriver::Instance())
    throw Error("the driver has no boot screens: it has failed, or handed them over");
}

void Driver::LoadLoader() {
  CheckHasBootParts();
  DriverLogger::Info("[Driver] [Iphone平台]");
  updateMgr->Update(Action<>::Of<&Driver::HandOver>(this));
}

void Driver::HandOver() {
  confirmBox->Dispose();  // else its last question would hear every click on the loader's box
  GetOwner().Add<LoaderDriver>()->Setup(UpdateMgr::CfgInfoNew(), EnginePropUtils::Instance().IsEditor,
                                        GetScreens());
}

// The loader builds its own screens on the same objects, so the player sees no change.
List Driver::GetScreens() const {
  return {confirmBox->prefab, progressBar->prefab, progressBar->fxInitX, progressBar->maskMaxWidth};
}
