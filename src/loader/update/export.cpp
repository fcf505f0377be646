#include "loader/update/export.h"

#include <algorithm>
#include <optional>
#include <utility>
#include <vector>

#include "foundation/files/file_utils.h"
#include "foundation/files/io_utils.h"
#include "foundation/files/safe_path.h"
#include "foundation/log/logger_helper.h"
#include "foundation/system/driver_host.h"
#include "foundation/system/system_config.h"
#include "foundation/text/const_string.h"
#include "foundation/text/default_language.h"
#include "foundation/text/format.h"
#include "loader/files/res_loader.h"
#include "loader/screens/progress_bar.h"
#include "loader/update/asset_list.h"
#include "loader/version/version_names.h"
#include "platform/core/clock.h"
#include "platform/core/reply.h"
#include "platform/files/files.h"

using namespace platform;
using foundation::SafePath;

namespace loader {
namespace {
using Bytes = std::optional<std::string>;

// Files may be large, so they come one by one. But an answer takes a frame or two, and a package that lacks
// one file may lack thousands. So after a missing one the next come together.
constexpr int32_t MostAtOnce = 8;

// A file by the name that it has in the package. Without bytes the package lacks it.
struct Shipped {
  std::string name;
  Bytes bytes;
};

// The file's bytes; none if the package lacks it.
Routine<Bytes> Load(std::string url, bool isBundle) {
  const Reply<Bytes> answer;
  const auto take = [answer](std::string_view, std::optional<std::string_view> bytes) {
    answer(Bytes(bytes));
  };
  ResLoader::LoadWwwBytes(url, isBundle, ResLoader::ContentAction::Unowned(take));
  co_return co_await answer;
}

bool IsThere(const std::string& folder, std::string_view path) {
  return Files::Exists(SafePath::Join(folder, path)) ||
         Files::Exists(SafePath::Join(folder, IOUtils::PathNormalize(path)));
}

std::vector<std::string> ListMissing(const AssetList& list, const std::string& folder) {
  std::vector<std::string> missing;
  for (const auto& [path, flags] : list.assetMemoryDict) {
    if (flags & AssetList::EXTERNAL_MASK) continue;
    try {
      if (!IsThere(folder, path)) missing.push_back(path);
    } catch (const Error& error) {
      LoggerHelper::Error("a shipped file is not exported: {0}", error.what());
    }
  }
  return missing;
}

// The game looks for a file under its lower-cased path, but an older package may have it as it was.
Routine<> Find(std::string path, Reply<Shipped> answer) {
  const bool isLoaderLibrary = path.find(VersionNames::Instance().GameLoaderName) != path.npos;
  if (isLoaderLibrary) LoggerHelper::Info("Export Bytes$GameLoader file!");
  std::vector<std::string> names = {IOUtils::PathNormalize(path)};
  if (names.front() != path) names.push_back(path);
  for (const std::string& name : names) {
    const std::string source = fmt::format("{}/{}", ConstString::Instance().ResourcesPath, name);
    Bytes bytes = co_await Load(IOUtils::GetStreamPath(source), isLoaderLibrary);
    if (bytes) co_return answer({name, std::move(bytes)});
  }
  answer({});
}

Routine<> ExportFiles(std::vector<std::string> paths, std::string folder) {
  const auto watch = Stopwatch::StartNew();
  const auto count = static_cast<int32_t>(paths.size());
  std::vector<Reply<Shipped>> asked;  // for the first of the paths
  int32_t atOnce = 1;
  int32_t exported = 0;
  for (int32_t step = 0; step < count; ++step) {
    while (std::ssize(asked) < std::min(step + atOnce, count)) {
      const std::string& path = paths[asked.size()];
      foundation::DriverHost::Start(Find(path, asked.emplace_back()));
    }
    ProgressBar::Instance()->UpdateTip(
        foundation::Format(DefaultLanguage::GetString("exporting"), step + 1, count));
    const Shipped file = co_await asked[step];
    if (file.bytes) FileUtils::SaveBytes(SafePath::Join(folder, file.name), *file.bytes);
    atOnce = file.bytes ? 1 : MostAtOnce;
    exported += file.bytes.has_value();
    ProgressBar::Instance()->UpdateProgress(step, count);
  }
  if (exported < count)
    LoggerHelper::Warning("the package lacks {0} of {1} files to export", count - exported, count);
  LoggerHelper::Info("[自更新] StreamingAssets已全部导出{0}/{1},cost:{2},导出目录:{3}", exported, count,
                     LoggerHelper::formatTime(watch.ElapsedMs()), SystemConfig::Instance().ResourcesPath);
}
}  // namespace

Routine<> ExportFromStreamingAssets(std::string manifestUrl, std::string folder) {
  auto watch = Stopwatch::StartNew();
  const Bytes manifest = co_await Load(manifestUrl, false);
  if (!manifest || manifest->empty())
    co_return LoggerHelper::Info(
        "[自更新] file:{0}[Not Found],StreamingAssets没有可导出资源,SD卡资源导出完成", manifestUrl);
  AssetList list;
  try {
    list = AssetList::Parse(*manifest);
  } catch (const Error& error) {
    co_return LoggerHelper::Error("the manifest {0} is damaged: {1}", manifestUrl, error.what());
  }
  const std::string copy = folder + IOUtils::GetFileName(manifestUrl, '/');
  if (!Files::Exists(copy)) FileUtils::SaveBytes(copy, *manifest);
  LoggerHelper::Info("[自更新] resources.mk文件: {0} 加载[OK],cost:{1}ms", manifestUrl, watch.ElapsedMs());
  if (list.assetMemoryDict.IsEmpty()) co_return LoggerHelper::Info("[自更新] StreamingAssets没有可导出资源");

  watch.Restart();
  const std::vector<std::string> paths = ListMissing(list, folder);
  LoggerHelper::Info("[自更新] 搜集导出资源:{0}个,cost:{1}ms", paths.size(), watch.ElapsedMs());
  co_await ExportFiles(paths, folder);
}
}  // namespace loader
