#pragma once

#include <string_view>
#include <typeinfo>

#include "platform/core/singleton.h"
#include "platform/scene/scene_object.h"

namespace ui {
void WarnOfMissingChild(const platform::SceneObject& host, std::string_view childName);
void WarnOfMissingComponent(const platform::SceneObject& host, const std::type_info& type);

// Finds a child by its path, "Top/Checkmark", and what is on it. All give null where something is missing.
// Each family that derives from this has a switch of its own.
template <class Family> struct ChildLookups {
  static Family& Instance() { return platform::Singleton<Family>(); }

  static platform::Ref<platform::SceneObject> GetChild(const platform::SceneObject& host,
                                                       std::string_view childName) {
    const platform::Ref<platform::SceneObject> child = host.FindChild(childName);
    if (!child && Instance().OPEN_LOG_WARNING) WarnOfMissingChild(host, childName);
    return child;
  }

  template <class T>
  static platform::Ref<T> GetChildComponent(const platform::SceneObject& host, std::string_view childName) {
    const platform::Ref<platform::SceneObject> child = GetChild(host, childName);
    if (!child) return nullptr;
    const platform::Ref<T> component = child->template Get<T>();
    if (!component && Instance().OPEN_LOG_WARNING) WarnOfMissingComponent(host, typeid(T));
    return component;
  }

  // Adds a new one, whatever is there.
  template <class T>
  static platform::Ref<T> AddChildComponent(const platform::SceneObject& host, std::string_view childName) {
    const platform::Ref<platform::SceneObject> child = GetChild(host, childName);
    return child ? child->template Add<T>() : nullptr;
  }

  bool OPEN_LOG_WARNING = false;  // whether a look-up that fails is logged
};
}  // namespace ui
