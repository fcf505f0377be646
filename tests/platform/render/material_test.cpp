/*
 * Checks how shaders are found by name in the built-in list and how materials read and keep their
 * values. The shader tests put a list of their own in place of the built-in one, while the
 * material tests look up Model and Glow without replacing it. A material answers with what is
 * stored on it, else with its shader's default, else with a fallback, and several tests destroy a
 * shader or a texture midway to see which of these remain.
 */
#include "platform/render/material.h"

#include "platform/scene/scene_object.h"
#include "support/allocations.h"
#include "support/built_in_text.h"
#include "support/near.h"
#include "support/world_test.h"

namespace platform {
namespace {
using test::Raises, testing::ElementsAre;

using Shaders = test::WorldTest;

void UseList(std::string_view json) { test::UseBuiltInText("shaders/built_in", json); }

TEST_F(Shaders, ComeFromTheBuiltInListOnceEach) {
  UseList(R"({"Plain": {}, "Rare": {"supported": false, "keywords": ["WET"], "textures": ["_Map"],
                                    "floats": {"_Depth": 2}}})");
  const Ref<Shader> rare = Shader::Find("Rare");
  EXPECT_FALSE(rare->isSupported);
  EXPECT_THAT(rare->keywords, ElementsAre("WET"));
  EXPECT_THAT(rare->GetProperties().ListStored(), ElementsAre("_Depth", "_Map"));
  // Upper and lower case count, and an unknown name gives an empty reference instead of raising.
  EXPECT_FALSE(Shader::Find("rare"));

  const size_t objects = Object::Count();
  Shader::WarmUpAll();
  // Rare exists since it was looked up, so warming up makes Plain alone: one more object.
  EXPECT_EQ(Object::Count(), objects + 1);
  EXPECT_EQ(Shader::Find("Rare"), rare);

  // The list must not hold on to a destroyed shader; the next look-up makes it anew.
  DestroyNow(rare);
  EXPECT_FALSE(rare);
  EXPECT_TRUE(Shader::Find("Rare"));
}

TEST_F(Shaders, ADamagedListRaises) {
  // The name that is asked for is not the damaged one. The look-up raises all the same, so a
  // mistake anywhere in the list comes to light early.
  UseList(R"({"Odd": {"colors": {"_Tint": 1}}})");
  EXPECT_THAT([] { Shader::Find("Other"); }, Raises("shaders/built_in: \"Odd\" describes no shader"));
  UseList("[]");
  EXPECT_THAT([] { Shader::Find("Other"); }, Raises("shaders/built_in: "));
}

struct Materials : test::WorldTest {
  const Ref<Material> material = Material::Create(Shader::Find("Model"));
};

TEST_F(Materials, ReadWhatIsStoredElseTheDefaultElseZero) {
  EXPECT_EQ(material->GetColor("_Color"), Color::White);
  EXPECT_EQ(material->GetFloat("_HighLight"), 1);
  // A default is read only as the kind it was declared as: the white of _Color is no number. The
  // scale of an unknown texture is 1, 1 rather than zero, which leaves its coordinates unchanged.
  EXPECT_EQ(material->GetFloat("_Color"), 0);
  EXPECT_EQ(material->GetColor("_Other"), Color::Clear);
  EXPECT_EQ(material->GetMatrix("_Other").columns[0], Vector4());
  EXPECT_EQ(material->GetTextureScale("_Other"), (Vector2{1, 1}));

  material->SetFloat("_HighLight", -2.75f);
  // This is 2^24 + 1, the first whole number that a float cannot hold. It comes back exact as an
  // int, so it is not stored as a float; read as one it is rounded to 16'777'216. The -2.75 above
  // is cut towards zero and gives -2, not -3.
  material->SetInt("_Count", 16'777'217);
  material->SetVector("_Color", {0, 1, 0, 0.5f});
  EXPECT_EQ(material->GetInt("_HighLight"), -2);
  EXPECT_EQ(material->GetInt("_Count"), 16'777'217);
  EXPECT_EQ(material->GetFloat("_Count"), 16'777'216);
  EXPECT_EQ(material->GetColor("_Color"), (Color{0, 1, 0, 0.5f}));
  // This asks the shader, not the store: _Count has a value but is not declared by Model.
  EXPECT_TRUE(material->HasProperty("_HighLight"));
  EXPECT_FALSE(material->HasProperty("_Count"));
}

