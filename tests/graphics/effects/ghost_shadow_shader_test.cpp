/*
 * Checks that GhostShadowShader looks its shader up through the loader in place at first use and
 * then keeps it. OwnShaders makes a new shader for each request, so a second lookup would fail the
 * last comparison.
 */
#include "graphics/effects/ghost_shadow_shader.h"

#include "support/world_test.h"

namespace graphics {
namespace {
using namespace platform;

class OwnShaders final : public IShaderLoader {
 public:
  Ref<Shader> Find(std::string_view name) override { return Shader::Create(name, {}); }
};

using GhostShadows = test::WorldTest;

TEST_F(GhostShadows, TakeTheirShaderFromTheLoaderThatIsThereAtFirstUse) {
  a10001::LoadLocal();
  ShaderRuntime::Instance().loader = std::make_unique<OwnShaders>();
  const Ref<Shader> shader = GhostShadowShader::Instance()._shaderAfterImage;
  EXPECT_EQ(shader->name, "GhostShadow");
  ShaderRuntime::Instance().loader = std::make_unique<DefaultShaderLoader>();
  EXPECT_EQ(GhostShadowShader::Instance()._shaderAfterImage, shader);
}
}  // namespace
}  // namespace graphics
