#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "platform/media/audio_clip.h"
#include "platform/scene/scene.h"

namespace platform {
// What ships inside the program, by name without extension: "templates/lantern". It lies in the folder
// "resources" of the application folder, and is read now. A name that would leave that folder finds nothing.
class BuiltIn {
 public:
  // How the files of each kind end.
  static constexpr std::string_view TextSuffix = ".text";
  static constexpr std::string_view TemplateSuffix = ".template";
  static constexpr std::string_view SceneSuffix = ".scene";
  static constexpr std::string_view SoundSuffix = ".sound";

  // Text or bytes. Any thread may ask.
  static std::optional<std::string> Text(std::string_view name);
  // Gives the same template each time, until it is destroyed; null if it is missing. Raises if it is damaged.
  static Ref<SceneObject> Template(std::string_view name);
  // Gives a sound by the same rules.
  static Ref<AudioClip> Sound(std::string_view name);
  // The description of a scene.
  static std::optional<std::string> ReadScene(std::string_view name);
  // Makes the scene and its objects beside those that stand, as the program does with its first. Raises if it
  // is missing or damaged.
  static Ref<Scene> OpenScene(std::string_view name);
};
}  // namespace platform
