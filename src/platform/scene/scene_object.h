#pragma once

#include <cstdint>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "platform/data/value.h"
#include "platform/render/asset.h"
#include "platform/scene/component.h"
#include "platform/scene/transform.h"
#include "platform/types/type.h"

namespace platform {
class ComponentSnapshot;
class Placer;
class Scene;

// Which placement stays as it is when an object gets another parent.
enum class Keep { World, Local };

// A named node of a tree, with a transform, components and children. A tree lives in a scene, or is a
// template: one to be edited and copied, on which no hook ever runs. No look-up finds what is destroyed.
class SceneObject final : public Object {
 public:
  static constexpr int LayerCount = 32;

  // Makes an object. Without a parent it is a root of the active scene.
  static Ref<SceneObject> Create(std::string_view name, Ref<SceneObject> parent = nullptr);
  static Ref<SceneObject> CreateTemplate(std::string_view name);
  // The whole tree with its saved fields; references into it point into the copy, which is named
  // "...(Clone)". The copy has its parent before its first hook runs.
  static Ref<SceneObject> Copy(const SceneObject& source, Ref<SceneObject> parent = nullptr,
                               Keep keep = Keep::Local);

  ~SceneObject() override;

  const std::string& GetName() const { return name; }
  void SetName(std::string_view newName) { name = newName; }
  int32_t GetInstanceId() const { return instanceId; }
  int GetLayer() const { return layer; }
  void SetLayer(int newLayer, bool withChildren = false);
  bool IsTemplate() const { return isTemplate; }

  std::string tag;
  bool isStatic = false;
  int32_t hideFlags = 0;
  OwnedAssets madeAssets;  // assets from the object's description

  // The hooks run inside the call: parents before children, components in their order.
  void SetActive(bool on);
  bool IsActive() const { return active; }
  bool IsActiveInTree() const { return activeInTree; }

  // The tree.
  Transform& GetTransform() const { return *transform; }
  Ref<SceneObject> GetParent() const { return parent; }
  SceneObject& GetRoot() { return parent ? parent->GetRoot() : *this; }
  Ref<Scene> GetScene() const;
  // Makes the object the last child, or with null a root. An object that is being destroyed stays where it
  // is.
  void SetParent(Ref<SceneObject> newParent, Keep keep);
  // From now on the object's whole tree, from the root, outlives the scene.
  void Persist();
  // From now on the object's whole tree, from the root, belongs to that scene, and persists no more.
  void MoveToScene(Scene& newScene);

  int GetChildCount() const { return static_cast<int>(children.size()); }
  Ref<SceneObject> GetChild(int index) const;
  // A snapshot: the list itself shrinks at once when a child is destroyed.
  std::vector<Ref<SceneObject>> GetChildren() const { return RefsTo(children); }
  // "A/B": each name is the first direct child of that name, active or not.
  Ref<SceneObject> FindChild(std::string_view path) const;
  // The same, but raises if there is none.
  SceneObject& RequireChild(std::string_view path) const;
  // Itself and all below it.
  int GetTreeSize() const;
  // True if this is that object, or hangs somewhere below it.
  bool IsWithin(const SceneObject& tree) const;

  // On an active object `OnCreated` and `OnEnabled` run inside the call, before the caller can set a field.
  template <class T> Ref<T> Add() { return static_cast<T&>(AddComponent(Component::ClassOf<T>())); }
  Ref<Component> Add(std::string_view typeName);
  // Raises unless `type` is a component derived from `base`.
  Ref<Component> Add(const Type& type, const Type& base);

  // Derived classes count. Searches begin with this object, and go down depth first, or up.
  template <class T> Ref<T> Get() const { return static_cast<T*>(Find(IsOfClass<T>)); }
  template <class T> Ref<T> GetOrAdd() {
    const Ref<T> present = Get<T>();
    return present ? present : Add<T>();
  }
  // Raises, with the names of object and class, if there is none.
  template <class T> T& Require() const {
    if (const Ref<T> present = Get<T>()) return *present;
    RaiseMissing(typeid(T));
  }
  template <class T> Ref<T> GetInChildren(bool withInactive = false) const {
    return static_cast<T*>(FindInTree(IsOfClass<T>, withInactive));
  }
  template <class T> std::vector<Ref<T>> GetAllInChildren(bool withInactive = false) const {
    std::vector<Ref<T>> found;
    GetAllInChildren(found, withInactive);
    return found;
  }
  // The same for who searches often: adds them to a list, which may be kept for its memory.
  template <class T> void GetAllInChildren(std::vector<Ref<T>>& found, bool withInactive = false) const {
    VisitInTree(IsOfClass<T>, withInactive,
                [&](Component& component) { found.emplace_back(static_cast<T&>(component)); });
  }
  template <class T> Ref<T> GetInParents() const { return static_cast<T*>(FindUpward(IsOfClass<T>)); }
  template <class T> Ref<T> GetRunningInParents() const {
    return static_cast<T*>(FindUpward([](const Object& component) {
      return IsOfClass<T>(component) && static_cast<const Component&>(component).IsRunning();
    }));
  }

