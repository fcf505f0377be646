#pragma once

#include <map>
#include <string>
#include <string_view>

#include "platform/core/singleton.h"
#include "platform/scene/scene_object.h"

// Runs the commands that developers type: "sobj UIRoot/LayerUIMain 0". The source file lists them. A new one
// is a function there, and a row of its table.
class GMManager {
 public:
  static GMManager& GetInstance() { return platform::Singleton<GMManager>(); }

  // The line may begin with "@" and end with "|". An unknown command does nothing. Raises if the words after
  // the command are too few or too many, or if one that must be a number is none.
  void ProcessCommand(std::string_view line);

  // The object at that path, or null. What was found once is found again, also while it is switched off.
  platform::Ref<platform::SceneObject> FindObject(std::string_view path);

 private:
  std::map<std::string, platform::Ref<platform::SceneObject>, std::less<>> gameObjectCache;
};