TEST_F(Materials, ATextureItsOffsetAndItsScaleAreSetApart) {
  const Ref<Texture> texture = Texture::Create(4, 2);
  // The offset is set before there is a texture and outlives it, so neither setting nor losing the
  // texture may reset it.
  material->SetTextureOffset("_Map", {0.5f, 0});
  material->SetTexture("_Map", texture);
  material->SetTextureScale("_Map", {2, 3});
  EXPECT_EQ(material->GetTexture("_Map"), texture);

  DestroyNow(texture);
  EXPECT_FALSE(material->GetTexture("_Map"));
  EXPECT_EQ(material->GetTextureOffset("_Map"), (Vector2{0.5f, 0}));
  EXPECT_EQ(material->GetTextureScale("_Map"), (Vector2{2, 3}));
}

TEST_F(Materials, KeepWhatIsStoredWhenTheShaderChangesOrGoes) {
  material->SetFloat("_Thickness", 3);
  EXPECT_EQ(material->GetRenderQueue(), 2000);
  material->shader = Shader::Find("Glow");
  EXPECT_EQ(material->GetRenderQueue(), 3000);
  EXPECT_EQ(material->GetColor("_Color"), Color::White);

  // With the shader go its defaults, so _Color falls from white to clear, but the stored 3 stays.
  // A new material, in contrast, cannot be made without a shader.
  DestroyNow(material->shader);
  EXPECT_EQ(material->GetFloat("_Thickness"), 3);
  EXPECT_EQ(material->GetColor("_Color"), Color::Clear);
  EXPECT_FALSE(material->HasProperty("_Color"));
  EXPECT_THAT([&] { Material::Create(material->shader); }, Raises("without a shader"));
}

TEST_F(Materials, ACopyStartsAlikeAndGoesItsOwnWay) {
  material->SetFloat("_Thickness", 3);
  material->SetRenderQueue(10);
  for (const char* keyword : {"WET", "COLD"}) material->keywords.Set(keyword, true);
  const Ref<Material> copy = Material::Copy(*material);
  material->SetFloat("_Thickness", 4);
  material->keywords.Set("WET", false);

  EXPECT_EQ(copy->GetFloat("_Thickness"), 3);
  EXPECT_EQ(copy->GetFloat("_HighLight"), 1);
  EXPECT_EQ(copy->GetRenderQueue(), 10);
  EXPECT_TRUE(copy->keywords.IsOn("WET"));
  EXPECT_THAT(material->keywords.ListOn(), ElementsAre("COLD"));
  // The copy has taken an id of its own, and ids rise in the order in which objects are made.
  EXPECT_GT(SceneObject::Create("later")->GetInstanceId(), copy->GetInstanceId());
}

TEST_F(Materials, KnownNamesAllocateNothing) {
  const auto use = [&] {
    material->SetFloat("_ANumberWithALongName", material->GetFloat("_ANameThatIsNeverStored"));
    material->SetColor("_AColourWithALongName", material->GetColor("_Color"));
    material->SetTextureOffset("_ATextureWithALongName", {1, 1});
    for (const bool on : {true, false}) material->keywords.Set("A_KEYWORD_WITH_A_LONG_NAME", on);
  };
  // The first use may make room for the names and values. The second repeats the same calls and
  // must find all of it there.
  use();
  EXPECT_EQ(test::CountAllocations(use), 0u);
}
}  // namespace
}  // namespace platform
