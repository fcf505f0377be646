/*
 * Checks what AssetAssembler::Parse does to an object for each kind of asset key and its tokens.
 * The fixture files named assets in ActiveObjects, where the tokens find them. The test builds a
 * fresh object from JSON for each case, describes it as text lines before and after the call, and
 * compares only the lines that are new, together with the log. Named and Line make those texts
 * short enough to be written by hand in the table.
 */
#include "resource/assembly/asset_assembler.h"

#include "foundation/text/json_text.h"
#include "foundation/text/text_utils.h"
#include "platform/animation/avatar.h"
#include "platform/animation/override_controller.h"
#include "platform/assets/asset_kinds.h"
#include "platform/render/material.h"
#include "platform/render/mesh.h"
#include "platform/render/sprite.h"
#include "platform/scene/description.h"
#include "platform/types/type_registry.h"
#include "resource/assembly/lightmap_uv_assembler.h"
#include "resource/loader/active_objects.h"
#include "resource/pool/animator_proxy.h"
#include "support/game_test.h"

namespace test {
namespace {
using namespace platform;
using Texts = std::vector<std::string>;

// A saved value with the names of the assets in it.
Value Named(const Value& value) {
  // A null reference becomes an empty text, as does a missing value below, so a cleared field
  // reads "controller " with nothing behind the space.
  if (const auto* asset = value.GetIf<Ref<Object>>()) return *asset ? NameOf(*asset) : "";
  if (const List* list = value.GetIf<List>()) {
    List named;
    for (const Value& item : *list) named.push_back(Named(item));
    return named;
  }
  if (const Map* map = value.GetIf<Map>()) {
    Map named;
    for (const auto& [key, item] : *map) named.Add(key, Named(item));
    return named;
  }
  if (value.GetIf<Vector3>()) return value.Describe();
  return value.IsNone() ? Value("") : value;
}

// All quotes are dropped, so the JSON ["Model","",""] becomes [Model,,] in the expected lines.
std::string Line(const std::string& name, const Value& value) {
  return name + ' ' + foundation::ReplaceAll(foundation::JsonText(value), "\"", "");
}

// The components of an object and their saved fields, a line for each. A record has one for each member.
Texts Describe(const SceneObject& object) {
  Texts lines;
  for (const Ref<Component>& component : object.GetAllInChildren<Component>(true)) {
    const Type& type = TypeRegistry::Instance().Of(*component);
    // The type name has a line of its own, which is how an added component such as AnimatorProxy
    // shows among the changes.
    lines.push_back(type.name);
    for (const Property* field : type.AllProperties()) {
      if (!field->isSaved) continue;
      const Value value = Named(field->Get(component.Get()));
      // Only the outermost map is split, and the field's own name is lost: "transition" gives a
      // line for "mode" and one for "sprites", while the map within "sprites" stays on its line.
      if (const Map* record = value.GetIf<Map>()) {
        for (const auto& [member, part] : *record) lines.push_back(Line(member, part));
      } else {
        lines.push_back(Line(field->name, value));
      }
    }
  }
  return lines;
}

// All that the tokens of the tests name is filed under its own name.
class AssetAssemblers : public GameTest {
 protected:
  AssetAssemblers() {
    File(Mesh::Create("Rock", {}));
    File(Material::Create(Shader::Find("Model")));
    for (const char* sprite : {"Lit", "Down"}) File(Sprite::FromDescription({.name = sprite}));
    File("Grass", Texture::Create(1, 1));
    File("Bumps", Texture::Create(1, 1));
    // A cube texture is filed to be refused: the Terrain case names it for a layer and expects
    // that layer's texture to be empty.
    File("Sky", Texture::Create(1, 1, TextureKind::Cube));
    File(AnimationClip::FromDescription({.name = "Wave"}));
    File(AnimatorController::FromDescription({.name = "Moves", .clips = {}}));
    // The override controller is made without a name and gets "Hero" from File.
    File("Hero", OverrideController::Create(nullptr));
    // Tree has no Animator, so the case that takes an avatar from it expects an empty one.
    File(MakeTemplate(R"({"name": "Tree"})"));
    // The parts differ in what bears their mesh. Post has two, so a MeshCollider entry must pick
    // Hull from the collider and not Wood. Pane has only a renderer, whose Glass serves a collider
    // as well. Cape is skinned: MeshFilter takes its Cloth, but MeshCollider reports it as not
    // found. Pane lies below Hall and is found both by "Hall/Pane" and by "Pane" alone.
    File(MakeTemplate(
        R"({"name": "House", "components": [{"type": "Animator", "fields": {"avatar": {"name": "Man"}}}],
      "children": [
        {"name": "Hall", "children": [
          {"name": "Pane", "components": [{"type": "MeshRenderer", "fields": {"mesh": {"name": "Glass"}}}]}]},
        {"name": "Cape", "components": [{"type": "SkinnedMeshRenderer", "fields": {"mesh": {"name": "Cloth"}}}]},
        {"name": "Post", "components": [
          {"type": "MeshRenderer", "fields": {"mesh": {"name": "Wood"}}},
          {"type": "MeshCollider", "fields": {"mesh": {"name": "Hull"}}}]}]})"));
    // The LightmapUV cases expect index 1 for "second" and 0 for "unknown", which is not set here.
    LightmapUVAssembler::Instance().LightmapIndex.Set("second", 1);
  }

