/*
 * Runs the preview components on small scenes written as JSON: keys that start skills, idle
 * actions that come by themselves, and fighters put back where they were saved. Open turns the
 * text into a template and copies it, so the components get their settings as loaded fields and
 * find the character by the name Model. The tests then drive frames with Step, reach the
 * components through key presses or scene.Call, and read the outcome from the actor, the animator
 * or the log.
 */
#include <fmt/format.h>

#include "act/act_test.h"
#include "act/actor/act_animation_action_id.h"
#include "act/preview/act_edit_ctrl_role_transform.h"
#include "act/preview/act_edit_driver.h"
#include "act/preview/act_edit_stand_by.h"
#include "act/skill/act_do_skill.h"
#include "act/system/act_layer_utils.h"
#include "foundation/system/engine_prop_utils.h"
#include "foundation/text/a10001.h"
#include "graphics/effects/render_texture_material_helper.h"
#include "platform/core/random.h"
#include "platform/input/keyboard.h"
#include "platform/scene/description.h"
#include "platform/scene/layers.h"
#include "support/near.h"

namespace act {
using namespace platform;
using testing::ElementsAre, testing::IsEmpty;

namespace {
struct PreviewTest : ActTest {
  // A scene as its author has saved it, with a character below it.
  static SceneObject& Open(std::string_view type, std::string_view fields, std::string_view body = "") {
    // Doubled braces are fmt's escape for the JSON's own. `body` is pasted in front of ACTActor
    // and gets its comma here, so it must be a component object without one.
    const Ref<SceneObject> saved = MakeTemplate(fmt::format(
        R"({{"components": [{{"type": "{}", "fields": {}}}],
             "children": [{{"name": "Model", "components": [{}{}{{"type": "ACTActor"}}]}}]}})",
        type, fields, body, body.empty() ? "" : ", "));
    return *SceneObject::Copy(*saved);
  }
};

TEST_F(PreviewTest, KeysPlaySkills) {
  Driver().SystemData.SkillList.Create(7);
  SceneObject& scene = Open("ACTEditDriver", R"({"CustomSetting": {"Actor": "Model", "KeyActionList": [
      {"KeyCode": "W", "ActionID": 8}, {"KeyCode": "Q", "ActionID": 7}]}, "CurrentSelectSkillID": 7})");
  Step();
  EXPECT_TRUE(RenderTextureMaterialHelper::Shared().curRTLoader);
  const Ref<ACTActor> actor = scene.FindChild("Model")->Get<ACTActor>();
  // Whether a skill begins.
  const auto press = [&](std::vector<Key> keys) {
    // Holding the former skill keeps its address from being reused, so a new skill cannot compare
    // equal to it.
    const std::shared_ptr<ACTDoSkill> former = actor->action;
    for (const Key key : keys) Keyboard::Instance().Press(key);
    for (const Key key : keys) Keyboard::Instance().Release(key);
    Step();
    return actor->action != former;
  };

  EXPECT_TRUE(press({Key::Q}));
  EXPECT_FALSE(press({Key::W})) << "there is no skill 8";
  EXPECT_FALSE(press({Key::Q, Key::W})) << "only the first in the list counts, and that is 8";
  // W alone has begun nothing, so it is Space that starts a skill here, while 7 is the current
  // selection.
  EXPECT_TRUE(press({Key::W, Key::Space}));
  EXPECT_FALSE(press({Key::J}));

  // With the actor gone, the key of an existing skill has nobody to play it; the test is that the
  // frame gets through.
  Destroy(scene.FindChild("Model"));
  Keyboard::Instance().Press(Key::Q);
  Step();
}

// A scene without any other driver.
using BarePreview = test::WorldTest;

TEST_F(BarePreview, BringsTextsLayersAndClocks) {
  SceneObject::Create("scene")->Add<ACTEditDriver>();
  Step(0.25);
  constexpr int32_t ActorLayer = 248;
  EXPECT_EQ(a10001::GetString(ActorLayer), "Actor");
  EXPECT_EQ(ACTLayerUtils::Instance().Actor, Layers::NumberOf("Actor"));
  EXPECT_EQ(EnginePropUtils::Instance().deltaTime, 0.25f);
}

struct IdleActionsTest : PreviewTest {
  // A new scene with a character that stands ready and does only what the test says.
  IdleActionsTest()
      : scene(Open("ActEditStandBy", R"({"CustomSettingStandBy": {
            "Actor": "Model", "ActionIdList": [31, 32, 33], "MinDuration": 3, "MaxDuration": 3}})",
                   R"({"type": "Animator", "fields": {"controller": {
                       "parameters": {"Speed": "Float", "SpeedX": "Float", "Action": "Int"},
                       "layers": [{"states": ["ready", "busy"]}], "clips": [{"name": "ready"}, {"name": "busy"}]}}})")),
        actor(*scene.FindChild("Model")->Get<ACTActor>()),
        animator(*actor.animationController->GetAnimator()) {
    actor.actorController->isStatic = true;
  }

  // Gives the actions that begin within so many frames of a quarter of a second.
  std::vector<int32_t> Watch(int frames) {
    std::vector<int32_t> actions;
    for (int i = 0; i < frames; ++i) {
      Step(0.25);
      // The parameter has to be 0 again in the frame after an action begins, or one action would
      // be listed twice.
      if (const int32_t action = animator.GetInteger("Action")) actions.push_back(action);
    }
    return actions;
  }

  // The order of declaration matters: the actor is looked up in the scene, and the animator
  // through the actor.
  SceneObject& scene;
  ACTActor& actor;
  Animator& animator;
};

