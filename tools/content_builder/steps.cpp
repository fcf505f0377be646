#include "tools/content_builder/steps.h"

#include <filesystem>
#include <optional>
#include <ranges>
#include <string_view>

#include "foundation/text/text_utils.h"
#include "platform/data/json.h"
#include "platform/scene/built_in.h"
#include "tools/content_builder/text_marks.h"
#include "tools/content_builder/text_rules.h"
#include "tools/content_builder/text_table.h"

namespace builder {
namespace {
using platform::BuiltIn, platform::Error;

// These two are read before all others, and no step takes them.
constexpr const char* TextTablePath = "texts/text-table.tsv";
constexpr const char* TextRulesPath = "texts/text-table-rules.tsv";

// Where "@{1}" may mean something else, in a pattern, a key or a picture, it is kept.
enum class Marks { Filled, Kept };

// Makes one file of each source that fits. A "*" stands for the same part of both paths, folders included.
struct Step {
  std::string_view source;
  std::string_view target;
  std::string_view targetSuffix;
  std::string (*convert)(const std::string& source);
  Marks marks = Marks::Filled;
};

std::string AsItIs(const std::string& source) { return source; }

// Its types and fields are known only to a client, which checks them as it reads.
std::string CheckedDescription(const std::string& source) {
  if (!platform::ParseJson(source).GetIf<platform::Map>()) throw Error("a description is a JSON object");
  return source;
}

// The first that fits takes a source. Where the client has a file's name from the text table, so has the
// step.
constexpr Step Steps[] = {
    {"scenes/*.json", "resources/*", BuiltIn::SceneSuffix, CheckedDescription},
    {"resources/*.json", "resources/*", BuiltIn::TemplateSuffix, CheckedDescription},
    {"resources/secrets.txt", "resources/secrets", BuiltIn::TextSuffix, AsItIs, Marks::Kept},
    {"resources/*.txt", "resources/*", BuiltIn::TextSuffix, AsItIs},
    {"resources/*.xml", "resources/*", BuiltIn::TextSuffix, AsItIs},
    {"shaders/*.json", "resources/shaders/*", BuiltIn::TextSuffix, CheckedDescription},
    {"scripts/*.lua", "resources/scripts/*", BuiltIn::TextSuffix, AsItIs},
    {"texts/ui-language.tsv", "resources/@{658}", BuiltIn::TextSuffix, LanguageTableXml},
    {"files/data/filter_words/shield_words.txt", "files/@{11347}@{11352}", "", AsItIs, Marks::Kept},
    {"files/data/filter_words/regex_words.txt", "files/@{11347}@{11353}", "", AsItIs, Marks::Kept},
    {"files/*.xml", "files/*", ".xml", AsItIs},
    {"files/*.json", "files/*", ".json", AsItIs},
    {"files/*", "files/*", "", AsItIs, Marks::Kept},
    {"shipped/*", "StreamingAssets/*", "", AsItIs},
    {"server/*", "server/*", "", AsItIs},
};

// What the "*" stands for, or none if the path does not fit.
std::optional<std::string_view> Match(std::string_view pattern, std::string_view path) {
  const size_t star = pattern.find('*');
  if (star == pattern.npos) return path == pattern ? std::optional("") : std::nullopt;

  const std::string_view ending = pattern.substr(star + 1);
  if (!path.starts_with(pattern.substr(0, star)) || !path.substr(star).ends_with(ending)) return std::nullopt;
  return path.substr(star, path.size() - star - ending.size());
}

std::string TargetPath(const Step& step, std::string_view part, const TextTable& texts) {
  std::string path = FillMarks(CommonUtils::ReplaceFirst(step.target, "*", part), texts);
  path += step.targetSuffix;
  // A text could lead out of the target, or to a name under which the next run does not find the file.
  for (const std::string_view name : foundation::Split(path, '/')) {
    if (name.empty() || name.starts_with('.')) throw Error("{} is no plain path", path);
  }
  return path;
}

void BuildFile(const std::string& path, const std::string& source, const TextTable& texts, FileSet& built) {
  for (const Step& step : Steps) {
    const std::optional<std::string_view> part = Match(step.source, path);
    if (!part) continue;

    const std::string target = TargetPath(step, *part, texts);
    const std::string extension = std::filesystem::path(path).extension();
    const std::string filled = step.marks == Marks::Kept ? source : FillMarks(source, texts, extension);
    if (!built.emplace(target, step.convert(filled)).second) throw Error("{} is made twice", target);
    return;
  }
  throw Error("no step of the builder takes it");
}

// Hands one source to `use`, and names it in any error.
template <class Use> auto WithSource(const FileSet& sources, const std::string& path, const Use& use) try {
  if (!sources.contains(path)) throw Error("it is missing");
  return use(sources.at(path));
} catch (const Error& error) {
  throw Error("content/{}: {}", path, error.what());
}
}  // namespace

FileSet Build(const FileSet& sources) {
  const TextTable texts =
      WithSource(sources, TextTablePath, [](const auto& rows) { return TextTable(rows); });
  WithSource(sources, TextRulesPath, [&](const auto& rules) { CheckRules(rules, texts); });

  FileSet built{{fmt::format("resources/a10001{}", BuiltIn::TextSuffix), texts.ToXml()}};
  for (const std::string& path : std::views::keys(sources)) {
    if (path == TextTablePath || path == TextRulesPath) continue;
    WithSource(sources, path, [&](const auto& source) { BuildFile(path, source, texts, built); });
  }
  return built;
}
}  // namespace builder
