#include "hud/photos/photo_manager_ex.h"

#include <algorithm>
#include <chrono>
#include <utility>

#include "engine/core/world/vorn_world.h"
#include "foundation/crypto/base64.h"
#include "foundation/files/file_utils.h"
#include "foundation/files/safe_path.h"
#include "foundation/http/media_server.h"
#include "foundation/log/logger_helper.h"
#include "foundation/system/driver_host.h"
#include "foundation/system/system_config.h"
#include "foundation/text/a10001.h"
#include "lua/driver/call_lua_function.h"
#include "platform/core/clock.h"
#include "platform/core/pool_job.h"
#include "platform/files/file.h"
#include "platform/files/files.h"
#include "platform/net/url.h"
#include "sdk/platform_sdk_mgr.h"

using namespace platform;
using foundation::DriverHost, foundation::SafePath;
namespace media_server = foundation::media_server;

namespace {
// How the names of the files go on after the cross_uuid.
constexpr std::string_view Approved = ".png", UnderReview = "vetphoto.png";

// Which of a player's photos a request means.
constexpr char ForOwner = '0', ForOthers = '1';

// ---- What the server says of a photo ----

constexpr char PHOTO_STATUS_VET = '1';  // it waits for its review
constexpr char PHOTO_STATUS_UNPASS = '2';
constexpr char PHOTO_STATUS_PASS = '3';
constexpr char PHOTO_STATUS_UNUPLOAD = '4';
constexpr char PHOTO_STATUS_SERVER_ERR = '5';

struct Demand {
  char status;
  bool mayBeNew = true;
  bool bringsVersion = true;
  bool endsReview = false;  // the file of the photo under review goes
};

constexpr Demand Demands[] = {
    {.status = PHOTO_STATUS_VET},
    {.status = PHOTO_STATUS_UNPASS, .endsReview = true},
    {.status = PHOTO_STATUS_PASS},
    {.status = PHOTO_STATUS_UNUPLOAD, .mayBeNew = false, .bringsVersion = false},
    {.status = PHOTO_STATUS_SERVER_ERR, .mayBeNew = false},
};

Demand FindDemand(char status) {
  const Demand* const found = std::ranges::find(Demands, status, &Demand::status);
  return found == std::end(Demands) ? Demand{.status = status} : *found;
}

// ---- Files, on the pool ----

struct Photo {
  std::string bytes, version;
};

std::optional<Photo> ReadPhoto(const std::string& path) {
  std::optional<std::string> bytes = Files::Read(path);
  if (!bytes) return std::nullopt;
  std::string version = media_server::SignUpload(foundation::ToBase64(*bytes));
  return Photo{*std::move(bytes), std::move(version)};
}

// A full disk does not keep the player from seeing the photo.
std::string ReadReply(std::string_view base64, const std::string& path, bool isSaved) {
  std::string bytes = foundation::FromBase64(base64);
  if (isSaved) RunLogged(path, [&] { FileUtils::SaveBytes(path, bytes); });
  return bytes;
}

// ---- Uploads ----

constexpr size_t LargestUpload = 1'000'000;  // bytes
constexpr std::string_view NoImage = "image not esit";

// One byte too many is enough to see that the file is too large.
std::optional<std::string> ReadForUpload(const std::string& path) {
  std::optional<File> file = File::OpenToRead(path);
  if (!file) return std::nullopt;
  std::string bytes(LargestUpload + 1, '\0');
  bytes.resize(file->Read(bytes));
  return bytes;
}

std::string Failure(std::string_view reason) { return fmt::format("0,@,{},@,0", reason); }

// ---- Failures ----

void LogFailure(std::string_view name, const std::exception& error) {
  LoggerHelper::Warning("the photo of {0}: {1}", name, error.what());
}

enum class Refusal { Silent, Logged };

bool CanNameFile(std::string_view name, Refusal refusal = Refusal::Logged) try {
  SafePath::JoinName({}, name);
  return true;
} catch (const std::exception& error) {
  if (refusal == Refusal::Logged) LogFailure(name, error);
  return false;
}
}  // namespace

PhotoManagerEx::PhotoManagerEx()
    : serverPath(SystemConfig::GetValueInCfg("photoServerPath")),
      copyUpLoadPhotoFolder(SystemConfig::Instance().RuntimeResourcePath + a10001::GetString(132)) {
  VornWorld::RegisterUpdate("PhotoManagerEx.Update", Action<>::Of<&PhotoManagerEx::Update>(this));
  if (!SystemConfig::Instance().IsRunInMemory) ClearFile();
}

