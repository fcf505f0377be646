/*
 * Reads folder trees into maps from path to bytes, evens out the text files among them, guards the
 * paths of files to be added, and finds the line of a source that an error is about. For that last
 * task AtItsPlace relies on how an error begins: FindPlace picks a search by it, and a place that
 * isn't found merely leaves out the line number.
 */
#include "tools/content_builder/file_set.h"

#include <algorithm>
#include <charconv>
#include <string_view>

#include "foundation/text/text_utils.h"
#include "platform/data/byte_order_mark.h"
#include "platform/files/files.h"
#include "platform/script/lua_state.h"

namespace builder {
namespace {
// In any patch, too.
constexpr std::string_view DefinitionFolder = "files/data/entity_defs/";
// Matched by the exact ending, capitals included. Other files keep their bytes, since dropping a
// "\r" would spoil an image.
constexpr std::string_view TextKinds[] = {".json", ".lua", ".picture", ".tsv", ".txt", ".xml"};

// Where the text stops being JSON. The parser of the scripts says that, and the fast one doesn't.
size_t FindFaultInJson(const std::string& text) try {
  // Parses the text once more, just to get the complaint. If that succeeds, there is no place to
  // tell.
  platform::LuaState scripts;
  scripts.OpenModule("cjson");
  scripts.RunChunk<platform::LuaFunctionRef>("return require('cjson').decode").Call(text);
  return text.npos;
} catch (const platform::Error& error) {
  constexpr std::string_view Mark = "at character ";
  const std::string_view complaint = error.what();
  const size_t mark = complaint.find(Mark);
  // Stays npos if the mark is missing or no number follows it, for from_chars then leaves it
  // alone.
  size_t place = text.npos;
  if (mark != complaint.npos)
    std::from_chars(complaint.data() + mark + Mark.size(), complaint.data() + complaint.size(), place);
  return place;
}

// Wherever blanks stand there.
size_t FindQuotation(std::string_view quotation, std::string_view source) {
  // Blanks are skipped on both sides, so the quotation "width":48 is also found where the source
  // has a line break after the colon. Only quotation marks are tried as a start, as FindPlace
  // passes nothing that begins otherwise.
  for (size_t start = source.find('"'); start != source.npos; start = source.find('"', start + 1)) {
    size_t end = start;
    const bool isHere = std::ranges::all_of(quotation, [&](char letter) {
      if (letter == ' ') return true;
      end = source.find_first_not_of(" \n\r\t", end);
      return end < source.size() && source[end++] == letter;
    });
    if (isHere) return start;
  }
  return source.npos;
}

// A complaint like "width":48: too small is looked up as "width":48 first, and then as "width".
size_t FindPlace(std::string_view complaint, const std::string& source) {
  if (complaint.starts_with("no JSON")) return FindFaultInJson(source);
  if (!complaint.starts_with('"')) return source.npos;
  // A member with its value, or else its name alone.
  const size_t member = FindQuotation(complaint.substr(0, complaint.find(": ")), source);
  return member != source.npos ? member
                               : FindQuotation(complaint.substr(0, complaint.find('"', 1) + 1), source);
}
}  // namespace

platform::Error AtItsPlace(const platform::Error& error, const FileSet& sources, const std::string& path) {
  const std::string complaint = error.what();
  const auto source = sources.find(path);
  const size_t place = source == sources.end() ? complaint.npos : FindPlace(complaint, source->second);
  if (place == complaint.npos) return platform::Error("content/{}: {}", path, complaint);
  // The parser's place may lie past the end, so it is cut to the size before lines are counted.
  const auto end = source->second.begin() + std::min(place, source->second.size());
  return platform::Error("content/{}: line {}: {}", path, 1 + std::count(source->second.begin(), end, '\n'),
                         complaint);
}

void AddFile(const std::string& path, std::string bytes, FileSet& files) {
  // A hidden name is refused, too: the next run would not find the file.
  for (const std::string_view name : foundation::Split(path, '/')) {
    // An empty name comes from a slash at the start, at the end or doubled. The dot also catches
    // "..", which would lead out of the folder.
    if (name.empty() || name.starts_with('.')) throw platform::Error("{} is no plain path", path);
  }
  // A path that is taken keeps its old bytes.
  if (!files.emplace(path, std::move(bytes)).second) throw platform::Error("{} is made twice", path);
}

// The parts are simply joined, so a folder that isn't empty must end with a slash, as the
// recursion sees to.
FileSet ReadTree(const std::string& root, const std::string& folder) {
  using platform::Files;
  FileSet files;
  for (const std::string& name : Files::List(root + folder)) {
    const std::string path = folder + name;
    // Stands before the test for folders, so a hidden folder is left out with all it holds.
    if (name.starts_with('.') || name.ends_with('~')) continue;
    if (Files::IsFolder(root + path)) {
      // Paths carry their folder, so none collide and merge drops nothing.
      files.merge(ReadTree(root, path + "/"));
    } else {
      files[path] = Files::Read(root + path).value();
    }
  }
  return files;
}

FileSet ReadSources(const std::string& root) {
  FileSet sources = ReadTree(root);
  for (auto& [path, bytes] : sources) {
    // Looks anywhere in the path, not just at its start.
    if (path.find(DefinitionFolder) != path.npos) continue;
    const bool isText = std::ranges::any_of(TextKinds, [&](auto kind) { return path.ends_with(kind); });
    if (isText) bytes = foundation::ReplaceAll(platform::AfterByteOrderMark(bytes), "\r\n", "\n");
  }
  return sources;
}
}  // namespace builder
