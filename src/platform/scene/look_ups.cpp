/*
 * Finds objects by name or path and components by class name, walking the scene tree by recursion.
 * The public functions turn a type name into a ClassTest once and pass it to the private walkers,
 * which return the first match in depth-first order, parents before children. A search that finds
 * nothing returns null or an empty list, while GetChild, RequireChild and RaiseMissing raise.
 */
#include <algorithm>

#include "platform/core/stack_trace.h"
#include "platform/scene/scene_object.h"
#include "platform/types/type_registry.h"

namespace platform {
namespace {
// An unknown type name, or a type without a test, gets a test that rejects everything. The look-up
// then finds nothing instead of raising.
ClassTest TestFor(std::string_view typeName) {
  const Type* type = TypeRegistry::Instance().Find(typeName);
  return type && type->isOfClass ? type->isOfClass : [](const Object&) { return false; };
}

// Splits off the first name of a path. "Post/Hinge/Pin" gives the name "Post" and the rest
// "Hinge/Pin"; "Post" alone is the last step, with an empty rest. The members must stay in this
// order, since each initializer uses the ones before it.
struct PathStep {
  explicit PathStep(std::string_view path)
      : name(path.substr(0, path.find('/'))),
        isLast(name.size() == path.size()),
        rest(path.substr(isLast ? path.size() : name.size() + 1)) {}

  std::string_view name;
  bool isLast;
  std::string_view rest;
};
}  // namespace

Ref<SceneObject> SceneObject::GetChild(int index) const {
  if (index < 0 || index >= GetChildCount()) throw Error("\"{}\" has no child {}", name, index);
  return *children[index];
}

// Takes the first child with the name and does not go back to a later one of the same name if the
// rest of the path fails there. Inactive children are found too.
Ref<SceneObject> SceneObject::FindChild(std::string_view path) const {
  const PathStep step(path);
  const auto child = std::ranges::find(children, step.name, &SceneObject::name);
  if (child == children.end()) return nullptr;
  return step.isLast ? child->get() : (*child)->FindChild(step.rest);
}

SceneObject& SceneObject::RequireChild(std::string_view path) const {
  if (const Ref<SceneObject> child = FindChild(path)) return *child;
  throw Error("\"{}\" has no child \"{}\"", name, path);
}

// Counts the object itself, so one without children gives 1.
int SceneObject::GetTreeSize() const {
  int size = 1;
  for (const auto& child : children) size += child->GetTreeSize();
  return size;
}

Ref<Component> SceneObject::Get(std::string_view typeName) const { return Find(TestFor(typeName)); }

Ref<Component> SceneObject::GetInChildren(std::string_view typeName, bool withInactive) const {
  return FindInTree(TestFor(typeName), withInactive);
}

std::vector<Ref<Component>> SceneObject::GetAllInChildren(std::string_view typeName,
                                                          bool withInactive) const {
  std::vector<Ref<Component>> found;
  VisitInTree(TestFor(typeName), withInactive, [&](Component& component) { found.emplace_back(component); });
  return found;
}

Ref<Component> SceneObject::GetInParents(std::string_view typeName) const {
  return FindUpward(TestFor(typeName));
}

void SceneObject::RaiseMissing(const std::type_info& component) const {
  throw Error("\"{}\" has no {}", name, ClassName(component));
}

Component* SceneObject::Find(ClassTest test) const {
  for (const auto& component : components) {
    if (test(*component)) return component.get();
  }
  return nullptr;
}

Component* SceneObject::FindInTree(ClassTest test, bool withInactive) const {
  // An inactive object ends the search for its whole subtree, unless inactive ones are wanted.
  if (!activeInTree && !withInactive) return nullptr;
  if (Component* own = Find(test)) return own;
  for (const auto& child : children) {
    if (Component* below = child->FindInTree(test, withInactive)) return below;
  }
  return nullptr;
}

// Starts at the object itself and pays no heed to whether it or its parents are active.
Component* SceneObject::FindUpward(ClassTest test) const {
  if (Component* own = Find(test)) return own;
  return parent ? parent->FindUpward(test) : nullptr;
}

SceneObject* SceneObject::FindActiveName(std::string_view wanted) {
  if (!activeInTree) return nullptr;
  if (name == wanted) return this;
  for (const auto& child : children) {
    if (SceneObject* below = child->FindActiveName(wanted)) return below;
  }
  return nullptr;
}

// The path begins with this object's own name.
SceneObject* SceneObject::FindActivePath(std::string_view path) {
  const PathStep step(path);
  if (!activeInTree || name != step.name) return nullptr;
  if (step.isLast) return this;
  // All children are tried, so of two active children named "Post", the second is still searched
  // when the first has no "Hinge". FindChild would stop at the first.
  for (const auto& child : children) {
    if (SceneObject* below = child->FindActivePath(step.rest)) return below;
  }
  return nullptr;
}
}  // namespace platform
