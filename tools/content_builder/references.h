#pragma once

#include <map>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "platform/data/value.h"
#include "tools/content_builder/shape.h"
#include "tools/content_builder/text_table.h"

namespace builder {
constexpr std::string_view SpriteFolderExtension = ".folder";
constexpr std::string_view FontExtension = ".ttf";
// The client knows two fonts by their names. The other one's is the start of this.
constexpr std::string_view UnicodeFontName = "MicrosoftYaHei_unicode", PlainFontName = "MicrosoftYaHei";

// All assets of one version, as others find them.
struct AssetIndex {
  struct Entry {
    std::string_view extension;
    std::string bundle;          // its physical path
    platform::Map members = {};  // of its file; none of a plain text
  };

  const TextTable& texts;
  std::map<std::string, Entry, std::less<>> assets = {};  // by their paths
  platform::Map shaders = {};                             // the descriptions of the shader bundle, by name
};

// Finds what one asset names, and notes which bundles it needs for that.
class References {
 public:
  explicit References(const AssetIndex& index) : index(index) {}

  // All of these give the name by which the client finds an asset once it is loaded. They raise for what
  // leads nowhere, and for another kind of asset. An empty path stays empty. A sprite may also lie in a
  // folder, "GUI/Common.folder/Frame".
  std::string To(std::string_view path, std::string_view extension);
  // To all sprites of a folder. "{0}" stands for the name of one.
  std::string ToSpritesIn(std::string_view folder);
  // To the asset that has them all.
  std::string ToSpriteAsset(std::string_view folder);
  // Gives also the object that has the mesh: "Scenery/Rocks.prefab/Big/Top" is that of "Big/Top" in the
  // template.
  std::pair<std::string, std::string> ToMesh(std::string_view path, bool isSkinned);
  // The description of the template at that path, or of an object in it: "Scenery/Rocks.prefab/Big/Top".
  // Raises if there is none.
  const platform::Map& NodeAt(std::string_view path) const;
  Nodes GetNodes() const {
    return [this](std::string_view path) -> const platform::Map& { return NodeAt(path); };
  }
  // To a base controller, which must have the clips that others replace.
  std::string ToController(std::string_view path, const platform::Map& clips);
  std::string ToFont(std::string_view path);
  // To a template with a set of fonts for rich texts. A material that is named must be in the set.
  std::string ToFontSet(std::string_view path, std::string_view material);
  // Takes also one of the client's two default materials.
  std::string ToMaterial(std::string_view path);
  std::string ToShader(std::string_view name);

  const platform::Map& DescriptionOf(std::string_view shader) const;
  const std::string& Text(std::string_view id) const { return index.texts.Get(id); }

  std::vector<std::string> bundles;

 private:
  std::string ToSpriteIn(std::string_view folder, std::string_view sprite);

  const AssetIndex& index;
};
}  // namespace builder
