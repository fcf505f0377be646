#pragma once

#include <string>
#include <string_view>

#include "engine/start/game/service_hooks.h"
#include "platform/ui/canvas.h"
#include "support/assets_test.h"
#include "support/script_test.h"
#include "ui/atlas/game_atlas_utils.h"
#include "ui/controls/image_wrapper.h"

namespace ui {
// Two atlases. The table, which nobody has asked for yet, tells where their sprites lie in frames of 40 x 20
// pixels.
class AtlasTest : public test::ScriptTest {
 protected:
  using Assets = test::AssetsTest;

  AtlasTest() {
    using platform::BundleWriter;
    engine::SetControlHooks();
    Assets::Start({{"Table.u"}, {"Herbs.folder.u"}, {"Herbs.prefab.u"}, {"Mist.folder.u"}, {"Mist.prefab.u"}},
                  {{GameAtlasUtils::Instance().ATLAS_JSON_PATH, {"Table.u"}},
                   {"Herbs.prefab", {"Herbs.folder.u", "Herbs.prefab.u"}},
                   {"Mist.prefab", {"Mist.folder.u", "Mist.prefab.u"}}});
    Assets::PutText("Table.u", R"({
      "Leaf": ["Herbs.prefab", "0", "0", "40", "20", "40", "20"],
      "Root": ["Herbs.prefab", "10", "5", "20", "5", "40", "20"],
      "Seed": ["Herbs.prefab", "0", "0", "40", "20", "40", "20"],
      "Unpainted": ["Herbs.prefab", "0", "0", "40", "20", "40", "20"],
      "Cloud": ["Mist.prefab", "0", "0", "40", "20", "40", "20"],
      "Ghost": ["Lost.prefab", "0", "0", "40", "20", "40", "20"]})");
    Assets::Put(
        "Herbs.folder.u",
        BundleWriter().Add("Leaf", "sprite", "{}").Add("Root", "sprite", "{}").Add("Seed", "sprite", "{}"));
    Assets::Put("Herbs.prefab.u", BundleWriter().Add("Herbs", "template", R"({"components": [
          {"type": "ImageWrapper", "fields": {"spriteKeyTemplate": "Herbs${0}.u", "color": [1, 0, 0, 0.5]}}]})"));
    Assets::Put("Mist.folder.u", BundleWriter().Add("Cloud", "sprite", "{}"));
    Assets::Put("Mist.prefab.u", BundleWriter().Add("Mist", "template", R"({"active": false, "components": [
          {"type": "ImageWrapper", "fields": {"spriteKeyTemplate": "Mist${0}.u"}}]})"));
  }

  // Lets table and atlas come, one after the other.
  static void Arrive() {
    for (int frame = 0; frame < 10; ++frame) {
      Settle();
      Step();
    }
  }
  // The sprite that one sees on the object; empty if there is none.
  static std::string ShownIn(const platform::SceneObject& object) {
    const platform::Ref<ImageWrapper> image = object.GetInChildren<ImageWrapper>();
    const platform::Ref<platform::Sprite> sprite = image ? image->GetSprite() : nullptr;
    return sprite ? sprite->name : "";
  }
  static void StepUntil(const platform::SceneObject& object, std::string_view sprite) {
    for (int frame = 0; frame < 10 && ShownIn(object) != sprite; ++frame) Step();
  }
  static std::vector<std::string> WatchFrames(const platform::SceneObject& object, int count) {
    std::vector<std::string> shown;
    for (int frame = 0; frame < count; ++frame) {
      Step();
      shown.push_back(ShownIn(object));
    }
    return shown;
  }

  const platform::Ref<platform::Canvas> canvas =
      platform::SceneObject::Create("canvas")->Add<platform::Canvas>();
};
}  // namespace ui
