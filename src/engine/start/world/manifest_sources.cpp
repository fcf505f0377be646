#include "engine/start/world/manifest_sources.h"

#include <fmt/chrono.h>

#include "foundation/files/io_utils.h"
#include "foundation/http/http_wrappr.h"
#include "foundation/log/logger_helper.h"
#include "foundation/system/system_config.h"
#include "foundation/text/const_string.h"
#include "loader/files/res_loader.h"
#include "loader/package/pkg_file_utils.h"
#include "platform/core/reply.h"
#include "platform/core/waits.h"
#include "platform/files/files.h"

namespace engine {
namespace {
using namespace foundation;
using namespace platform;

constexpr double PauseAfterCopy = 0.5;  // seconds

using Content = std::optional<std::string>;

void FetchPlain(const std::string& url, Reply<Content> reply) {
  const auto take = [reply](std::string_view, std::optional<std::string_view> bytes) {
    reply(Content(bytes));
  };
  ResLoader::LoadWwwBytes(url, false, ResLoader::ContentAction::Unowned(take));
}

void FetchZipped(const std::string& url, Reply<Content> reply) {
  const auto take = [reply](std::string_view, std::string_view zip, std::string_view) {
    reply(PkgFileUtils::UnpackMemory(zip));
  };
  const auto fail = [reply](std::string_view, std::string_view) { reply(std::nullopt); };
  HttpWrappr::Instance()->LoadWwwData(url, false, HttpWrappr::DataAction::Unowned(take),
                                      HttpWrappr::ErrorAction::Unowned(fail), true);
}

Routine<Content> Fetch(void (*fetch)(const std::string&, Reply<Content>), std::string url,
                       std::string_view title) {
  LoggerHelper::Info("[{0}][InitObjectPool] 加载:{1}[Start]", title, url);
  const Reply<Content> reply;
  fetch(url, reply);
  Content text = co_await reply;
  if (text) LoggerHelper::Info("[{0}] 加载:{1} [OK] bytes:{2}", title, url, text->size());
  co_return text;
}

Routine<Content> FetchNeeded(std::string url, std::string_view title) {
  Content text = co_await Fetch(FetchPlain, url, title);
  if (!text) LoggerHelper::Error(WithoutStack("文件加载:{0}[Fail]"), url);
  co_return text;
}

Routine<> CopyToRuntimeFolder(ManifestRequest request, std::string path) {
  const Reply<bool> reply;
  ResLoader::LoadWwwAndUnzip(IOUtils::GetStreamPath(request.path), path,
                             ResLoader::DoneAction::Unowned(reply));
  const bool isCopied = co_await reply;
  LoggerHelper::Info("LoadWwwAndUnzip {0}: {1} {2},cost:{3}ms", request.label, path,
                     isCopied ? "成功" : "失败或找不到文件", request.sinceWorld.ElapsedMs());
  co_await Seconds(PauseAfterCopy);
}

std::string LocalTimeStamp() {
  using namespace std::chrono;
  const microseconds now = WallClock::LocalNow().time_since_epoch();
  const sys_seconds second(floor<seconds>(now));
  return fmt::format("{:%Y%m%d%H%M%S}{:06}", fmt::gmtime(second), (now - second.time_since_epoch()).count());
}
}  // namespace

Routine<Content> ReadInstalled(ManifestRequest request) {
  const SystemConfig& config = SystemConfig::Instance();
  if (config.IsRunInMemory) co_return co_await ReadZipped(request);
  const std::string path = config.RuntimeResourcePath + request.path;
  if (!Files::Exists(path)) co_await CopyToRuntimeFolder(request, path);
  const std::string url = Files::Exists(path) ? ConstString::Instance().ASSET_FILE_HEAD + path
                                              : IOUtils::GetStreamPath(request.path);
  co_return co_await FetchNeeded(url, request.title);
}

Routine<Content> ReadZipped(ManifestRequest request) {
  co_return co_await Fetch(FetchZipped, IOUtils::GetStreamPath(ResLoader::ZipOf(request.path)),
                           request.title);
}

Routine<Content> ReadShipped(ManifestRequest request) {
  const Content text = co_await Fetch(FetchPlain, IOUtils::GetStreamPath(request.path), request.title);
  co_return text.value_or("");
}

Routine<Content> ReadFromServer(ManifestRequest request) {
  std::string folder = SystemConfig::Instance().RemoteResourcesUrl;
  if (!folder.ends_with('/')) folder += '/';
  co_return co_await FetchNeeded(fmt::format("{}{}?date={}", folder, request.path, LocalTimeStamp()),
                                 request.title);
}
}  // namespace engine
