#include "tools/content_builder/action_data.h"

#include <fmt/format.h>
#include <simdjson.h>

#include <optional>
#include <set>
#include <vector>

#include "foundation/text/number_text.h"
#include "foundation/text/one_line.h"
#include "platform/core/error.h"
#include "platform/data/value.h"
#include "proto/actdata/action_files.h"
#include "proto/codec/data_serializer.h"
#include "proto/codec/record_text.h"

namespace builder {
namespace {
using foundation::OneLine, platform::Error, proto::IsA, proto::Record, proto::ToText;

// The parser's own tree, because `platform::ParseJson` drops the first of two equal names unseen.
using Json = simdjson::dom::element;

// Where a value stands in its file.
struct Place {
  int32_t id = 0;
  std::string path = {};  // "BulletVisualFXList[0].BulletList[2].Speed"

  Place Field(std::string_view name) const { return {id, path + (path.empty() ? "" : ".") + OneLine(name)}; }
  Place Element(size_t index) const { return {id, fmt::format("{}[{}]", path, index)}; }

  [[noreturn]] void Refuse(std::string_view why) const {
    throw Error("id {}{}{}: {}", id, path.empty() ? "" : ", field ", path, why);
  }
  [[noreturn]] void Refuse(Json value, std::string_view why) const {
    Refuse(fmt::format("{} {}", OneLine(simdjson::minify(value)), why));
  }
};

template <class T> T Expect(Json json, std::string_view complaint, const Place& place) {
  T value{};
  if (json.get(value)) place.Refuse(json, complaint);
  return value;
}

template <platform::Number T> T ReadNumber(Json json, const Place& place) {
  using Wide = std::conditional_t<std::integral<T>, int64_t, double>;
  const Wide wide = Expect<Wide>(json, std::integral<T> ? "is no whole number" : "is no number", place);
  const std::optional<T> number = platform::ConvertNumber<T>(wide);
  if (!number || (*number == 0 && wide != 0)) place.Refuse(json, "is out of range");
  return *number;
}

template <class Enum> Enum ReadMember(Json json, const Place& place) {
  std::vector<std::string_view> names;
  for (const auto& [name, value] : proto::MembersOf<Enum>) {
    if (json.is_string() && std::string_view(json) == name) return static_cast<Enum>(value);
    names.push_back(name);
  }
  place.Refuse(json, fmt::format("is none of {}", fmt::join(names, ", ")));
}

template <class T> void Fill(T& value, Json json, const Place& place);

template <Record T> void FillField(T& record, std::string_view name, Json json, const Place& place) {
  std::vector<std::string_view> names;
  proto::ForEachFieldWithInherited<T>([&](auto field) {
    if (field.name == name) Fill(record.*field.member, json, place);
    names.push_back(field.name);
  });
  if (std::ranges::find(names, name) == names.end())
    place.Refuse(fmt::format("an {} has only {}", platform::ClassName(typeid(T)), fmt::join(names, ", ")));
}

template <class T> void Fill(T& value, Json json, const Place& place) {
  if constexpr (Record<T>) {
    std::set<std::string_view> given;
    for (const auto [name, item] : Expect<simdjson::dom::object>(json, "is no object", place)) {
      if (!given.insert(name).second) place.Field(name).Refuse("it is there twice");
      FillField(value, name, item, place.Field(name));
    }
  } else if constexpr (IsA<T, std::vector>) {
    for (const Json item : Expect<simdjson::dom::array>(json, "is no list", place)) {
      const Place itemPlace = place.Element(value.size());
      Fill(value.emplace_back(), item, itemPlace);
    }
  } else if constexpr (IsA<T, std::shared_ptr>) {
    value = std::make_shared<typename T::element_type>();
    Fill(*value, json, place);
  } else if constexpr (IsA<T, std::optional>) {
    if (!json.is_null()) Fill(value.emplace(), json, place);
  } else if constexpr (std::same_as<T, proto::NullableText>) {
    value = json.is_null() ? T() : T(Expect<std::string_view>(json, "is no text", place));
  } else if constexpr (std::same_as<T, std::string>) {
    value = Expect<std::string_view>(json, "is no text", place);
  } else if constexpr (std::same_as<T, bool>) {
    value = Expect<bool>(json, "is neither true nor false", place);
  } else if constexpr (std::is_enum_v<T>) {
    value = ReadMember<T>(json, place);
  } else {
    value = ReadNumber<T>(json, place);
  }
}

// The codec itself tells what gets lost on the way, so none of its rules is repeated here. It never loses a
// whole record or an element of a list.
template <class T> void CheckReadBack(const T& written, const T& read, const Place& place) {
  if constexpr (Record<T>) {
    proto::ForEachFieldWithInherited<T>([&](auto field) {
      CheckReadBack(written.*field.member, read.*field.member, place.Field(field.name));
    });
  } else if constexpr (IsA<T, std::vector>) {
    for (size_t index = 0; index < written.size(); ++index)
      CheckReadBack(written[index], read.at(index), place.Element(index));
  } else if constexpr (IsA<T, std::shared_ptr> || IsA<T, std::optional>) {
    if (written) CheckReadBack(*written, *read, place);
  } else if (written != read) {
    place.Refuse(fmt::format("{} would read back as {}", ToText(written), ToText(read)));
  }
}

// An id is taken only in its plain form, so that a search for it finds its record.
int32_t ReadId(std::string_view text) {
  const std::optional<int32_t> id = foundation::TryParseNumber<int32_t>(text);
  if (!id || std::to_string(*id) != text) throw Error("\"{}\" is no id: a plain int32", OneLine(text));
  return *id;
}

template <class Map> std::string MapFile(const std::string& source) {
  simdjson::dom::parser parser;
  simdjson::dom::object root;
  const simdjson::error_code error = parser.parse(source).get(root);
  if (error == simdjson::INCORRECT_TYPE) throw Error("action data is a JSON object of records by their ids");
  if (error) throw Error("no JSON: {}", simdjson::error_message(error));

  Map records;
  for (const auto [key, json] : root) {
    const Place place{ReadId(key)};
    if (!records.Add(place.id, nullptr)) place.Refuse("it is there twice");
    Fill(*records.Find(place.id), json, place);
  }

  std::string bytes = DataSerializer::Write(records);
  for (const auto& [id, read] : DataSerializer::Read<Map>(bytes))
    CheckReadBack(*records.Find(id), read, {id});
  return bytes;
}
}  // namespace

std::string ActionDataFile(std::string_view name, const std::string& json) {
  const std::string wanted = fmt::format("{}{}", name, ActionFileSuffix);
  std::optional<std::string> bytes;
  proto::ForEachActionFile([&]<class Map>(std::string_view file, Map ACTSerializableData::*) {
    if (file == wanted) bytes = MapFile<Map>(json);
  });
  if (!bytes) throw Error("there is no action-data file {}", wanted);
  return *bytes;
}
}  // namespace builder
