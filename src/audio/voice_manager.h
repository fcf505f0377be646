#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "platform/core/delegate.h"
#include "platform/core/object.h"
#include "platform/core/singleton.h"

// Sends and fetches the voice messages of the chat. They are files in a folder of their own, where the host
// records and plays them.
class VoiceManager {
 public:
  static VoiceManager& Instance() { return platform::Singleton<VoiceManager>(); }
  VoiceManager();

  static constexpr std::string_view AUDIO_extension = "amr";
  // Gets the text to send.
  using EndVoiceTalkCallback = platform::Action<std::string_view>;

  // Uploads the recording of that name. `text`, what was understood of it, gets a tag for the voice, as
  // "hello<vmsg=v7><vtime=3>"; if the upload fails it stays plain. Where there is no recording, the callback
  // runs inside the call.
  void OnEndVoiceTalk(std::string_view text, std::string_view path, int32_t duration,
                      const EndVoiceTalkCallback& endVoiceCallback) const;
  // Plays the message with the id `path`, which is fetched the first time. Raises for an id that can't name a
  // file: it comes from another player.
  void OnDownloadAndPlayVoice(std::string_view path) const;
  // Deletes all messages and recordings.
  void ClearFile() const;

  // The host's recorder without the SDK manager, on Android only.
  static void CallVoiceSdk();
  static void OnStopTalk();
  static void OnCancelTalk();

  const std::string VoicePath;  // with its closing '/'

  // The voice button that has begun the talk of now, also if that button is gone. Empty if none has.
  platform::Handle speaker;

 private:
  const std::string voiceUrl;  // up to where the query begins
};
