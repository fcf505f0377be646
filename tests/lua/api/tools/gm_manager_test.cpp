#include "lua/api/tools/gm_manager.h"

#include "act/actor/act_actor.h"
#include "foundation/text/enum_name.h"
#include "graphics/post_effect_recorder.h"
#include "platform/core/clock.h"
#include "platform/core/debug_lines.h"
#include "platform/physics/mesh_collider.h"
#include "platform/physics/terrain_collider.h"
#include "platform/render/mesh_renderer.h"
#include "platform/script/script_loop.h"
#include "scene/path/find_path_manager.h"
#include "support/ground.h"
#include "view/camera/camera_manager.h"
#include "world/player/players_test.h"

namespace {
using namespace platform;
using testing::ElementsAre, testing::IsEmpty;

// The player in a small town, before the main camera.
struct Commands : world::PlayersTest {
  Commands() {
    CameraManager::GetInstance().SetMapCameraArgs(1);
    Dress(Enter(), Guard);
  }

  static void Run(std::string_view line) { GMManager::GetInstance().ProcessCommand(line); }

  static Ref<MeshRenderer> Build(std::string_view name, Ref<SceneObject> parent, std::string_view material) {
    const Ref<MeshRenderer> renderer = SceneObject::Create(name, parent)->Add<MeshRenderer>();
    Geometry corner{{}, {{0, 1, 2}}};
    for (const Vector3 place : {Vector3::Zero, Vector3::Right, Vector3::Up})
      corner.vertices.push_back({place, {}, {}});
    renderer->mesh = Mesh::Create(name, corner);
    if (material.empty()) return renderer;
    const Ref<Material> paint = Material::Create(Shader::Create("plain", {}));
    paint->name = material;
    renderer->SetSharedMaterial(paint);
    return renderer;
  }