void PhotoManagerEx::ClearFile() const try {
  constexpr std::chrono::days LongestRest(8);
  Files::MakeFolders(copyUpLoadPhotoFolder);
  for (const std::string& name : Files::List(copyUpLoadPhotoFolder)) {
    const std::string path = copyUpLoadPhotoFolder + name;
    const auto lastAccess = Files::LastAccess(path);
    if (lastAccess && WallClock::UtcNow() - *lastAccess >= LongestRest && !Files::IsFolder(path))
      Files::Delete(path);
  }
} catch (const std::exception& error) {
  LoggerHelper::Info("清理自定义头像文件：{0}", error.what());
}

std::string PhotoManagerEx::PathOf(std::string_view name, std::string_view ending) const {
  return SafePath::JoinName(copyUpLoadPhotoFolder, name).append(ending);
}

// ---- Portraits ----

SharedBytes PhotoManagerEx::FindOnDevice(std::string_view cross_uuid) const {
  SharedBytes file;
  if (!CanNameFile(cross_uuid, Refusal::Silent)) return file;  // the request that follows tells of it
  RunLogged("a photo on the device", [&] {
    std::optional<std::string> bytes = Files::Read(PathOf(cross_uuid, UnderReview));
    if (!bytes) bytes = Files::Read(PathOf(cross_uuid, Approved));
    if (bytes) file = *std::move(bytes);
  });
  return file;
}

int32_t PhotoManagerEx::LoadPhoto(Request request) {
  request.handle = ++handleMax;
  cbQueue.push_back(std::move(request));
  return handleMax;
}

void PhotoManagerEx::CancelPhoto(int32_t handle) {
  std::erase_if(cbQueue, [&](const Request& request) { return request.handle == handle; });
}

void PhotoManagerEx::Update() {
  while (!cbQueue.empty()) {
    Request next = std::move(cbQueue.front());
    cbQueue.pop_front();
    if (!next.show) continue;  // whoever has asked is gone
    DriverHost::Start(Serve(std::move(next)));
    return;
  }
}

Routine<> PhotoManagerEx::Serve(Request request) {
  Change change = SharedBytes();  // what has failed is a photo that is missing
  try {
    change = co_await FindChange(request.name, request.isPlayer);
  } catch (const std::exception& error) {
    LogFailure(request.name, error);
  }
  RunLogged("a portrait", [&] {
    if (change) request.show(request.handle, *change);
  });
  RunLogged("the callback of a portrait", [&] { CallLuaFunction(request.loadPhotoCallback); });
}

Routine<PhotoManagerEx::Change> PhotoManagerEx::FindChange(std::string name, bool isPlayer) {
  if (!CanNameFile(name)) co_return SharedBytes();
  if (serverPath.empty()) co_return std::nullopt;
  const bool mayBeNew = co_await Check(name, isPlayer);
  if (!mayBeNew) co_return std::nullopt;
  co_return co_await Download(name, FindWanted(name, isPlayer));
}

// False if the portrait can stay as it is.
Routine<bool> PhotoManagerEx::Check(std::string name, bool isPlayer) {
  constexpr size_t VersionStart = 2;  // "3,VERSION"
  const std::optional<std::string> reply = co_await Ask("check", name, isPlayer ? ForOwner : ForOthers);
  if (!reply) co_return false;
  if (reply->empty()) co_return true;

  const char status = reply->front();
  const Demand demand = FindDemand(status);
  if (demand.bringsVersion && reply->size() > VersionStart)
    KeepVersion(name, isPlayer, status, reply->substr(VersionStart));
  if (demand.endsReview && !IsPicking()) {
    const PoolJob deleting([path = PathOf(name, UnderReview)] { Files::Delete(path); });
    co_await deleting;
  }
  co_return demand.mayBeNew;
}

void PhotoManagerEx::KeepVersion(const std::string& name, bool isPlayer, char status, std::string version) {
  if (isPlayer) player_recent_status = status;
  if (isPlayer && status == PHOTO_STATUS_VET) {
    player_vet_md5 = std::move(version);
  } else {
    md5Cache[name] = std::move(version);
  }
}

PhotoManagerEx::Wanted PhotoManagerEx::FindWanted(const std::string& name, bool isPlayer) const {
  if (isPlayer && player_recent_status == PHOTO_STATUS_VET)
    return {PathOf(name, UnderReview), player_vet_md5, ForOwner};
  const auto version = md5Cache.find(name);
  return {PathOf(name, Approved), version == md5Cache.end() ? "" : version->second, ForOthers};
}

