#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "tools/content_builder/file_set.h"
#include "tools/content_builder/text_table.h"

// The assets of the client. Each is one file in content/assets/. Its path there, less the ".json" at its end,
// is the path by which the client asks for the asset: "Scenery/Tent.prefab.json" is "Scenery/Tent.prefab". A
// path that the code takes from the text table is written as its mark, "@{11036}.json".
//
// Assets name each other by these paths, as config tables and action data name them, and one that leads
// nowhere stops the build. What the file holds depends on the asset's extension:
//
//   .prefab           an object with its children, as scenes and built-in templates have them. Its meshes are
//                     shapes (shape.h), and its materials are assets, or built-in shaders: {"shader": "Glow"}
//                       {"name": "Tent", "shape": ["cone 3 2 3 tan"], "components": [
//                         {"type": "MeshRenderer", "fields": {"sharedMaterials": ["Scenery/Canvas.mat"]}}]}
//   .engine           a whole scene in the same form: the children are its objects. This is how one takes the
//                     mesh of a model
//                       {"children": [{"name": "Tent", "placement": {"position": [0, 0, 5]}, "components": [
//                         {"type": "MeshRenderer", "fields": {
//                           "mesh": "Scenery/Tent.prefab", "sharedMaterials": ["Scenery/Canvas.mat"]}}]}]}
//   .mat              a shader of content/shaders/bundled.json with values for its properties. A colour is a
//                     name from the palette or four numbers; it and the texture tint the colours of the
//                     shape. "keywords" and "renderQueue" may follow
//                       {"shader": "Diffuse", "_Color": "tan", "_MainTex": "Scenery/Canvas.png"}
//   .png              one colour; or two, of which the second lies in soft patches, so many along each side
//                       {"width": 128, "height": 128, "color": "grass", "patches": "moss", "grain": 8}
//                     Or it is drawn, as a sprite is: {"width": 64, "height": 64, "drawing": ["disc 20 20
//                     gold"]}
//   .sprite           {"width": 32, "height": 32, "color": [1, 1, 1, 1]}
//   .folder           sprites that are drawn by lines and share a texture, as sprite_sheet.h tells
//                       {"Tick": {"width": 32, "height": 32, "drawing": ["line 5 -10 0 -2 -8 11 8 gold"]}}
//                     Others name one by a path, too: "GUI/Common.folder/Tick". A `spriteAssetKey` names
//                     the whole folder
//                     Beside the table of atlases, in Atlas/, it is an atlas: "Atlas/Shop.folder" gets an
//                     object, "Atlas/Shop.prefab", and its sprites get their rows in the table
//   .ttf              one of the two fonts that the client knows, {}. Its file is named MicrosoftYaHei, or
//                     MicrosoftYaHei_unicode
//   .ogg              {"length": 0.2}, in seconds
//   .anim             a clip, as animation_clip.h tells
//                       {"length": 1.2, "loops": true, "turn": {"tail": [0, 20]}}
//   .base.controller  clips, and the states that play them, as animator_states.h tells
//                       {"clips": [{"name": "stand", "length": 2, "loops": true}]}
//   .controller       a base controller, with other clips in place of some of its own
//                       {"controller": "Controllers/Human.base.controller", "clips": {"run": "Run.anim"}}
//   .shader           as a row of content/shaders/bundled.json, in whose bundle it lies
//                       {"look": "Lit", "colors": {"_Color": [1, 1, 1, 1]}, "textures": ["_MainTex"]}
//                     A row there may be "like" an earlier one, and replace some of its members
//   .json             an object that the client reads as a text. Its file ends in ".json.json"
//   .txt              a text, as it is. Its file has no ".json" at its end
//
// The fields of components that may name assets are listed in stripping.cpp. Any of them may also describe
// its asset in place. "mesh" may name an object in another template, "Scenery/Rocks.prefab/Big/Top". That one
// must have its mesh as a shape, and for a `SkinnedMeshRenderer` in one, too.
//
// The game's controls find some assets by keys, such as `spriteKey`. The content has a path there as
// anywhere else, and the builder puts the key in its place.
//
// content/manifests/storage.tsv lists the assets that are not stored as usual:
//
//   external          the client leaves the bundle among the files of the program
//   package           a material whose description lies in the first package, and in no bundle
//   description       a template whose references are described beside it. It gets them back once
//   assembleOnInst    likewise, but each copy gets them back, so nobody can take its materials or meshes
namespace builder {
constexpr const char* StoragesPath = "manifests/storage.tsv";
constexpr const char* ShadersPath = "shaders/bundled.json";

// Whether a path has the extension of one of the kinds above.
bool IsAssetPath(std::string_view path);
// The paths of all assets below these folders of the sources.
std::vector<std::string> ListAssets(const FileSet& sources, const std::vector<std::string>& folders,
                                    const TextTable& texts);

// The bundles of all assets below these folders of the sources, what the package has of them, and the main
// manifest, as files below the target. An asset replaces that of the same path in an earlier folder.
FileSet BuildAssets(const FileSet& sources, const std::vector<std::string>& folders, const TextTable& texts);
}  // namespace builder
