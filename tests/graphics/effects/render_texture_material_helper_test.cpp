/*
 * Follows a scene picture from the loader in the helper's shared state onto the renderer's
 * material. Enabling the helper fetches the picture, and a later frame puts it on a material that
 * has been swapped in meanwhile.
 */
#include "graphics/effects/render_texture_material_helper.h"

#include "graphics/effects/material_test.h"
#include "graphics/effects/scene_picture.h"

namespace graphics {
namespace {
using namespace platform;

using PicturesOnMaterials = test::MaterialTest;

TEST_F(PicturesOnMaterials, ComeWheneverTheHelperIsEnabledAndOutliveIt) {
  const Ref<Material> glass = MakeMaterial({"_SceneTex"});
  renderer->SetSharedMaterial(glass);
  const Ref<RenderTextureMaterialHelper> helper = thing->Add<RenderTextureMaterialHelper>();
  // Adding the helper enables it, and this message needs the shared state to have no loader yet.
  EXPECT_THAT(TakeLog(), test::Lines("curRTLoader is null!"));
  const auto enableWith = [&](Ref<RenderTexture> picture) {
    RenderTextureMaterialHelper::Shared().curRTLoader = std::make_unique<test::ScenePicture>(picture);
    // The loader has to be in place before the helper is enabled again, as that is when it is
    // asked.
    helper->SetEnabled(false);
    helper->SetEnabled(true);
    return renderer->GetSharedMaterial()->GetTexture("_SceneTex");
  };
  EXPECT_EQ(enableWith(nullptr), nullptr);
  EXPECT_THAT(TakeLog(), test::Lines("RenderTexture is null!"));

  const Ref<RenderTexture> picture = RenderTexture::Create(2, 2);
  EXPECT_EQ(enableWith(picture), picture);
  // The picture went to the renderer's own material, not to the one handed in.
  EXPECT_EQ(glass->GetTexture("_SceneTex"), nullptr);
  renderer->SetSharedMaterial(MakeMaterial({}));
  EXPECT_EQ(enableWith(picture), nullptr) << "not every material shows the scene";
  renderer->SetSharedMaterial(glass);
  Step();
  EXPECT_EQ(renderer->GetSharedMaterial()->GetTexture("_SceneTex"), picture) << "but this one does";

  DestroyNow(helper);
  EXPECT_TRUE(RenderTextureMaterialHelper::Shared().curRTLoader) << "the next one needs it";
}
}  // namespace
}  // namespace graphics