  // The asset is renamed first, so that the name seen in a described field is also the key that a
  // token uses.
  static void File(std::string_view name, Ref<Object> asset) {
    Rename(asset, name);
    ActiveObjects::Instance().Add(name, asset);
  }
  static void File(Ref<Object> asset) { File(NameOf(asset), asset); }
};

TEST_F(AssetAssemblers, PutBackWhatTheTokensName) {
  // Both fields start with "Old", so that replacing them, clearing them and leaving them alone
  // give three different results.
  const std::string animator =
      R"({"type": "Animator", "fields": {"controller": {"name": "Old"}, "avatar": {"name": "Old"}}})";
  // The type starts at 2 so that the fallback for a text that is no number, "much", shows as 0. If
  // the clip is missing or its token is empty, the 2 has to stay, although the token says 1.
  const std::string player =
      R"({"type": "LegacyAnimation", "fields": {"clips": [{"name": "Wave"}], "cullingType": 2}})";
  const std::string rigid = R"({"type": "MeshRenderer"})";
  const std::string collider = R"({"type": "MeshCollider"})";
  const std::string skinned = R"({"type": "SkinnedMeshRenderer"})";
  const std::string particles = R"({"type": "ParticleRenderer", "fields": {"meshes": [{"name": "Old"}]}})";
  // A layer token has the parts texture, tile size, tile offset, metallic with smoothness, and
  // normal map, parted by semicolons. "Grass;2,3;0.5,0;0.25,0.75;Bumps" thus gives size 2 by 3,
  // offset 0.5 and 0, metallic 0.25 and smoothness 0.75. The last part may be left out, as the
  // second layer does, and one more semicolon at the end is accepted.
  const std::string terrain = R"({"type": "Terrain"})";
  const std::string button = R"({"type": "Button"})";
  // Sprites are set only on a button whose transition has this mode. The plain button above gets
  // the same tokens and must not change.
  const std::string pictured = R"({"type": "Button", "fields": {"transition": {"mode": "Sprites"}}})";
  // A case without a log expects silence, since the log is compared for every case.
  const struct {
    std::string component;  // of the object before
    std::string key;
    Texts tokens;
    Texts changes;  // the lines that are new afterwards
    Texts log = {};
  } cases[] = {
      {animator, "AnimatorController", {"Hero", "House"}, {"controller Hero", "avatar Man", "AnimatorProxy"}},
      {animator, "AnimatorController", {"Moves", "Tree"}, {"controller ", "avatar ", "AnimatorProxy"}},
      {animator, "AnimatorController", {"", ""}, {"AnimatorProxy"}},
      {animator + R"(, {"type": "AnimatorProxy"})", "AnimatorController", {"", ""}, {}},
      {rigid, "AnimatorController", {"Hero", "House"}, {}},
      {player, "Animation", {"Wave", "much"}, {"defaultClip Wave", "cullingType 0"}},
      {player, "Animation", {"Run", "1"}, {}, {"ActiveObject not found!! physicalPath: Run"}},
      {player, "Animation", {"", "1"}, {}},
      {rigid, "MeshFilter", {"Rock", "Gate"}, {"mesh Rock"}},
      {rigid, "MeshFilter", {"House", "Hall/Pane"}, {"mesh Glass"}},
      {rigid, "MeshFilter", {"House", "Pane"}, {"mesh Glass"}},
      {rigid, "MeshFilter", {"House", "Cape"}, {"mesh Cloth"}},
      {rigid, "MeshFilter", {"House", "Gate"}, {}, {"Mesh Gate not found in House!"}},
      {rigid, "MeshFilter", {"Grass", "Gate"}, {}, {"Mesh Gate not found in Grass!"}},
      {collider, "MeshCollider", {"House", "Post"}, {"mesh Hull"}},
      {collider, "MeshCollider", {"House", "Pane"}, {"mesh Glass"}},
      {collider, "MeshCollider", {"House", "Cape"}, {}, {"Mesh Cape not found in House!"}},
      {rigid, "Renderer", {"MeshRenderer", "Model", "Grass", ""}, {"sharedMaterials [Model,,]"}},
      {rigid, "Renderer", {"SkinnedMeshRenderer", "Model"}, {}},
      {skinned, "SkinnedMeshRenderer", {"House", "Cape"}, {"mesh Cloth"}},
      {skinned, "SkinnedMeshRenderer", {"House", "Pane"}, {}},
      {particles,
       "ParticleSystemRenderer",
       {"House", "Post", "House", "Cape", "Rock", ""},
       {"meshes [Wood]"}},
      {terrain,
       "Terrain",
       {"Grass;2,3;0.5,0;0.25,0.75;Bumps", "Sky;1,1;0,0;0,0", ";1,1;0,0;0,0;Bumps;"},
       {"layers "
        "[{texture:Grass,normalMap:Bumps,tileSize:{x:2,y:3},tileOffset:{x:0.5,y:0},metallic:0.25,smoothness:"
        "0.75},"
        "{texture:,normalMap:,tileSize:{x:1,y:1},tileOffset:{x:0,y:0},metallic:0,smoothness:0},"
        "{texture:,normalMap:,tileSize:{x:1,y:1},tileOffset:{x:0,y:0},metallic:0,smoothness:0}]"}},
      {pictured,
       "Selectable",
       {"Button", "Lit", "Down", ""},
       {"sprites {normal:,highlighted:Lit,pressed:Down,disabled:}"}},
      {button, "Selectable", {"Button", "Lit", "Down", ""}, {}},
      {rigid, "Selectable", {"Button", "Lit", "Down", ""}, {}, {"selectable == null in Thing"}},
      {rigid,
       "LightmapUV",
       {"render", "second", "5", "6", "7", "8"},
       {"lightmapIndex 1", "x 5", "y 6", "z 7", "w 8"}},
      {terrain, "LightmapUV", {"terrain", "unknown", "1", "1", "0", "0"}, {"lightmapIndex 0"}},
      {rigid,
       "LightmapUV",
       {"render", "second", "1", "2", "3"},
       {},
       {"LightmapUV tokens.Length not equals 6, value: 5"}},
      {rigid, "LightmapUV", {"sky", "second", "1", "2", "3", "4"}, {}, {"LightmapUV unknown type: sky"}},
  };
  // Each case has its own object, but the filed assets are shared by all, so a case must not alter
  // them.
  for (const auto& [component, key, tokens, changes, log] : cases) {
    const Ref<SceneObject> object = MakeTemplate(R"({"name": "Thing", "components": [)" + component + "]}");
    const Texts before = Describe(*object);
    AssetAssembler::Parse(*object, key, tokens);
    Texts after = Describe(*object);
    // A line is dropped if it stood anywhere in the earlier description. For the first case
    // "controller Old" has become "controller Hero", which stays, while the line "Animator" goes.
    // Lines that vanished are not noticed.
    std::erase_if(after, [&](const std::string& line) { return std::ranges::count(before, line) > 0; });
    const std::string what = key + ' ' + testing::PrintToString(tokens) + " on " + component;
    EXPECT_EQ(after, changes) << what;
    // The comparison can't see a second proxy where one existed before, because its line would be
    // erased as old. Hence the count.
    EXPECT_LE(object->GetAllInChildren<AnimatorProxy>(true).size(), 1u) << what;
    // Taking the log here also keeps one case's messages out of the next.
    EXPECT_EQ(TakeLog(), log) << what;
  }
}
}  // namespace
}  // namespace test
