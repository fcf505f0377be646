#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "platform/scene/scene_object.h"

namespace platform {
// Owns trees of objects.
class Scene final : public Object {
 public:
  explicit Scene(std::string name) : name(std::move(name)) {}

  const std::string& GetName() const { return name; }
  // In the order of creation.
  std::vector<Ref<SceneObject>> GetRoots() const;

 private:
  friend class SceneObject;
  friend class Scenes;

  std::string name;
  OwnedAssets madeAssets;  // assets from the scene's description
  std::vector<std::unique_ptr<SceneObject>> roots;
};

template <class T> class Loading;

enum class SceneLoad {
  Single,    // in place of all that does not persist
  Additive,  // beside what stands; the active scene stays so
};

// All scenes, and the look-ups across them. The look-ups find only active objects, and never a template.
class Scenes {
 public:
  // In the order of loading. Persisting objects live in a scene that is not listed.
  static std::vector<Ref<Scene>> All();
  // The scene into which new objects go. If there is none yet, an empty one is made.
  static Scene& Active();
  // The template's children become the roots of a new scene, and the template is used up. All of them stand
  // before the first hook runs. The scene is active only if there is no other.
  static Ref<Scene> Open(std::string_view name, SceneObject& layout);

  // Loads a scene of an open bundle, or else a built-in one. It stands in a later frame, from its step 10 on.
  // Raises out of the result, and changes nothing, if it is missing or damaged.
  static std::shared_ptr<Loading<Scene>> Load(std::string_view name, SceneLoad how);
  // The one of that name that was loaded last, or null.
  static Ref<Scene> FindScene(std::string_view name);
  static void SetActive(Scene& scene);
  // Ends the scene with all its objects, as `Destroy` takes them. If it was active, the one loaded before it
  // takes over.
  static void Unload(Ref<Scene> scene);

  // The first object of that name anywhere, depth first; or "A/B/C", a path from a root.
  static Ref<SceneObject> Find(std::string_view nameOrPath);
  // Disabled ones too, in the order of creation.
  template <class T> static std::vector<Ref<T>> FindAll() {
    std::vector<Ref<T>> found;
    for (Component* component : FindAll(IsOfClass<T>, false)) found.emplace_back(static_cast<T*>(component));
    return found;
  }

  // Objects, components and assets share one count.
  static int32_t NewInstanceId() { return ++Instance().lastInstanceId; }

 private:
  friend class Frame;
  friend class SceneObject;

  static Scenes& Instance();
  // Unloads all scenes, with all that the last calls of their objects make.
  static void UnloadAll();
  // In the order of loading. Raises for a scene that is not listed.
  size_t IndexOf(const Scene& scene) const;
  static std::vector<Component*> FindAll(ClassTest test, bool withInactive);
  // Null if there is none. Templates come only after all others.
  SceneObject* YoungestRoot() const;
  template <class Visitor> void VisitRoots(Visitor visit) const;

  std::vector<std::unique_ptr<Scene>> loaded;
  Scene persisting{"persisting"};
  Scene templates{"templates"};
  Ref<Scene> active;
  int32_t lastInstanceId = 0;
};
}  // namespace platform
