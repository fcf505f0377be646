#include "audio/voice_driver.h"

#include <algorithm>

#include "audio/voice_manager.h"
#include "foundation/events/event_dispatcher.h"
#include "foundation/events/event_names.h"
#include "foundation/text/a10001.h"
#include "foundation/text/number_text.h"

namespace {
struct VoiceMarks : foundation::Names<VoiceMarks> {
  const std::string duration = Text(20018);
};
}  // namespace

void VoiceDriver::VoiceVolume(std::string_view text) {
  if (const auto volume = foundation::TryParseNumber<int32_t>(text))
    EventDispatcher::TriggerEvent(ChatEvents::Instance().SDK_VOICE_VOLUME, *volume);
}

void VoiceDriver::EndTalk(std::string_view text) {
  const std::string& mark = VoiceMarks::Instance().duration;
  const std::string_view name = text.substr(0, text.find(mark));
  std::string_view duration = text.substr(std::min(name.size() + mark.size(), text.size()));
  if (!duration.empty()) duration.remove_suffix(1);
  EventDispatcher::TriggerEvent(ChatEvents::Instance().SDK_END_TALK, name,
                                foundation::TryParseNumber<int32_t>(duration).value_or(0));
  VoiceManager::Instance().speaker = {};
}
