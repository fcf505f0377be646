#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "platform/core/routine.h"
#include "resource/loader/bundle_table.h"

// Bundles are filed by kinds, which the ends of their paths tell:
//
//   scene      its scenes are found by name while it is open
//   shaders    the one bundle of them; each is loaded when it is needed
//   folder     each object has a key of its own: "Frame" in "GUI$Common.folder.u" has "GUI$Common$Frame.u".
//              A reskinned build gives those of the interface other pictures first
//   advanced   the same, but its text "ab_desc" lists the names, and each is loaded when it is needed
//   selection  the names of its objects are their keys
//   fonts      the one bundle of them
//   single     all others: the first object has the path as its key

// Files what the bundle holds, and enters the keys in its row. What is damaged costs a line and is left out.
platform::Routine<> FileBundle(BundleRow& row, platform::Ref<platform::Bundle> bundle);
// An object without a key, or with a key that is taken, is only noted in the row.
void FileObject(BundleRow& row, const std::optional<std::string>& key,
                platform::Ref<platform::Object> object);

bool IsSceneBundle(std::string_view physicalPath);
bool IsShaderBundle(std::string_view physicalPath);
