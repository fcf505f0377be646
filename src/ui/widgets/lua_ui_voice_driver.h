#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "ui/widgets/lua_ui_component.h"

// Records voice messages for a chat, and plays those of others. Its table hears how that goes. Of several,
// the one that has begun a talk gets what was said; if none has, all do. A new one deletes all voice messages
// on the device.
class LuaUIVoiceDriver final : public LuaUIComponent {
 public:
  void OnStartTalk();
  void OnSDKStopTalk() const;
  // Plays the message of that id, and silences the game for `time`, its length in milliseconds. A text that
  // is no such number raises, but the message plays. An id that names no file raises, and nothing plays.
  void OnSDKPlayVoice(std::string_view path, std::string_view time) const;

 private:
  void OnCreated() override;

  void HearTalkStart();
  void HearWords(std::string_view words) { curMsg += words; }
  void HearVolume(int32_t volume);
  void HearTalkEnd(std::string_view path, int32_t duration);
  void HearPlayError(std::string_view id);

  void TellMessage(std::string_view message);
  template <class... Args> void Tell(std::string_view method, Args... args);

  std::string curMsg;  // what the SDK has understood of the recording
};
