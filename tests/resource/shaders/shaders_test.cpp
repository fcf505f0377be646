/*
 * Checks which shader a name leads to, before and after a bundle with shaders is loaded. On the
 * client the bundle's Model wins over the built-in one, and in the editor it is the other way
 * round. LoadBundle has to run before Boss can be found. The last test covers the hook that gives
 * the picture of the screen.
 */
#include "platform/core/device.h"
#include "resource/shaders/render_texture_loader.h"
#include "resource/shaders/shader_runtime_loader.h"
#include "support/assets_test.h"

namespace {
using namespace platform;
using test::Lines, test::Raises;

class ShaderLoaders : public test::AssetsTest {
 protected:
  void LoadBundle() {
    Put("Shader.folder.u",
        BundleWriter().Add("Boss", "shader", "{}").Add("Model", "shader", R"({"renderQueue": 2500})"));
    Start({{"Shader.folder.u", 8}}, {{"shaders", {"Shader.folder.u"}}});
    Pool().PreloadAsset({"shaders"}, {});
    Finish();
  }

  IShaderLoader& Loader() { return *ShaderRuntime::Instance().loader; }
};

TEST_F(ShaderLoaders, FindBuiltInShadersAndThenThoseOfTheBundle) {
  EXPECT_EQ(Loader().Find("Model"), Shader::Find("Model"));
  EXPECT_FALSE(Loader().Find("Boss"));

  LoadBundle();
  ShaderRuntime::Instance().loader = std::make_unique<ShaderRuntimeLoader>();
  EXPECT_EQ(Loader().Find("Boss")->name, "Boss");
  // Folders, with either kind of slash, and the ending don't count, so this path leads to the same
  // shader as plain "Boss".
  EXPECT_EQ(Loader().Find("Vorn/Creatures\\Boss.shader"), Loader().Find("Boss"));
  EXPECT_EQ(Loader().Find("Model")->renderQueue, 2500);
  EXPECT_FALSE(Loader().Find("Ghost"));
  EXPECT_THAT(TakeLog(), Lines("Shader Find Error:Shader$Ghost.u"));

  ShaderRuntimeLoader::Warmup();
  // The check above has emptied the log, so these lines come from Warmup alone.
  const std::vector<std::string> missing = TakeLog();
  EXPECT_EQ(missing.size(), 31u) << "all but Boss";
  EXPECT_THAT(missing.at(0), testing::HasSubstr("Shader$FakeShadow.u"));
}

TEST_F(ShaderLoaders, PreferBuiltInShadersInTheEditor) {
  client.options.platform = static_cast<int32_t>(RuntimePlatform::WindowsEditor);
  Restart();
  LoadBundle();
  // Both Models exist here. The built-in one wins and is logged, while Boss still comes from the
  // bundle.
  EXPECT_EQ(ShaderRuntimeLoader().Find("Model"), Shader::Find("Model"));
  EXPECT_EQ(ShaderRuntimeLoader().Find("Boss")->name, "Boss");
  EXPECT_THAT(TakeLog(), Lines("Shader replace in editor:Model"));
}

Ref<RenderTexture> GiveScreen() { return RenderTexture::Create(4, 2); }

TEST_F(ShaderLoaders, TakeThePictureOfTheScreenFromTheCamera) {
  RenderTextureRuntimeLoader loader;
  // With nothing set, the hook raises an error that carries its own name.
  EXPECT_THAT([&] { loader.LoadRenderTexture(); }, Raises("CameraRTManager.GetMainCameraOneShotRT"));
  RenderTextureRuntimeLoader::GetMainCameraOneShotRT.Set<&GiveScreen>();
  EXPECT_EQ(loader.LoadRenderTexture()->width, 4);
}
}  // namespace
