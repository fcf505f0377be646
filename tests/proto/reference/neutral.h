#pragma once

#include <fmt/core.h>

#include <cstdint>
#include <string>
#include <string_view>

// The texts in which our codec and the protobuf library are compared. Each fact is a line, so that a failure
// shows only where the two differ.
namespace test {
// What one side declares of a type.
class Description {
 public:
  struct Field {
    int number = 0;
    std::string_view name;
    bool isRequired = false;
    std::string type;   // "int32", "list of ACTBullet"
    std::string start;  // in a new record: a number, a quoted text, or one of the words below
  };
  static constexpr char Absent[] = "absent", Present[] = "present", Empty[] = "empty";

  void AddKey(int key) { text += fmt::format("key {}\n", key); }
  void AddEventKind(int32_t kind) { text += fmt::format("event of kind {}\n", kind); }
  void AddKeepsUnknownFields() { text += "keeps unknown fields\n"; }
  void AddMember(std::string_view name, int32_t value) { text += fmt::format("{} = {}\n", name, value); }
  void AddSubtype(int tag, std::string_view name) { text += fmt::format("{}: subtype {}\n", tag, name); }
  void AddField(const Field& field) {
    text += fmt::format("{}: {}{} {}, at first {}\n", field.number, field.isRequired ? "required " : "",
                        field.type, field.name, field.start);
  }

  const std::string& GetText() const { return text; }

 private:
  std::string text;
};

// A place in a record, ".damages[1].target_id". What stands there goes into the lines of the whole record.
class Place {
 public:
  explicit Place(std::string& lines) : lines(lines) {}

  Place Field(std::string_view name) const { return Place(lines, fmt::format("{}.{}", path, name)); }
  Place Element(size_t index) const { return Place(lines, fmt::format("{}[{}]", path, index)); }
  void Holds(std::string_view value) const { lines += fmt::format("{} = {}\n", path, value); }

 private:
  Place(std::string& lines, std::string path) : lines(lines), path(std::move(path)) {}

  std::string& lines;
  std::string path;
};

inline std::string Quoted(std::string_view text) { return fmt::format("\"{}\"", text); }
}  // namespace test
