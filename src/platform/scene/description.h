#pragma once

#include <string_view>

#include "platform/scene/scene_object.h"

namespace platform {
// Makes a template of the one JSON form in which resources, bundles, scenes and tests describe a tree:
//
//   {"name": "Gate", "tag": "", "layer": 0, "active": true, "static": false,
//    "placement": {"position": [0, 0, 5], "angles": [0, 90, 0], "scale": [1, 1, 1]},
//    "components": [{"type": "Door", "fields": {"speed": 2, "hinge": "Post/Hinge"}}],
//    "children": [...]}
//
// Every member may be left out. A reference is a path from the root, "" being the root itself. An asset
// whose class has the class-wide handler "FromDescription" is written in place, as the record that this
// takes, and ends with the template. An unknown type or field, and a value that does not fit its field, are
// logged and left out. For all else it raises, and leaves nothing behind. `source` names the description in
// those lines.
Ref<SceneObject> MakeTemplate(std::string_view json, std::string_view source = "description");
}  // namespace platform
