/*
 * Runs a table of rules against the client's texts and throws at the first one that fails. Each
 * row's kind selects a predicate from a fixed list, which is then tried on the row's ids from left
 * to right. The texts that have passed are carried along, so a predicate can compare a text with
 * those before it.
 */
#include "tools/content_builder/text_rules.h"

#include <algorithm>
#include <set>

#include "foundation/text/format.h"
#include "foundation/text/number_text.h"
#include "foundation/text/text_utils.h"
#include "platform/core/error.h"
#include "tools/content_builder/tab_table.h"

namespace builder {
namespace {
using foundation::CountCharacters, foundation::HighestPlaceholder, foundation::ParseNumber, platform::Error;

// One text before a rule.
struct Case {
  std::string_view text;
  const std::set<std::string_view>& earlier;  // the texts of the rule's ids before this one
  std::string_view value;
};

struct RuleKind {
  std::string_view name;
  bool takesValue;
  bool (*holds)(const Case&);
};

// For "equal", the first text passes because `earlier` is empty. Later ones must be in the set,
// which therefore never holds more than that one text.
constexpr RuleKind RuleKinds[] = {
    {"equal", false, [](const Case& c) { return c.earlier.empty() || c.earlier.contains(c.text); }},
    {"differ", false, [](const Case& c) { return !c.earlier.contains(c.text); }},
    {"nonempty", false, [](const Case& c) { return !c.text.empty(); }},
    {"literal", true, [](const Case& c) { return c.text == c.value; }},
    {"length", true, [](const Case& c) { return CountCharacters(c.text) == ParseNumber<size_t>(c.value); }},
    {"format", true, [](const Case& c) { return HighestPlaceholder(c.text) == ParseNumber<int>(c.value); }},
};

void CheckRule(std::string_view name, std::string_view ids, std::string_view value, const TextTable& texts) {
  const RuleKind* kind = std::ranges::find(RuleKinds, name, &RuleKind::name);
  if (kind == std::end(RuleKinds)) throw Error("there is no such rule");
  if (!kind->takesValue && !value.empty()) throw Error("it takes no value");

  // The views point into strings owned by `texts`, so nothing is copied.
  std::set<std::string_view> earlier;
  for (const std::string_view id : foundation::Split(ids, ',')) {
    const std::string& text = texts.Get(id);
    if (!kind->holds({text, earlier, value})) throw Error("text {} breaks it with \"{}\"", id, text);
    // Inserted only after the check, or "differ" would find each text in the set and fail at once.
    earlier.insert(text);
  }
}
}  // namespace

void CheckRules(std::string_view rules, const TextTable& texts) {
  ForEachRow(rules, "rule\tkeys\tvalue", [&](Cells row) {
    try {
      CheckRule(row[0], row[1], row[2], texts);
    } catch (const Error& error) {
      // Adds the rule's kind and ids, which the messages from CheckRule leave out.
      throw Error("{} {}: {}", row[0], row[1], error.what());
    }
  });
}
}  // namespace builder
