#include "tools/content_builder/steps.h"

#include <algorithm>
#include <string_view>

#include "platform/data/json.h"
#include "platform/scene/built_in.h"

namespace builder {
namespace {
using platform::BuiltIn, platform::Error;

// Makes one file of each source in and below its folder.
struct Step {
  std::string_view folder;
  std::string_view extension;
  std::string_view builtFolder;
  std::string_view builtExtension;
  std::string (*convert)(const std::string& source);
};

std::string AsItIs(const std::string& source) { return source; }

// Its types and fields are known only to a client, which checks them as it reads.
std::string CheckedDescription(const std::string& source) {
  if (!platform::ParseJson(source).GetIf<platform::Map>()) throw Error("a description is a JSON object");
  return source;
}

constexpr Step Steps[] = {
    {"scenes/", ".json", "resources/", BuiltIn::SceneSuffix, CheckedDescription},
    {"resources/", ".json", "resources/", BuiltIn::TemplateSuffix, CheckedDescription},
    {"resources/", ".txt", "resources/", BuiltIn::TextSuffix, AsItIs},
    {"scripts/", ".lua", "resources/scripts/", BuiltIn::TextSuffix, AsItIs},
};

void BuildFile(std::string_view path, const std::string& source, FileSet& built) {
  const Step* step = std::ranges::find_if(
      Steps, [&](const Step& row) { return path.starts_with(row.folder) && path.ends_with(row.extension); });
  if (step == std::end(Steps)) throw Error("no step of the builder takes it");

  path.remove_prefix(step->folder.size());
  path.remove_suffix(step->extension.size());
  const std::string target = fmt::format("{}{}{}", step->builtFolder, path, step->builtExtension);
  if (!built.emplace(target, step->convert(source)).second) throw Error("{} is made twice", target);
}
}  // namespace

FileSet Build(const FileSet& sources) {
  FileSet built;
  for (const auto& [path, source] : sources) {
    try {
      BuildFile(path, source, built);
    } catch (const Error& error) {
      throw Error("content/{}: {}", path, error.what());
    }
  }
  return built;
}
}  // namespace builder
