#include "ui/widgets/x_resource_download_progress.h"

#include <utility>

#include "foundation/files/io_utils.h"
#include "foundation/text/a10001.h"
#include "foundation/text/format.h"
#include "platform/types/type_registry.h"
#include "resource/mapping/resource_mapping_manager.h"
#include "ui/controls/text_wrapper.h"
#include "ui/widgets/lua_ui_progress_bar.h"

using namespace platform;

namespace {
struct ProgressNames : foundation::Names<ProgressNames> {
  const std::string Tips = Text(20229), Progress = Text(20230), Bar = Text(20231);
  const std::string BarClass = Text(20232);
};

constexpr int32_t StepMs = 20;
constexpr float StepShare = 0.03f;  // of the way that is left

ResourceMappingManager& Packs() { return ResourceMappingManager::GetInstance(); }
}  // namespace

void XResourceDownloadProgress::OnCreated() {
  const ProgressNames& names = ProgressNames::Instance();
  textTips = GetChildComponent<TextWrapper>(names.Tips);
  textProgress = GetChildComponent<TextWrapper>(names.Progress);
  if (const Ref<SceneObject> bar = GetChild(names.Bar)) {
    const Type& type = TypeRegistry::Instance().Get(typeid(LuaUIProgressBar));
    const auto added = LuaBehaviour::AddLuaBehaviour(*bar, type, names.BarClass).As<LuaUIProgressBar>();
    added->SetProgress(CurrentLoadValue);  // raises without its image, and the texts do without a bar
    progressBar = added;
  }
}

void XResourceDownloadProgress::StartUpdateProgress() {
  SetTips(Packs().GetCurrentDownloadPackageName());
  if (textProgress) textProgress->SetText("");
  Packs().ActionPackageBegin =
      Action<std::string_view>::Of<&XResourceDownloadProgress::OnActionPackageBegin>(this);
  Packs().ActionPackageProgress =
      Action<std::string_view, float>::Of<&XResourceDownloadProgress::OnActionPackageProgress>(this);
  Packs().ActionAllPackageFinish =
      Action<bool>::Of<&XResourceDownloadProgress::OnActionAllPackageFinish>(this);
}

void XResourceDownloadProgress::StopUpdateProgress() {
  TimerHeap::DelTimer(std::exchange(LoadingTimer, TimerHeap::INVALID_ID));
  Packs().ActionPackageBegin = nullptr;
  Packs().ActionPackageProgress = nullptr;
  Packs().ActionAllPackageFinish = nullptr;
}

void XResourceDownloadProgress::OnActionPackageBegin(std::string_view packageName) {
  SetTips(IOUtils::GetFileName(packageName));
}

// A report comes in each frame, so it must not begin the pause before the next step anew.
void XResourceDownloadProgress::OnActionPackageProgress(std::string_view /*packageName*/, float progress) {
  end = progress;
  if (LoadingTimer == TimerHeap::INVALID_ID) AwaitStep();
}

// The steps go on, and soon show the smooth progress again.
void XResourceDownloadProgress::OnActionAllPackageFinish(bool /*isSuccess*/) {
  SetTips("");
  SetPercentage(100);
}

void XResourceDownloadProgress::AwaitStep() {
  LoadingTimer =
      TimerHeap::AddTimer(StepMs, 0, Action<>::Of<&XResourceDownloadProgress::StepTowardEnd>(this));
}

void XResourceDownloadProgress::StepTowardEnd() {
  CurrentLoadValue += (end - CurrentLoadValue) * StepShare;
  UpdateProgress(CurrentLoadValue);
  AwaitStep();
}

void XResourceDownloadProgress::UpdateProgress(float progress) const {
  SetPercentage(progress * 100);
  if (progressBar) progressBar->SetProgress(progress);
}

void XResourceDownloadProgress::SetTips(std::string_view text) const {
  if (textTips) textTips->SetText(text);
}

void XResourceDownloadProgress::SetPercentage(float percentage) const {
  if (textProgress) textProgress->SetText(foundation::Format("{0:0.00}%", percentage));
}
