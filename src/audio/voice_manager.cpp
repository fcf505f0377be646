#include "audio/voice_manager.h"

#include <optional>

#include "foundation/crypto/base64.h"
#include "foundation/files/file_utils.h"
#include "foundation/files/safe_path.h"
#include "foundation/http/media_server.h"
#include "foundation/log/logger_helper.h"
#include "foundation/system/driver_host.h"
#include "foundation/system/engine_prop_utils.h"
#include "foundation/system/running_platform.h"
#include "foundation/system/system_config.h"
#include "platform/core/pool_job.h"
#include "platform/files/file_error.h"
#include "platform/files/files.h"
#include "platform/files/folders.h"
#include "platform/host/host.h"
#include "platform/net/url.h"
#include "sdk/platform_sdk_mgr.h"

using namespace platform;
using foundation::DriverHost, foundation::IsOn, foundation::SafePath;
namespace media_server = foundation::media_server;

namespace {
constexpr std::string_view FolderName = "EngineVoice/";
constexpr std::string_view KeptOnServer = "0,";  // before the bytes of a message

// ---- Sending ----

// None if it is missing. It is read at once: a new voice button may empty the folder in the same frame.
std::optional<std::string> ReadRecording(const std::string& folder, std::string_view name) try {
  return Files::Read(SafePath::JoinName(folder, name));
} catch (const Error& error) {
  LoggerHelper::Error("there is no such recording: {0}", error.what());
  return std::nullopt;
}

std::string TextToSend(std::string text, int32_t duration, const std::optional<std::string>& reply) {
  if (!reply) {
    LoggerHelper::Info("[Chat]endVoiceCallback 2");
    return text;
  }
  const auto [code, id, result] = media_server::PutReply::Read(*reply);
  if (!result) {
    LoggerHelper::Info("[Chat]endVoiceCallback 5 错误码：{0}", code);
  } else if (*result != 0) {
    LoggerHelper::Info("[Chat]endVoiceCallback 4 错误码：{0}", *result);
  } else {
    LoggerHelper::Info("[Chat]endVoiceCallback 3");
    text += fmt::format("<vmsg={}><vtime={}>", id, duration);
  }
  return text;
}

Routine<> Send(std::string voiceUrl, std::string recording, std::string text, int32_t duration,
               VoiceManager::EndVoiceTalkCallback callback) {
  std::optional<std::string> reply;
  try {
    reply = co_await media_server::Put(voiceUrl, std::move(recording));
  } catch (const std::exception& error) {
    LoggerHelper::Except(error);
  }
  callback(TextToSend(std::move(text), duration, reply));
}

// ---- Playing ----

void Save(std::string_view reply, const std::string& path) {
  if (!reply.starts_with(KeptOnServer)) throw Error("the server has no voice message for {}", path);
  const std::string voice = foundation::FromBase64(reply.substr(KeptOnServer.size()));
  if (!voice.empty()) FileUtils::SaveBytes(path, voice);
}

Routine<> DownloadVoice(std::string voiceUrl, std::string fileName, std::string key) {
  LoggerHelper::Info("[Chat]fileName = {0}  key = {1}", fileName, key);
  if (Files::Exists(fileName)) co_return;
  std::optional<std::string> reply =
      co_await media_server::Ask(voiceUrl, "get", key, "&chat_id=" + EncodeFormText(key));
  if (!reply) co_return;
  PoolJob save([reply = *std::move(reply), fileName] { Save(reply, fileName); });
  co_await save;
}

void PlayVoice(const std::string& id) {
  const Ref<PlatformSdkMgr> sdk = PlatformSdkMgr::Instance();
  if (!sdk) return;
  const std::string path = fmt::format("/{}.{}", id, VoiceManager::AUDIO_extension);
  sdk->GotyePlayVoiceMessage(path, "");
  LoggerHelper::Info("[OnDownloadAndPlayVoice]: Path = {0}", path);
}

// Without a file the host says that it can't play it.
Routine<> DownloadAndPlay(std::string voiceUrl, std::string fileName, std::string id) {
  try {
    co_await DownloadVoice(voiceUrl, fileName, id);
  } catch (const std::exception& error) {
    LoggerHelper::Except(error);
  }
  PlayVoice(id);
}

void CallRecorder(std::string_view method) {
  if (IsOn(RuntimePlatform::Android)) HostObject::Activity().Call(method);
}
}  // namespace

VoiceManager::VoiceManager()
    : VoicePath(SafePath::Join(IsOn(RuntimePlatform::IPhone) ? SystemConfig::Instance().RuntimeResourcePath
                                                             : Folders::Instance().data,
                               FolderName)),
      voiceUrl(SystemConfig::GetValueInCfg("voiceUrl")) {}

void VoiceManager::OnEndVoiceTalk(std::string_view text, std::string_view path, int32_t duration,
                                  const EndVoiceTalkCallback& endVoiceCallback) const {
  LoggerHelper::Info("[Chat]desPath = {0}{1}", VoicePath, path);
  LoggerHelper::Info("[Chat]voiceUrl = {0}", voiceUrl);
  std::optional<std::string> recording = ReadRecording(VoicePath, path);
  if (!recording) {
    LoggerHelper::Info("[Chat]EndVoiceCallback 1");
    return endVoiceCallback(text);
  }
  DriverHost::Start(Send(voiceUrl, *std::move(recording), std::string(text), duration, endVoiceCallback));
}

void VoiceManager::OnDownloadAndPlayVoice(std::string_view path) const {
  LoggerHelper::Info("[Chat]path = {0}", path);
  const std::string_view extension = IsOn(RuntimePlatform::WindowsPlayer) ? "wav" : AUDIO_extension;
  const std::string fileName = fmt::format("{}.{}", SafePath::JoinName(VoicePath, path), extension);
  DriverHost::Start(DownloadAndPlay(voiceUrl, fileName, std::string(path)));
}

// What can't be deleted stays, with all that follows it.
void VoiceManager::ClearFile() const try {
  for (const std::string& name : Files::List(VoicePath)) {
    const std::string path = VoicePath + name;
    if (!Files::IsFolder(path)) Files::Delete(path);
  }
} catch (const FileError&) {
}

void VoiceManager::CallVoiceSdk() {
  LoggerHelper::Info("[Chat]platform = {0}", foundation::NameOf(EnginePropUtils::Instance().Platform));
  try {
    CallRecorder("startTalk");
  } catch (const Error& error) {
    LoggerHelper::Error("CallVoiceSdk  exception stack trace = {0}", foundation::Describe(error));
  }
}
void VoiceManager::OnStopTalk() { CallRecorder("stopTalk"); }
void VoiceManager::OnCancelTalk() { CallRecorder("cancelTalk"); }
