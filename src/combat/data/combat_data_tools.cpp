#include "combat/data/combat_data_tools.h"

#include <string_view>

#include "config/lookups/units.h"
#include "foundation/text/number_text.h"
#include "foundation/text/text_utils.h"
#include "platform/core/error.h"

using foundation::ParseNumber, foundation::Split;
using platform::Error;

namespace {
using Texts = std::vector<std::string_view>;

template <class Entry>
std::vector<Entry> ParseEntries(const data_parse_helper::Cell& text, const auto& parse) {
  std::vector<Entry> entries;
  if (text.IsEmpty()) return entries;
  for (const std::string_view entry : Split(text, ';')) entries.push_back(parse(entry));
  return entries;
}

SkillEventData ParseSkillEvent(std::string_view text) {
  enum { Skill, Event, Delay, Extend, Duration };
  const Texts fields = Split(text, ',');
  if (fields.size() <= Delay) throw Error("\"{}\" names no event of a skill", text);
  const auto optional = [&](size_t place) {
    return place < fields.size() ? ParseNumber<int32_t>(fields[place]) : 0;
  };
  return {.mainID = ParseNumber<int32_t>(fields[Skill]),
          .eventIdx = ParseNumber<int32_t>(fields[Event]),
          .delay = ParseNumber<float>(fields[Delay]) / config::MsPerSecond,
          .extend = optional(Extend),
          .duration = optional(Duration)};
}

BufferEffectData ParseCommand(std::string_view text) {
  const Texts parts = Split(text, '(');
  if (parts.size() < 2) throw Error("\"{}\" is no command", text);
  std::string arguments(parts[1]);
  std::erase(arguments, ')');
  BufferEffectData command{std::string(parts[0]), {}};
  for (const std::string_view argument : Split(arguments, ',')) command.effectValue.emplace_back(argument);
  return command;
}

BufferTimeEffectData ParseTimedCommand(std::string_view text) {
  const Texts parts = Split(text, ':');
  if (parts.size() < 2) throw Error("\"{}\" has no time", text);
  return {ParseCommand(parts[1]), ParseNumber<float>(parts[0]) / config::MsPerSecond};
}
}  // namespace

std::vector<SkillEventData> CombatDataTools::ParseSkillEvents(const Cell& text) {
  std::vector<SkillEventData> events;
  for (const std::string_view entry : Split(text, ';')) {
    if (!foundation::Trim(entry).empty()) events.push_back(ParseSkillEvent(entry));
  }
  return events;
}

std::vector<BufferEffectData> CombatDataTools::ParseBufferEffect(const Cell& text) {
  return ParseEntries<BufferEffectData>(text, ParseCommand);
}

std::vector<BufferTimeEffectData> CombatDataTools::ParseBufferTimeEffect(const Cell& text) {
  return ParseEntries<BufferTimeEffectData>(text, ParseTimedCommand);
}
