#include "resource/loader/active_objects.h"

#include "platform/assets/asset_kinds.h"
#include "platform/assets/bundle.h"
#include "platform/assets/text_asset.h"
#include "platform/render/material.h"
#include "resource/loader/loader_test.h"
#include "resource/pool/asset_status.h"
#include "support/images.h"

namespace {
using namespace platform;
using test::Lines;

class ActiveObjectsTest : public test::LoaderTest {
 protected:
  static ActiveObjects& Active() { return ActiveObjects::Instance(); }
  static Ref<Object> Find(std::string_view key) { return Pool().GetAssemblyObject(key); }
  static std::string NameOf(Ref<Object> object) { return object ? platform::NameOf(object) : "none"; }
};

TEST_F(ActiveObjectsTest, AnAdvancedAssetIsMadeAtItsFirstLookup) {
  Put("Set.advanced.u",
      BundleWriter()
          .AddText("ab_desc", "Plain\nLamp_shadow\nBad\nMissing")
          .AddText("Plain", "")
          .AddText("Lamp_shadow", R"({"type":"material","shader":"Model","propertyList":[]})")
          .Add("Bad", "sprite", R"({"width":0})"));
  Start({{"Set.advanced.u", BriefOpen}});
  LoadBundle("Set.advanced.u");
  Step();
  const size_t objects = Object::Count();
  EXPECT_EQ(NameOf(Find("Set$Plain.u")), "Plain");
  EXPECT_EQ(Find("Set$Plain.u"), Find("Set$Plain.u"));
  EXPECT_EQ(Object::Count(), objects + 1);
  EXPECT_TRUE(Active().GetShadowJsonData("Set$Lamp_shadow.u").Contains("shader"));
  EXPECT_EQ(NameOf(Find("Set$Lamp_shadow.u").As<Material>()), "Lamp");
  EXPECT_FALSE(Find("Set$Bad.u") || Find("Set$Missing.u"));
  EXPECT_THAT(TakeLog(), Lines("\"Bad\"", "\"Missing\""));

  Pool().Release("Set.advanced.u");
  EXPECT_FALSE(AssetStatus::IsActiveObject("Set$Plain.u") || AssetStatus::IsActiveObject("Set$Missing.u"));
}

TEST_F(ActiveObjectsTest, ShadersComeFromTheirBundleOrAreBuiltIn) {
  const std::string bundle = "Shader.folder.u";
  Put(bundle, BundleWriter()
                  .Add("Frost", "shader", "{}")
                  .Add("Late", "shader", "{}")
                  .AddTexture("Default-Particle", test::Png(4, 4)));
  Start({{bundle, BriefOpen}});
  EXPECT_FALSE(Active().GetActiveShader("Shader$Frost.u") || Active().GetDefaultParticleTexture());

  LoadBundle(bundle);
  EXPECT_EQ(NameOf(Active().GetActiveShader("Shader$Frost.u")), "Frost");
  EXPECT_EQ(Active().GetActiveShader("Shader$Frost.u"), Active().GetActiveShader("Shader$Frost.u"));
  EXPECT_EQ(Active().GetActiveShader("Shader$Model.u"), Shader::Find("Model"));
  EXPECT_EQ(NameOf(Active().GetDefaultParticleTexture()), "Default-Particle");

  // Released, it stays open, and its shaders stay.
  Pool().Release(bundle);
  EXPECT_THAT(TakeLog(), Lines("Key [Frost] not found in ActiveObjectDict !!"));
  EXPECT_EQ(NameOf(Active().GetActiveShader("Shader$Frost.u")), "Frost");
  EXPECT_EQ(NameOf(Active().GetActiveShader("Shader$Late.u")), "Late");
  LoadBundle(bundle);
  EXPECT_EQ(platform::Bundle::CountOpen(), 1u);
  EXPECT_EQ(NameOf(Active().GetActiveShader("Shader$Frost.u")), "Frost");
  Pool().Release(bundle);  // this time it has listed none
}

TEST_F(ActiveObjectsTest, AnObjectEndsWithTheLastOfItsKeys) {
  const std::string model = "Tent.u", description = "Tent_shadow.u";
  Put(model, BundleWriter().Add("Tent", "template", "{}"));
  PutText(description, R"({"type":"prefab","prefab":"Tent.u","settings":{}})");
  Start({{model, Brief}, {description, Brief}});
  for (const auto& [first, second] : {std::pair(model, description), {description, model}}) {
    const Ref<Object> tent = Get(model);
    EXPECT_EQ(Get(description), tent);
    Pool().Release(first);
    EXPECT_TRUE(tent);
    Pool().Release(second);
    EXPECT_FALSE(tent);
  }
}

TEST_F(ActiveObjectsTest, WhatIsMissingOrDamagedCostsALine) {
  PutText("Bad_shadow.u", "{");
  PutText("List_shadow.u", "[]");
  Start({{"Bad_shadow.u", Brief}, {"List_shadow.u", Brief}});
  for (const std::string path : {"Bad_shadow.u", "List_shadow.u"}) {
    LoadBundle(path);
    EXPECT_EQ(Active().GetShadowJsonData(path), Map());
    EXPECT_THAT(TakeLog(), Lines(path));
    EXPECT_FALSE(Find(path));
    EXPECT_THAT(TakeLog(), Lines("the description " + path + " is damaged"));
    EXPECT_FALSE(Find(path));  // this was told
    Pool().Release(path);
    EXPECT_FALSE(Find(path));
    EXPECT_THAT(TakeLog(), Lines("not found"));
  }
  EXPECT_FALSE(Find("") || Find("Other.u") || Find("Other.u"));
  EXPECT_EQ(Active().GetShadowJsonData("Other.u"), Map());
  EXPECT_THAT(TakeLog(), Lines("can not by null or empty", "not found!! physicalPath: Other.u", "Other.u"));
}
}  // namespace
