// The hand-over to a loader that comes in a code library of its own.

#include "engine/start/boot/code_library.h"
#include "engine/start/boot/driver.h"
#include "foundation/crypto/key_utils.h"
#include "foundation/files/file_utils.h"
#include "foundation/http/bundle_content.h"
#include "foundation/http/http_wrappr.h"
#include "foundation/http/urls.h"
#include "foundation/log/driver_logger.h"
#include "foundation/text/a10001.h"
#include "foundation/text/default_language.h"
#include "loader/configuration/update_mgr.h"
#include "loader/screens/default_confirm_box.h"
#include "loader/screens/default_progress_bar.h"
#include "platform/assets/bundle.h"
#include "platform/core/waits.h"
#include "platform/files/files.h"
#include "platform/files/folders.h"
#include "platform/types/type_registry.h"

using namespace platform;

namespace {
constexpr float ProgressWithLibrary = 0.1f;
constexpr std::string_view LoaderClass = "LoaderDriver";

struct LibraryPaths : foundation::Names<LibraryPaths> {
  const std::string relative = Text(110023) + "/" + Text(583);
  const std::string downloaded = Folders::Instance().data + "/RuntimeResource/" + relative;
  const std::string shipped = Folders::Instance().PackageLocation() + "/" + relative;
};

Map ToMap(const foundation::CfgTable& table) {
  Map map;
  for (const auto& [key, value] : table) map.Set(key, value);
  return map;
}
}  // namespace

template <class Load> void Driver::GuardLibraryLoad(const Load& load) {
  CheckHasBootParts();
  try {
    load();
  } catch (const std::exception& error) {
    DriverLogger::Error("载入GameLoader出错,reason:{0}", foundation::Describe(error));
    if (confirmBox) confirmBox->ShowAndQuit(DefaultLanguage::GetString("error_file"));
  }
}

void Driver::BeginLibraryLoad() {
  DriverLogger::Info("载入GameLoader [Start]");
  stepTime.Restart();
}

void Driver::LoadLibraryOnMobile() {
  GuardLibraryLoad([&] {
    BeginLibraryLoad();
    const LibraryPaths& paths = LibraryPaths::Instance();
    const bool isDownloaded = Files::Exists(paths.downloaded);
    const std::string url = foundation::LocalUrl(isDownloaded ? paths.downloaded : paths.shipped);
    DriverLogger::Info("[Driver][Android平台] {0}:{1} [Start]",
                       isDownloaded ? "从外部目录加载文件" : "从SD卡加载文件", url);

    const auto take = [this](std::string_view from, std::string_view bytes, std::string_view) {
      GuardLibraryLoad([&] { HandOverToLibrary(from, bytes); });
    };
    const auto fail = [this](std::string_view from, std::string_view) {
      GuardLibraryLoad([&] { HandOverToLibrary(from, ""); });
    };
    HttpWrappr::Instance()->LoadWwwData(url, !isDownloaded, HttpWrappr::DataAction::Of(*this, take),
                                        HttpWrappr::ErrorAction::Of(*this, fail), isDownloaded);
  });
}

void Driver::LoadLibraryOnDesktop() {
  GuardLibraryLoad([&] {
    BeginLibraryLoad();
    const LibraryPaths& paths = LibraryPaths::Instance();
    const bool isDownloaded = Files::Exists(paths.downloaded);
    const std::string& path = isDownloaded ? paths.downloaded : paths.shipped;
    DriverLogger::Info("[Driver][Windows平台] {0}:{1} [Start]",
                       isDownloaded ? "从用户目录加载文件" : "从安装路径加载文件", path);
    HandOverToLibrary(path, FileUtils::LoadByteFile(path).value_or(""));
  });
}

void Driver::LoadLibraryFromMemory(std::string path) {
  CheckHasBootParts();
  stepTime.Restart();
  Start(OpenLibraryBundle(std::move(path)));
}

Routine<> Driver::OpenLibraryBundle(std::string path) {
  const auto loading = Bundle::RequestFromFile(path);
  if (!co_await Done(loading)) co_return;
  GuardLibraryLoad([&] {
    const Ref<Bundle> bundle = loading->GetResult();
    if (!bundle) return HandOverToLibrary(path, "");
    const std::string bytes = foundation::TakeMainBytes(bundle);
    DriverLogger::Info("LoadFromMeory() GameLoader[OK]");
    HandOverToLibrary(path, bytes);
  });
}

void Driver::HandOverToLibrary(std::string_view url, std::string_view bytes) {
  if (bytes.empty()) {
    DriverLogger::Error("GameLoader内容为空，将退出应用:{0}", url);
    return confirmBox->ShowAndQuit(DefaultLanguage::GetString("null_file"));
  }
  DriverLogger::Info("载入GameLoader[OK] cost:{0}ms", stepTime.ElapsedMs());
  progressBar->UpdateProgress(ProgressWithLibrary);
  stepTime.Restart();

  const engine::CodeLibrary library(KeyUtils::Decrypt(bytes, KeyUtils::GetResNumber()));
  const Type* loaderClass = library.Offers(LoaderClass) ? library.GetClass(LoaderClass) : nullptr;
  if (!loaderClass) {
    DriverLogger::Error("找不到LoaderDriver 将退出应用:{0}", url);
    return confirmBox->ShowAndQuit(DefaultLanguage::GetString("noExist_file"));
  }
  GetOwner().Add(*loaderClass, TypeRegistry::Instance().Get(typeid(Component)));
  GetOwner().Call("Setup", {ToMap(UpdateMgr::CfgInfoNew()), false, GetScreens()});
  DriverLogger::Info("[Driver] Setup()[OK],cost:{0}ms", stepTime.ElapsedMs());
  DriverLogger::Release();
  DisposeBootParts();
}

// Any of these parts may be the caller, so they are only retired.
void Driver::DisposeBootParts() {
  updateMgr->Dispose();
  progressBar->Dispose();
  confirmBox->Dispose();
  Retire(std::move(updateMgr));
  Retire(std::move(progressBar));
  Retire(std::move(confirmBox));
}
