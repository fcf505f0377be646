#include "tools/content_builder/clips.h"

#include "platform/animation/animator_controller.h"
#include "platform/types/conversion.h"
#include "platform/types/type_registry.h"

namespace builder {
namespace {
using namespace platform;

// Raises for a member that its record doesn't have.
void CheckMembers(const Value& value, const Shape& shape) {
  if (const List* items = value.GetIf<List>(); items && shape.kind == Shape::Kind::List) {
    for (const Value& item : *items) CheckMembers(item, *shape.item);
  }
  const Map* members = value.GetIf<Map>();
  if (!members || shape.kind != Shape::Kind::Record) return;
  const Type& type = TypeRegistry::Instance().Get(*shape.type);
  for (const auto& [name, member] : *members) {
    const Property* field = type.FindProperty(name);
    if (!field) throw Error("\"{}\" is no member of {}", name, type.name);
    CheckMembers(member, *field->shape);
  }
}

template <class Description> Description Read(const Map& record) {
  CheckMembers(record, Conversion<Description>::shape);
  if (std::optional<Description> description = FromValue<Description>(record)) return *std::move(description);
  throw Error("one of its members has another type");
}

void CheckBones(const AnimationClipDescription& clip, const std::set<std::string>& objects) {
  for (const Map* tracks : {&clip.turn, &clip.move}) {
    for (const auto& [bone, keys] : *tracks) {
      if (!objects.contains(bone)) throw Error("the clip {}: nobody has a bone \"{}\"", clip.name, bone);
    }
  }
}
}  // namespace

void CheckClip(std::string_view path, const Map& clip, const std::set<std::string>& objects) {
  auto description = Read<AnimationClipDescription>(clip);
  description.name = path;
  AnimationClip::FromDescription(description);
  CheckBones(description, objects);
}

void CheckController(const Map& controller, const std::set<std::string>& objects) {
  const auto description = Read<AnimatorControllerDescription>(controller);
  AnimatorController::FromDescription(description);
  for (const AnimationClipDescription& clip : description.clips) CheckBones(clip, objects);
}
}  // namespace builder
