/*
 * Copies an object and all below it in two passes. The first builds the objects and components and
 * notes which copy stands for which original; the second carries over the saved fields and turns
 * references into the source tree towards the copies. `Copy` runs both on a template, then moves
 * it to its parent, and calls `Arrive` last, when places and fields are set.
 */
#include <unordered_map>
#include <utility>
#include <vector>

#include "platform/scene/scene.h"
#include "platform/scene/scene_object.h"
#include "platform/types/type_registry.h"

namespace platform {
// Builds the copy as a template, so that no hook sees it half made.
class SceneObject::Copier {
 public:
  void CopyTree(const SceneObject& source, SceneObject& copy) {
    copy.tag = source.tag;
    copy.isStatic = source.isStatic;
    copy.hideFlags = source.hideFlags;
    copy.layer = source.layer;
    copy.SetActive(source.active);
    copy.transform->CopyFrom(*source.transform);
    // Objects and components share this map, so a field that points at either kind can be
    // redirected.
    copies[&source] = &copy;

    for (const auto& component : source.components) {
      // A new object already has its transform, so that one is paired with the source's and no
      // second is added.
      Component& twin = component.get() == source.transform ? *copy.transform
                                                            : copy.AddComponent(*component->componentClass);
      copies[component.get()] = &twin;
      // Kept as a list besides the map, which has no order, so that fields are copied in the order
      // of the tree.
      components.emplace_back(component.get(), &twin);
    }
    for (const auto& child : source.children) CopyTree(*child, *Create(child->name, copy));
  }

  // To be called once the whole tree stands, since a field may point at any part of it.
  void CopyFields() const {
    for (const auto& [source, copy] : components)
      CopyFields(TypeRegistry::Instance().Of(*source), Instance::OfOwnType(*source),
                 Instance::OfOwnType(*copy));
    // A loop of its own, since `FinishCopy` may look at other components, which need their fields
    // first.
    for (const auto& [source, copy] : components) copy->FinishCopy(*source);
  }

 private:
  // Those of the bases first.
  void CopyFields(const Type& type, Instance source, Instance copy) const {
    if (type.base) CopyFields(*type.base, source, copy);
    for (const auto& field : type.properties) {
      if (field->isSaved) field->Set(copy, Redirect(field->Get(source)));
    }
  }

  // A reference to something inside the source becomes one to its copy; one to anything outside,
  // or null, stays. A door that points at its own handle gets the copied handle, but shares its
  // sound with the original.
  Value Redirect(Value value) const {
    if (const auto* reference = value.GetIf<Ref<Object>>()) {
      const auto inside = copies.find(reference->Get());
      if (inside != copies.end()) return *inside->second;
    } else if (std::optional<List> list = value.To<List>()) {
      // Goes down through lists in lists, too, and through maps inside them.
      for (Value& item : *list) item = Redirect(std::move(item));
      return *std::move(list);
    } else if (const Map* map = value.GetIf<Map>()) {
      Map redirected;
      // Keys are taken over as they are; only the items are redirected.
      for (const auto& [key, item] : *map) redirected.Add(key, Redirect(item));
      return redirected;
    }
    return value;
  }

  std::unordered_map<const Object*, Object*> copies;
  std::vector<std::pair<const Component*, Component*>> components;
};

Ref<SceneObject> SceneObject::Copy(const SceneObject& source, Ref<SceneObject> parent, Keep keep) {
  // A source "Lamp" gives "Lamp(Clone)"; the objects below keep their names.
  const Ref<SceneObject> copy = CreateTemplate(source.name + "(Clone)");
  try {
    Copier copier;
    copier.CopyTree(source, *copy);
    copier.CopyFields();
    // Only after the source has been walked: with a parent inside the source, the walk would
    // otherwise meet the copy itself.
    copy->MoveTo(parent.Get(), SceneFor(parent.Get()));
  } catch (...) {
    // The unfinished copy must not stay behind when a step raises.
    DestroyNow(copy);
    throw;
  }
  // Set after the move, so that it is reckoned against the new parent.
  if (keep == Keep::World) copy->transform->SetWorldPlacement(source.transform->GetWorldPlacement());
  copy->Arrive(keep);
  return copy;
}
}  // namespace platform