  const Ref<SceneObject> town = SceneObject::Create("town");
};

TEST_F(Commands, TakeTheirWordsOrFail) {
  // A "w" is any word, and an "n" a number.
  constexpr std::pair<std::string_view, std::string_view> Commands[] = {
      {"clayer", "ww"},    {"cshadow", "w"},      {"cuiroot", "w"},      {"cuicamera", "w"},
      {"sobj", "ww"},      {"sbobj", "w"},        {"sbobj2", "w"},       {"clearcollider", "w"},
      {"cmaterials", "w"}, {"cluab", ""},         {"cmono", "ww"},       {"timescale", "nn"},
      {"tpath", "nnnn"},   {"blockmap", ""},      {"radialblur", "nnn"}, {"warmup", ""},
      {"unload", ""},      {"testba", ""},        {"console", ""},       {"ctestt", "w"},
      {"fps", ""},         {"udp", ""},           {"recordanims", ""},   {"devlog", ""},
      {"send", "www"},     {"screendark", "www"}, {"block", "ww"},
  };
  for (const auto& [name, words] : Commands) {
    const auto run = [&](size_t count, size_t wrong) {
      std::string line(name);
      for (size_t i = 0; i < count; ++i) line += i == wrong ? " many" : " 1";
      return [line] { Run(line); };
    };
    const std::string refusal = fmt::format("{} takes other words: {} in", name, words.size());
    EXPECT_THAT(run(words.size() + 1, SIZE_MAX), test::Raises(refusal));
    for (size_t i = 0; i < words.size(); ++i) {
      EXPECT_THAT(run(i, SIZE_MAX), test::Raises(refusal));
      if (words[i] != 'n') continue;
      EXPECT_THAT(run(words.size(), i), test::Raises("\"many\" is no number")) << name;
    }
  }
  EXPECT_THAT([] { Run("cuiroot  0"); }, test::Raises("cuiroot takes other words: 1 in place of 2"));
  for (const char* const unknown : {"", "|", " cuiroot 0", "Cuiroot 0", "ProcessCommand cuiroot"})
    EXPECT_NO_THROW(Run(unknown)) << unknown;
}

TEST_F(Commands, DoWhatTheyAreFor) {
  const CameraManager& view = CameraManager::GetInstance();
  const auto sees = [&](std::string_view layer) {
    return [&view, bit = Layers::Bit(Layers::NumberOf(layer))] {
      return fmt::to_string((view.Camera()->layers & bit) != 0);
    };
  };
  const auto isActive = [](const Ref<SceneObject>& object) {
    return [object] { return fmt::to_string(object->IsActive()); };
  };
  const auto isOn = [](const Ref<Component>& component) {
    return [component] { return fmt::to_string(component->IsEnabled()); };
  };
  test::PostEffectRecorder& effects = test::PostEffectRecorder::Install();
  const auto blur = [&] {  // on or off, darkness, strength, sharpness, size
    std::string values;
    for (const std::string& call : effects.Take()) values += call.substr(call.find(':') + 1);
    return values;
  };
  const auto motion = [&] { return std::string(foundation::EnumName(view.curCameraMotionType())); };
  const auto action = [&model = *EntityPlayer::Shared().Player->actor] {
    int32_t last = 0;
    for (int frame = 0; frame < 20 && last != 116; ++frame) {  // others may wait before it
      Step();
      last = model.animationController->GetLastAction();
    }
    return fmt::to_string(last);
  };
  const auto root = SceneObject::Create("UIRoot"), eye = SceneObject::Create("UICamera", root);
  const Ref<MeshRenderer> house = Build("house", town, "brick");
  const Ref<MeshCollider> wall = house->GetOwner().Add<MeshCollider>();
  const Ref<TerrainCollider> ground = town->Add<TerrainCollider>();
  const Ref<Camera> uiCamera = eye->Add<Camera>();
  const Ref<ScriptLoop> loop = LuaDriver::Instance()->GetOwner().Get<ScriptLoop>();

  const std::tuple<const char*, std::function<std::string()>, std::string> cases[] = {
      {"clayer SpaceAction 0", sees("SpaceAction"), "false"},
      {"clayer SpaceAction 0", sees("SpaceAction"), "true"},
      {"clayer SpaceAction 1", sees("SpaceAction"), "true"},
      {"clayer Nowhere 0", sees("Nowhere"), "false"},
      {"@cuiroot 0|", isActive(root), "false"},
      {"cuiroot 1", isActive(root), "true"},
      {"cuicamera 0", isOn(uiCamera), "false"},
      {"cuicamera on", isOn(uiCamera), "true"},
      {"sobj town/house 0", isActive(house->GetOwner()), "false"},
      {"sobj town/house 1", isActive(house->GetOwner()), "true"},
      {"clearcollider town", [&] { return isOn(wall)() + isOn(ground)(); }, "falsefalse"},
      {"cmaterials town", [&] { return house->GetSharedMaterial()->shader->name; }, "Diffuse"},
      {"sbobj town", [&] { return fmt::to_string(house->GetOwner().isStatic && house->staticBatch); },
       "true"},
      {"cluab", isOn(loop), "false"},
      {"cluab", isOn(loop), "true"},
      {"cmono town/house MeshCollider", isOn(wall), "true"},
      {"timescale 0.5 2", [] { return fmt::to_string(Clock::TimeScale()); }, "0.5"},
      {"radialblur 0.3 20 0.1", blur, " on 0.1 0.3 20 1"},
      {"radialblur -1 20 0.1", blur, " off 0 0.1 40 1"},
      {"testba", action, "116"},
      {"ctestt 2", motion, "ROTATION_TARGET"},
      {"ctestt 1", motion, "ROTATION_POSITION"},
  };
  for (const auto& [line, read, expected] : cases) {
    Run(line);
    EXPECT_EQ(read(), expected) << line;
  }
  for (const char* const line : {"sobj nobody 0", "sbobj nobody", "sbobj2 nobody", "clearcollider nobody",
                                 "cmaterials nobody", "cmono nobody Camera", "cmono town Nothing"})
    EXPECT_NO_THROW(Run(line)) << line;
  Run("warmup");
  EXPECT_THAT(TakeProblems(), test::Lines("WarmupAllShaders:"));
}

TEST_F(Commands, MergeMeshesWhereTheyAre) {
  town->GetTransform().SetPosition({100, 0, 0});
  const Ref<MeshRenderer> gate = town->Add<MeshRenderer>();
  gate->mesh = Build("model", nullptr, "")->mesh;
  const Ref<MeshRenderer> house = Build("house", town, "brick"), barn = Build("barn", town, "brick"),
                          bare = Build("bare", town, ""), tree = Build("tree", town, "leaves");
  gate->SetSharedMaterial(tree->GetSharedMaterial());
  barn->GetTransform().SetLocalPosition({5, 0, 0});
  Run("sbobj2 town");

  const auto find = [&](std::string_view name) { return town->FindChild(name)->Get<MeshRenderer>(); };
  const Ref<MeshRenderer> bricks = find("combined_brick"), leaves = find("combined_leaves");
  EXPECT_EQ(bricks->GetSharedMaterial(), house->GetSharedMaterial());
  EXPECT_EQ(bricks->GetBounds().Min(), Vector3(100, 0, 0));
  EXPECT_EQ(bricks->GetBounds().Max(), Vector3(106, 1, 0));
  EXPECT_TRUE(leaves->GetOwner().IsActiveInTree()) << "below an object that showed something itself";
  EXPECT_EQ(leaves->mesh->geometry->triangles.size(), 2);
  for (const auto& [part, isShown] : {std::pair(gate, false), std::pair(house, false), std::pair(bare, true)})
    EXPECT_EQ(part->IsRunning(), isShown) << part->GetOwner().GetName();
}

TEST_F(Commands, DrawTheBlockMapOverThePlayer) {
  EXPECT_THAT([] { Run("blockmap"); }, test::Raises("no block map"));
  EXPECT_NO_THROW(Run("tpath 0 0 1 1"));
  test::DrawGround("origin 0 0\n.#\n~^");
  EntityPlayer::Shared().Player->position = {0, 3, 0};
  Run("blockmap");
  EXPECT_EQ(DebugLines().size(), 16);
  EXPECT_EQ(DebugLines()[0].from, Vector3(0, 13, 0));
}
}  // namespace