  // Gives a component by the name of a registered class. An unknown name finds nothing.
  Ref<Component> Get(std::string_view typeName) const;
  Ref<Component> GetInChildren(std::string_view typeName, bool withInactive = false) const;
  std::vector<Ref<Component>> GetAllInChildren(std::string_view typeName, bool withInactive = false) const;
  Ref<Component> GetInParents(std::string_view typeName) const;

  // A message: runs the handlers of that name on all its components, in the order of adding. A handler
  // without parameters ignores the arguments. A failure, and a name that nobody handles, are logged.
  void Call(std::string_view method, const List& arguments = {});
  // As `Call`, but for a name that nobody handles it only gives false.
  bool TryCall(std::string_view method, std::span<const Value> arguments = {});
  // Calls the method after that much game time, and never in this frame.
  void CallLater(std::string_view method, float seconds);

 private:
  friend class Canvas;
  friend class Graveyard;
  friend class Handlers;
  friend class Placer;
  friend class Scene;
  friend class Scenes;
  friend class Shot;
  friend class Sight;
  friend class Transform;
  friend class TriggerWatch;
  class Copier;

  explicit SceneObject(std::string_view name);
  static SceneObject& Make(std::string_view name, SceneObject* parent, Scene& scene);
  static Scene& SceneFor(SceneObject* parent);

  void CheckNotDestroyed() const;
  void CheckMayHangBelow(const SceneObject* above) const;
  void Join(std::unique_ptr<SceneObject> self, SceneObject* newParent, Scene& newScene);
  // Takes the object out of the tree. It still knows the parent or scene that it has left.
  std::unique_ptr<SceneObject> Leave();
  void MoveTo(SceneObject* newParent, Scene& newScene) { Join(Leave(), newParent, newScene); }
  // The end of a move, once the transform is set: the rectangles follow, and then the hooks run.
  void Arrive(Keep keep);

  Component& AddComponent(const ComponentClass& componentClass);
  Component& Adopt(std::unique_ptr<Component> component, const ComponentClass& componentClass);
  std::unique_ptr<Component> Disown(Component& component);

  void RefreshActivity();
  void PassDownActivity(ComponentSnapshot& changed);
  void CollectCreated(ComponentSnapshot& created) const;
  static void Tell(const ComponentSnapshot& listeners, void (Component::*hook)());

  [[noreturn]] void RaiseMissing(const std::type_info& component) const;
  Component* Find(ClassTest test) const;
  Component* FindInTree(ClassTest test, bool withInactive) const;
  Component* FindUpward(ClassTest test) const;
  SceneObject* FindActiveName(std::string_view wanted);
  SceneObject* FindActivePath(std::string_view path);

  // Parents first. The visitor must not change the tree.
  template <class Visitor> void VisitTree(const Visitor& visit) {
    visit(*this);
    for (const auto& child : children) child->VisitTree(visit);
  }
  // The components of a class, in the order of a search. The visitor must not change the tree.
  template <class Visitor> void VisitInTree(ClassTest test, bool withInactive, const Visitor& visit) const {
    if (!activeInTree && !withInactive) return;
    for (const auto& component : components) {
      if (test(*component)) visit(*component);
    }
    for (const auto& child : children) child->VisitInTree(test, withInactive, visit);
  }
  template <class T> static std::vector<Ref<T>> RefsTo(const std::vector<std::unique_ptr<T>>& owned) {
    std::vector<Ref<T>> references;
    for (const auto& object : owned) references.emplace_back(*object);
    return references;
  }

  std::string name;
  int32_t instanceId;
  int layer = 0;
  bool active = true;
  bool activeInTree = false;
  bool isTemplate = false;
  bool destroyed = false;
  bool isLeavingParent = false;  // while `OnParentChanging` is told
  bool isCutOff = false;         // the root of what one call has destroyed
  bool hearsSight = false;       // a component wants `OnSeen`, or did
  SceneObject* parent = nullptr;
  Scene* scene = nullptr;  // of a root
  Transform* transform;
  Placer* placer = nullptr;
  std::vector<std::unique_ptr<Component>> components;
  std::vector<std::unique_ptr<SceneObject>> children;
};

// The object, its components and all below it are gone at once for everybody else. The last calls and the
// memory follow at the end of the frame; while those calls run, references into the tree work again.
void Destroy(Ref<SceneObject> object);
// Destroys the object at once: the last hooks of its tree run inside this call.
void DestroyNow(Ref<SceneObject> object);
}  // namespace platform