// Whether the character stands still is judged after 1.25 seconds, after 2.5, and so on.
struct StandingCase {
  bool isReady;
  float speed, speedX;
  float from, to;            // the three hold from here to there; else the character stands ready
  std::vector<float> times;  // of the actions, in the first 9 seconds
};
struct IdleActions : IdleActionsTest, testing::WithParamInterface<StandingCase> {};

TEST_P(IdleActions, ComeWhileTheCharacterStandsReadyAndStill) {
  const auto& [isReady, speed, speedX, from, to, expected] = GetParam();
  scene.Call("Play");
  std::vector<float> times;
  for (float time = 0.25f; time < 9; time += 0.25f) {
    const bool isDifferent = from <= time && time < to;
    animator.Play(isDifferent && !isReady ? "busy" : "ready");
    actor.actorState->forwardMovingSpeedTransition = isDifferent ? speed : 0;
    actor.actorState->rightMovingSpeedTransition = isDifferent ? speedX : 0;
    actor.animationController->Update();
    if (!Watch(1).empty()) times.push_back(time);
  }
  EXPECT_EQ(times, expected);
}

// Undisturbed, the character is found standing at 1.25, so the action comes 3 seconds later at
// 4.25; the next finding is at 5, which gives 8. Moving or being busy at 4.25 itself loses that
// action, and 8 is the first. Moving from 2 to 3 is noticed at 2.5, and standing again at 3.75,
// which gives 6.75; the finding at 7.5 would lead to 10.5, beyond the watched time. Being busy at
// 2.5 does not move the plan.
INSTANTIATE_TEST_SUITE_P(
    All, IdleActions,
    testing::Values(StandingCase{true, 0, 0, 0, 9, {4.25f, 8}}, StandingCase{true, 1, 0, 0, 9, {}},
                    StandingCase{true, 0, -1, 0, 9, {}}, StandingCase{false, 0, 0, 0, 9, {}},
                    StandingCase{false, 0, 0, 2, 3, {4.25f, 8}}, StandingCase{false, 0, 0, 4, 4.5f, {8}},
                    StandingCase{true, 1, 0, 4, 4.5f, {8}},
                    StandingCase{true, 1, 0, 2, 4, {4.25f, 8}},  // the planned action stays
                    StandingCase{true, 1, 0, 2, 3, {6.75f}}));  // until the character is found standing again

TEST_F(IdleActionsTest, AreDrawnFromTheList) {
  EXPECT_THAT(Watch(40), IsEmpty());  // nobody has said `Play`

  // The draw times the length of the list, cut down, gives the place: 0, 1.5 and 2.997 lead to 31,
  // 32 and 33. The three calls come before any frame, yet each action gets a frame of its own.
  Random::Engine().Foretell({0, 0.5, 0.999});
  for (int i = 0; i < 3; ++i) scene.Call("PlayStandByAction");
  EXPECT_THAT(Watch(5), ElementsAre(31, 32, 33));
  animator.Play("busy");
  scene.Call("StopStandByAction");
  EXPECT_THAT(Watch(5), ElementsAre(ACTAnimationActionID::RETURN_READY));
}

TEST_F(PreviewTest, FightersGoBackToWhereTheyWereSaved) {
  SceneObject& scene = Open("ACTEditCtrlRoleTransform", R"({"theAttacker": {"role": "Model"}})");
  Transform& model = scene.FindChild("Model")->GetTransform();
  const Quaternion turned = Quaternion::FromEuler({0, 90, 0});
  model.SetPosition({1, 2, 3});
  model.SetRotation(turned);
  scene.Call("SaveTransformInfo");
  EXPECT_THAT(TakeLog(), test::Lines("[SaveTransformInfo]=>受击者没有指定角色,所以保存不了"));

  // Moving the parent shows that the place was saved in the world: one relative to the parent
  // would come back as {6, 2, 3}.
  scene.GetTransform().SetPosition({5, 0, 0});
  model.SetRotation({});
  scene.Call("ReadTransformInfo");
  EXPECT_THAT(TakeLog(), test::Lines("[SaveTransformInfo]=>受击者没有指定角色,所以读取不了"));
  EXPECT_THAT(model.GetPosition(), test::IsNear({1, 2, 3}));
  EXPECT_THAT(model.GetRotation(), test::IsNear(turned));

  std::string called;
  // Both callbacks run, the attacker's first, although no victim has been assigned.
  scene.Get<ACTEditCtrlRoleTransform>()->CtrlTransform(Action<>::Unowned([&] { called += "attacker "; }),
                                                       Action<>::Unowned([&] { called += "victim"; }));
  EXPECT_EQ(called, "attacker victim");
}
}  // namespace
}  // namespace act
