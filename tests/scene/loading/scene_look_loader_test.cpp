/*
 * Shows lists of light maps and checks how they are paired into entries by their names. Each case
 * runs the same round: ShowLightmaps, wait, compare, LeaveScene. The flag for finished light maps
 * has to follow along, and no bundle may stay held after leaving.
 */
#include "scene/loading/scene_look_loader.h"

#include "foundation/text/text_utils.h"
#include "platform/render/scene_look.h"
#include "resource/delay/delayed_lightmap_uv_assembler.h"
#include "resource/pool/asset_status.h"
#include "scene/loading/scenes_test.h"

namespace {
using namespace platform;

using Lightmaps = test::SceneAssetsTest;

// "color+direction" of each entry, with "-" for none.
std::string Describe() {
  std::string text;
  const auto name = [](const Ref<Texture>& texture) { return texture ? texture->name : "-"; };
  for (const auto& [color, direction] : SceneLook::Instance().lightmaps)
    text += fmt::format("{}+{} ", name(color), name(direction));
  return text;
}

TEST_F(Lightmaps, FindTheirEntriesByTheirNames) {
  // A light and a dir with the same stem share an entry, and entries stand in the order in which
  // their stems first come. In the second case Map-1 has both textures and Map-0, named between
  // them, has a color only. A missing texture leaves its half empty.
  const struct {
    const char* names;  // one that begins with "no" is missing
    const char* entries;
  } cases[] = {
      {"Map-0_light Map-0_dir", "Map-0_light+Map-0_dir "},
      {"Map-1_light Map-0_light Map-1_dir", "Map-1_light+Map-1_dir Map-0_light+- "},
      {"Map_light Map-10_light", "Map-10_light+- "},
      {"no_light Map-2_dir", "-+Map-2_dir "},
      {"light3 dir4", "-+- -+- "},
      {"", ""},
  };
  for (const std::string name : {"Map-0_light", "Map-0_dir", "Map-1_light", "Map-1_dir", "Map_light",
                                 "Map-10_light", "Map-2_dir", "light3", "dir4"}) {
    Add(fmt::format("Maps/{}.png", name), name, "cube texture", R"({"width": 4})");
  }
  StartPool();

  SceneLookLoader& look = SceneLookLoader::Instance();
  // A reference, so that each check below reads the flag as it is then.
  const bool& isFinished = DelayedLightmapUVAssembler::Shared().LoadLightmapFinished;
  for (const auto& [names, entries] : cases) {
    SCOPED_TRACE(names);
    AssetSlot::Paths paths;
    for (const std::string_view name : foundation::Split(names, ' ')) {
      // Without this an empty text could give a path to nothing, and the last case needs an empty
      // list.
      if (!name.empty()) paths.push_back(fmt::format("Maps/{}.png", name));
    }
    look.ShowLightmaps(paths);
    // With nothing to load, the light maps are finished at once.
    EXPECT_EQ(isFinished, paths.empty());
    Arrive();
    EXPECT_TRUE(isFinished);
    EXPECT_EQ(Describe(), entries);
    look.LeaveScene();
    EXPECT_FALSE(isFinished);
    EXPECT_EQ(Describe(), "");
    EXPECT_TRUE(AssetStatus::GetAssetReferenceCountDict().empty());
  }
  EXPECT_THAT(TakeLog(), test::Lines("Maps/no_light.png"));
}
}  // namespace
