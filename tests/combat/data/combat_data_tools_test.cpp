/*
 * Checks how text cells are parsed into skill events and buff effects. Read runs a parser and
 * renders each entry through the Shown overload for its type, or gives "fails" when the parser
 * throws, so one table of plain strings covers results and errors alike.
 */
#include "combat/data/combat_data_tools.h"

#include <fmt/ranges.h>

#include <functional>

#include "support/world_test.h"

namespace combat {
namespace {

std::string Shown(const SkillEventData& event) {
  return fmt::format("{}/{} after {} as {} for {}", event.mainID, event.eventIdx, event.delay, event.extend,
                     event.duration);
}
std::string Shown(const BufferEffectData& effect) {
  return fmt::format("{}[{}]", effect.effectName, fmt::join(effect.effectValue, "|"));
}
std::string Shown(const BufferTimeEffectData& effect) {
  // The cast picks the overload for the base type. Without it this function would call itself
  // without end.
  return fmt::format("{} after {}", Shown(static_cast<const BufferEffectData&>(effect)), effect.exeTime);
}

// All that a parser reads from a text, or "fails".
template <auto Parse> std::string Read(const CombatDataTools::Cell& text) try {
  std::vector<std::string> entries;
  for (const auto& entry : Parse(text)) entries.push_back(Shown(entry));
  return fmt::format("{}", fmt::join(entries, "; "));
} catch (const std::exception&) {
  return "fails";
}

constexpr auto Events = Read<&CombatDataTools::ParseSkillEvents>;
constexpr auto Effects = Read<&CombatDataTools::ParseBufferEffect>;
constexpr auto TimeEffects = Read<&CombatDataTools::ParseBufferTimeEffect>;

TEST(CombatTexts, AreReadAsTheyAreWritten) {
  struct Case {
    std::string (*read)(const CombatDataTools::Cell&);
    CombatDataTools::Cell text;
    std::string expected;
  };
  // Delays are divided by 1000, so 250 gives 0.25, while an event's duration of 1500 stays as it
  // is. Empty events between semicolons are skipped, but a trailing semicolon makes the effect
  // texts fail. Surplus fields, such as the last 9 or the 4, are ignored. Without a separator b
  // sticks to the value before it, giving 2b, and its 3 is lost.
  const Case cases[] = {
      {Events, nullptr, ""},
      {Events, " ;; 3001 , 1 , 250 ;", "3001/1 after 0.25 as 0 for 0"},
      {Events, "3001,1,-1;7,2,0,3", "3001/1 after -0.001 as 0 for 0; 7/2 after 0 as 3 for 0"},
      {Events, "3001,1,250,3,1500,9", "3001/1 after 0.25 as 3 for 1500"},
      {Events, "3001,1", "fails"},
      {Events, "3001,,0", "fails"},
      {Events, "3001,1,0,x", "fails"},

      {Effects, nullptr, ""},
      {Effects, "", ""},
      {Effects, " a(100, 1);b()", " a[100| 1]; b[]"},
      {Effects, "a(1,,2)b(3)", "a[1||2b]"},
      {Effects, "a(1);", "fails"},
      {Effects, "a", "fails"},

      {TimeEffects, nullptr, ""},
      {TimeEffects, "", ""},
      {TimeEffects, "500:a(1);1500.5:b(2,3):4", "a[1] after 0.5; b[2|3] after 1.5005"},
      {TimeEffects, "a(1)", "fails"},
      {TimeEffects, "x:a(1)", "fails"},
      {TimeEffects, "500:a(1);", "fails"},
  };
  for (const Case& one : cases) EXPECT_EQ(one.read(one.text), one.expected);
}
}  // namespace
}  // namespace combat
