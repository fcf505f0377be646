#pragma once

#include <cstdint>
#include <string_view>

#include "platform/core/delegate.h"
#include "platform/core/not_built.h"
#include "platform/core/singleton.h"

// Sends and fetches the voice messages of the chat.
struct VoiceManager {
  static VoiceManager& Instance() { return platform::Singleton<VoiceManager>(); }

  // Gets the text to send, with a tag for the voice if that was uploaded.
  using EndVoiceTalkCallback = platform::Action<std::string_view>;

  // `path` is that of the recording in the folder of voice messages, and `text` what was understood of it.
  void OnEndVoiceTalk(std::string_view /*text*/, std::string_view /*path*/, int32_t /*duration*/,
                      const EndVoiceTalkCallback& /*endVoiceCallback*/) {
    throw platform::NotBuilt("VoiceManager.OnEndVoiceTalk");
  }
  // `path` is the id of a message.
  void OnDownloadAndPlayVoice(std::string_view /*path*/) {
    throw platform::NotBuilt("VoiceManager.OnDownloadAndPlayVoice");
  }
  // Deletes all that lies in the folder of voice messages.
  void ClearFile() { throw platform::NotBuilt("VoiceManager.ClearFile"); }
};
