/*
 * Finds what ships with the program by name and suffix, and makes templates, sounds and scenes
 * from it. All reading goes through `Read`, which turns away names that climb out of the folder.
 * `Load` keeps one reference per name for templates and sounds; texts and scene descriptions are
 * not kept here, so each call asks for the file again.
 */
#include "platform/scene/built_in.h"

#include <map>

#include "platform/core/singleton.h"
#include "platform/data/json.h"
#include "platform/files/files.h"
#include "platform/files/folders.h"
#include "platform/scene/description.h"
#include "platform/types/conversion.h"

namespace platform {
namespace {
// A type for each `T` gives each its own singleton, so a template and a sound may share a name.
// `std::less<>` lets a `string_view` be looked up without making a string.
template <class T> struct Loaded { std::map<std::string, Ref<T>, std::less<>> byName; };

std::optional<std::string> Read(std::string_view name, std::string_view suffix) {
  // The added slashes let one search find `..` at either end, too: "../a" becomes "/../a/". A name
  // such as "a..b" still passes. A zero character is refused as well, since system calls would end
  // the path there.
  const bool climbs = fmt::format("/{}/", name).find("/../") != std::string::npos;
  if (climbs || name.find('\0') != name.npos) return std::nullopt;
  return Files::Read(fmt::format("{}/resources/{}{}", Folders::Instance().application, name, suffix));
}

template <class T>
Ref<T> Load(std::string_view name, std::string_view suffix,
            Ref<T> (*make)(std::string_view description, std::string_view name)) {
  auto& loaded = Singleton<Loaded<T>>().byName;
  // An entry whose object has been destroyed counts as missing and is made anew below.
  if (const auto known = loaded.find(name); known != loaded.end() && known->second) return known->second;
  const std::optional<std::string> description = Read(name, suffix);
  if (!description) return nullptr;
  // The right side runs first, so if `make` raises, no entry is stored and the next call tries
  // again.
  return loaded[std::string(name)] = make(*description, name);
}

// The try block spans the whole function, so that errors from parsing and from making the clip
// both come out with the sound's name.
Ref<AudioClip> MakeSound(std::string_view description, std::string_view name) try {
  const auto record = FromValue<AudioClipDescription>(ParseJson(description));
  if (!record) throw Error("it is no sound");
  const Ref<AudioClip> clip = AudioClip::FromDescription(*record);
  clip->name = name;
  return clip;
} catch (const Error& error) {
  throw Error("the built-in sound {}: {}", name, error.what());
}
}  // namespace

std::optional<std::string> BuiltIn::Text(std::string_view name) { return Read(name, TextSuffix); }

Ref<SceneObject> BuiltIn::Template(std::string_view name) {
  return Load<SceneObject>(name, TemplateSuffix, MakeTemplate);
}

Ref<AudioClip> BuiltIn::Sound(std::string_view name) { return Load<AudioClip>(name, SoundSuffix, MakeSound); }

std::optional<std::string> BuiltIn::ReadScene(std::string_view name) { return Read(name, SceneSuffix); }

Ref<Scene> BuiltIn::OpenScene(std::string_view name) {
  const std::optional<std::string> description = ReadScene(name);
  if (!description) throw Error("there is no built-in scene \"{}\"", name);
  // Makes its own template for each opening, and does not go through the store that `Template`
  // uses.
  return Scenes::Open(name, *MakeTemplate(*description, name));
}
}  // namespace platform