Routine<PhotoManagerEx::Change> PhotoManagerEx::Download(std::string name, Wanted wanted) {
  const PoolJob reading([path = wanted.path] { return ReadPhoto(path); });
  std::optional<Photo> photo = co_await reading;
  if (photo && photo->version == wanted.version) co_return SharedBytes(std::move(photo->bytes));

  constexpr size_t PictureStart = 4;  // "0,1,BASE64"
  const std::optional<std::string> reply = co_await Ask("get", name, wanted.status);
  if (!reply || reply->empty()) co_return std::nullopt;
  if (!reply->starts_with("0,")) co_return SharedBytes();
  if (reply->size() <= PictureStart) co_return std::nullopt;
  const bool isSaved = !SystemConfig::Instance().IsRunInMemory && !(wanted.status == ForOwner && IsPicking());
  const PoolJob saving([path = wanted.path, base64 = reply->substr(PictureStart), isSaved] {
    return ReadReply(base64, path, isSaved);
  });
  std::string picture = co_await saving;
  co_return SharedBytes(std::move(picture));
}

Routine<std::optional<std::string>> PhotoManagerEx::Ask(std::string action, const std::string& name,
                                                        char status) const {
  return media_server::Ask(serverPath, std::move(action), name + status,
                           fmt::format("&cross_uuid={}&status={}", EncodeFormText(name), status));
}

// ---- The player's own photo ----

void PhotoManagerEx::TakePhotoFromSDCard(std::string_view cross_uuid, std::string_view cropSize,
                                         Answer callback) {
  if (serverPath.empty()) return DriverHost::Invoke(callback, Failure("serverPath not esit"));
  if (!CanNameFile(cross_uuid)) return DriverHost::Invoke(callback, Failure(NoImage));
  const Ref<PlatformSdkMgr> sdk = PlatformSdkMgr::Instance();
  if (!sdk) return;
  const auto goOn = [this, callback, name = std::string(cross_uuid)](std::string_view result) {
    if (result.starts_with('0')) callback(result);  // nothing was picked
    if (result.starts_with('1'))
      UploadPhoto(name, name + std::string(UnderReview), callback, std::string(result));
  };
  sdk->TakePhotoFromSDCard(copyUpLoadPhotoFolder, std::string(cross_uuid).append(UnderReview), cropSize);
  getPhotoComplete = Answer::Of(Ref(*this), goOn);
  sdk->SetTakePhotoHandler(Answer::Of<&PhotoManagerEx::OnGetPhotoFinished>(this));
}

void PhotoManagerEx::OnGetPhotoFinished(std::string_view result) {
  std::exchange(getPhotoComplete, {})(result);
}

void PhotoManagerEx::TakePhotoFromCamera(std::string_view cross_uuid, std::string_view cropSize) {
  const Ref<PlatformSdkMgr> sdk = PlatformSdkMgr::Instance();
  if (!sdk || !CanNameFile(cross_uuid)) return;
  sdk->TakePhotoFromCamera(copyUpLoadPhotoFolder, std::string(cross_uuid).append(Approved), cropSize);
}

void PhotoManagerEx::UploadPhoto(std::string cross_uuid, std::string fileName, Answer callback,
                                 std::string returnMsg) {
  DriverHost::Start(
      Upload(std::move(cross_uuid), std::move(fileName), std::move(callback), std::move(returnMsg)));
}

Routine<> PhotoManagerEx::Upload(std::string cross_uuid, std::string fileName, Answer callback,
                                 std::string returnMsg) const {
  std::string result = Failure(NoImage);
  try {
    result = co_await Send(cross_uuid, fileName, returnMsg);
  } catch (const std::exception& error) {
    LogFailure(cross_uuid, error);
  }
  RunLogged("the callback of an upload", [&] { callback(result); });
}

Routine<std::string> PhotoManagerEx::Send(std::string cross_uuid, std::string fileName,
                                          std::string returnMsg) const {
  SafePath::JoinName({}, cross_uuid);
  const PoolJob reading([path = PathOf(fileName, {})] { return ReadForUpload(path); });
  std::optional<std::string> bytes = co_await reading;
  if (!bytes) co_return Failure(NoImage);
  if (bytes->size() > LargestUpload) co_return Failure("file tai big");
  const std::optional<std::string> reply =
      co_await media_server::Put(serverPath, *std::move(bytes), "&cross_uuid=" + EncodeFormText(cross_uuid));
  if (!reply) co_return Failure("server result == null");
  const auto answer = media_server::PutReply::Read(*reply);
  if (answer.result == 0) co_return returnMsg;
  co_return Failure(fmt::format("server return errorCode={}", answer.code));
}
