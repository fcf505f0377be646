#pragma once

#include <algorithm>

#include "platform/core/engine_log.h"
#include "platform/scene/component_snapshot.h"
#include "platform/scene/scene_object.h"
#include "platform/ui/pointer.h"

namespace platform {
// Finds and calls the running components that have a part in something: `Part` is the interface for that,
// such as those of pointer.h.
class Handlers {
 public:
  // The nearest object that has one, from this upward. Null if none has.
  template <class Part> static Ref<SceneObject> FindUpward(Ref<SceneObject> object) {
    while (object && !Has<Part>(object)) object = object->GetParent();
    return object;
  }
  // Whether the object itself has one for which the test holds.
  template <class Part, class Test> static bool Has(Ref<SceneObject> object, const Test& test) {
    return object && std::ranges::any_of(object->components, [&](const auto& component) {
             const Part* const part = PartOf<Part>(*component);
             return part && test(*part);
           });
  }
  template <class Part> static bool Has(Ref<SceneObject> object) {
    return Has<Part>(object, [](const Part&) { return true; });
  }
  // Shows all that the object has to `visit`. It may be null.
  template <class Part, class Visitor> static void Visit(Ref<SceneObject> object, const Visitor& visit) {
    if (!object) return;
    ComponentSnapshot components;
    for (const auto& component : object->components) components.Add(*component);
    components.ForEach([&](Component& component) {
      Part* const part = PartOf<Part>(component);
      if (part) RunLogged([&] { return component.Describe(); }, [&] { visit(*part); });
    });
  }
  // Calls all such handlers of the object, which may be null.
  template <class Part>
  static void Call(Ref<SceneObject> object, void (Part::*event)(const Pointer&), const Pointer& pointer) {
    Visit<Part>(object, [&](Part& part) { (part.*event)(pointer); });
  }

 private:
  template <class Part> static Part* PartOf(Component& component) {
    return component.IsRunning() ? dynamic_cast<Part*>(&component) : nullptr;
  }
};
}  // namespace platform
