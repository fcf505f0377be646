#pragma once

#include <functional>
#include <initializer_list>
#include <memory>
#include <string>
#include <type_traits>
#include <utility>
#include <vector>

#include "act/actor/actor_guest.h"
#include "foundation/text/a10001.h"
#include "foundation/text/enum_name.h"
#include "foundation/text/format.h"
#include "platform/math/color.h"
#include "platform/scene/scene_object.h"

// What an inspector tells of one subject.
struct InspectingData {
  std::string title;
  std::vector<std::string> value;  // its lines
  platform::Color color;
};

// Tells developers how something is right now. The window that shows this is a tool of the editor.
class BeInspectedObject {
 public:
  using List = std::vector<InspectingData>;

  virtual ~BeInspectedObject() = default;

  // It is always the same list, filled anew by each call. Empty once the subject is gone.
  const List& GetInspectingData() {
    inspectingDataList.clear();
    Tell(inspectingDataList);
    return inspectingDataList;
  }

 protected:
  virtual void Tell(List& sections) = 0;

 private:
  List inspectingDataList;
};

// Carries an inspector. On a character's model it stays only as long as the model serves the same creature.
struct BeInspectedBehaviour final : ActorGuest {
  std::unique_ptr<BeInspectedObject> beInspectedObject;
};

struct InspectingTool {
  // Hangs the inspector on that object. It does so only in an editor: on a device nothing is gathered.
  static void Inspect(std::unique_ptr<BeInspectedObject> inspector, platform::SceneObject& object);
};

namespace inspecting {
inline constexpr platform::Color Cyan{0, 1, 1}, Gray{0.5f, 0.5f, 0.5f}, Green{0, 1, 0}, Red{1, 0, 0},
    White{1, 1, 1}, Yellow{1, 0.92f, 0.016f};

template <class Value> std::string ToText(const Value& value) {
  if constexpr (std::is_enum_v<Value>) {
    if (const std::string_view name = foundation::EnumName(value); !name.empty()) return std::string(name);
  }
  return foundation::ToText(value);
}

// What stands before a value: an entry of the text table, or these very words.
struct Label {
  Label(int32_t text) : words(a10001::GetString(text)) {}
  Label(const char* words) : words(words) {}

  std::string words;
};

// A label, and the member or function of the target that gives the value after it.
template <class Target> struct Row {
  // Whether it begins a line, or goes on with that of the row before.
  enum Place { NewLine, SameLine };

  template <class Getter>
  Row(Label label, Getter getter, Place place = NewLine)
      : label(std::move(label)),
        read([getter](const Target& target) { return ToText(std::invoke(getter, target)); }),
        place(place) {}

  Label label;
  std::function<std::string(const Target&)> read;
  Place place;
};

using Lines = std::vector<std::string>;

// Gives the lines of a new section. They are good until the next one is added.
inline Lines& AddSection(BeInspectedObject::List& sections, const Label& title, platform::Color color) {
  return sections.emplace_back(title.words, Lines(), color).value;
}

template <class Target>
void AddLines(std::initializer_list<Row<Target>> rows, const Target& target, Lines& lines) {
  for (const Row<Target>& row : rows) {
    if (row.place == Row<Target>::NewLine) lines.emplace_back();
    lines.back() += row.label.words + row.read(target);
  }
}
}  // namespace inspecting
