#include "act/actor/act_actor.h"
#include "engine/core/utilities/screen_utils.h"
#include "engine/start/game/service_hooks.h"
#include "foundation/system/random_utils.h"
#include "hud/numbers/x_damage_handler.h"
#include "platform/core/device.h"
#include "platform/core/display.h"
#include "platform/scene/scene.h"
#include "platform/text/label.h"
#include "support/assets_test.h"
#include "support/near.h"
#include "support/sample_assets.h"
#include "view/camera/camera_manager.h"
#include "world/entity/creatures_test.h"

namespace hud {
namespace {
using namespace platform;
using test::IsWithin;

// The interface of the sample, with its own scripts, and a wolf before the camera of the game.
struct SampleInterfaces : world::CreaturesTest {
  SampleInterfaces() {
    engine::SetControlHooks();  // the numbers need their sprites
    eye.GetTransform().SetPosition({1, 3, -8});
    CameraManager::GetInstance().mainCamera = eye.Add<VornMainCamera>();
    Dress(wolf, Wolf);
    Run("require('name_plates').Take(it, '<size=90><color=red>SERVER', EntityBillboard.BBT_Npc, true)");
    Finish();
  }

  // The pixel in which that camera shows it.
  static Vector3 PixelOf(const SceneObject& camera, Vector3 place) {
    const auto [x, y, depth] = camera.Get<Camera>()->WorldToScreen(place);
    return {x, y, 0};
  }
  static Vector3 PixelOf(const Ref<SceneObject>& part) {
    return PixelOf(*Scenes::Find("UIRoot/UICamera"), part->GetTransform().GetPosition());
  }

  // Of the wolf.
  Ref<SceneObject> GetPlate() const {
    return Scenes::Find(fmt::format(
        "UIRoot/LayerUIBillboard/Panel_Billboard(Clone)/Container_Billboard/Plate of {}", wolf->id));
  }

  SceneObject& eye = []() -> SceneObject& {
    SceneObject& object = *SceneObject::Create(CameraManager::GetInstance().MAIN_CAMERA_NAME);
    object.Add<Camera>();
    return object;
  }();
  const Ref<EntityCreature> wolf = Arrive("Monster", {{"max_hp", int64_t{80}}, {"cur_hp", int64_t{20}}});
};

TEST_F(SampleInterfaces, HaveNamesAndNumbersOverTheirOwners) {
  constexpr float Start = 50;  // units above its place, where a number begins to float
  const Ref<SceneObject> name = GetPlate();
  const Ref<SceneObject> numbers = Scenes::Find("UIRoot/LayerUIMain/Panel_TextFloat/Container_Item");
  EXPECT_EQ(name->FindChild("Bar_Health/Image_fast")->Get<Image>()->GetFillAmount(), 0.25f);
  for (const auto& [width, height] : {std::pair{1280, 720}, {1920, 1080}}) {
    SCOPED_TRACE(width);
    Display::Instance().SetResolution(width, height, true, 0);
    ScreenUtils::Instance() = {width, height};
    Step(0.1, 2);
    const Vector3 head = wolf->actor->boneController->GetBoneByName("slot_billboard")->GetPosition();
    EXPECT_THAT(PixelOf(name), IsWithin(0.01f, PixelOf(eye, head)));

    RandomUtils::Shared().Foretell({0.5});
    const Vector3 place = wolf->actor->GetPosition();
    XDamageHandler::Shared().instance->CreateDamageNumber(
        {place, Vector3(), -7, AttackType::ATTACK_HIT, AttackType::NONE, false});
    const Vector3 above = PixelOf(eye, place + Vector3::Up) + Vector3::Up * (Start * height / 720);
    const auto pieces = numbers->GetAllInChildren<XImageFloat>();
    const auto digit = std::ranges::find(pieces, true, [](const auto& piece) { return piece->isFloat; });
    ASSERT_NE(digit, pieces.end());
    EXPECT_THAT(PixelOf((*digit)->GetOwner()), IsWithin(0.01f, above));
    Step(0.1, 30);
  }
}

// Of those in the chat only the marks of emoji count, here as "@".
TEST_F(SampleInterfaces, ObeyNoMarksOfPlayers) {
  Run(R"(
    require 'class'
    local shout = '<size=90><color=red>SERVER'
    require('chat_lines')[1] = {who = shout, text = shout .. '<quad name=wink size=28 width=1 />'}
    require('chat').Open())");
  Finish();
  Step(0.1, 3);
  const Ref<SceneObject> line = Scenes::Find(
      "UIRoot/LayerUIMain/Panel_Chat(Clone)/Window_Camp/Scroll_Lines/View/Lines/item_0/Container_content");
  const std::tuple<Ref<SceneObject>, const char*, std::string_view> texts[] = {
      {GetPlate(), "Text_Name", "<size=90><color=red>SERVER"},
      {line, "Text_Name", "<size=90><color=red>SERVER"},
      {line, "Text_Line", "<size=90><color=red>SERVER@"},
  };
  for (const auto& [holder, name, expected] : texts) {
    std::string shown;
    for (const Letter& letter : holder->FindChild(name)->Get<Label>()->PlaceLetters())
      shown += letter.isRoom ? '@' : static_cast<char>(letter.character);
    EXPECT_EQ(shown, expected);
  }
}

struct SampleNumbers : test::AssetsTest {};

// Else the log of the editor names what is missing.
TEST_F(SampleNumbers, HaveAllTheirSprites) {
  client.options.platform = static_cast<int32_t>(RuntimePlatform::WindowsEditor);
  Restart();
  test::StartSampleAssets();
  EXPECT_TRUE(GetInstance("GUI/UIRoot.prefab"));
}
}  // namespace
}  // namespace hud
