/*
 * Shakes a model by the rows of a table and checks its offset from a fixed place. Add sets the id
 * of the row and steps once before a test starts the shake. The tests also watch the capsule,
 * which is off during a shake and on again after it.
 */
#include "act/actor/actor_shake.h"

#include "act/act_test.h"
#include "support/near.h"
#include "support/tables.h"

namespace act {
namespace {
using namespace platform;
using test::IsNear;

// The model looks along x: its own z is the world's x, and its own x the world's -z.
class ActorShakes : public ActTest {
 protected:
  using Vector3 = platform::Vector3;

  static constexpr Vector3 Place{10, 0, 5};

  ActorShakes() {
    test::SetRows("entity_shake", {"<id>1</id><x_amplitude>0.2</x_amplitude><z_amplitude>0.1</z_amplitude>"
                                   "<period>-0.8</period><duration>1</duration>",
                                   "<id>2</id><x_amplitude>1</x_amplitude><duration>1</duration>"});
    model->GetTransform().SetPosition(Place);
    model->GetTransform().SetEulerAngles({0, 90, 0});
  }

  Ref<ActorShake> Add(int32_t id) {
    const Ref<ActorShake> shake = model->Add<ActorShake>();
    shake->id = id;
    Step(0.1);
    return shake;
  }
  void ExpectAt(Vector3 offset) const {
    EXPECT_THAT(model->GetTransform().GetPosition(), IsNear(Place + offset, 1e-5f));
  }

  const Ref<SceneObject> model = SceneObject::Create("hero");
  const Ref<CharacterCapsule> capsule = model->Add<CharacterCapsule>();
};

TEST_F(ActorShakes, FollowASineAlongTheirOwnAxes) {
  const Ref<ActorShake> shake = Add(1);
  // The wave must count from StartShake and not from the running clock. With a period of 0.8 the
  // first 0.1 seconds give sin 45° = 0.70711, and the minus sign in the table makes no difference.
  Step(Weeks);
  shake->StartShake();
  for (const float wave : {0.70711f, 1.0f, 0.70711f, 0.0f, -0.70711f}) {
    Step(0.1);
    ExpectAt(Vector3{0.1f, 0, -0.2f} * wave);
    EXPECT_FALSE(capsule->IsEnabled());
  }
  model->GetTransform().Move({0, 0, 1});  // a move during the shake must last
  // These steps complete the duration of 1 second. The offset goes, while the move along the
  // model's own z remains as 1 m along x.
  Step(0.1, 5);
  ExpectAt({1, 0, 0});
  EXPECT_TRUE(capsule->IsEnabled());
}

TEST_F(ActorShakes, LeaveTheModelWhereItWasWhenTheyAreCutOff) {
  const Ref<ActorShake> shake = Add(1);
  const std::pair<std::string_view, std::function<void()>> ends[] = {
      {"interrupted", [&] { shake->InterruptShake(); }},
      {"disabled", [&] { shake->SetEnabled(false); }},
      {"inactive", [&] { model->SetActive(false); }},
  };
  for (const auto& [name, end] : ends) {
    SCOPED_TRACE(name);
    shake->StartShake();
    Step(0.2);
    // A restart puts the model back first and begins the wave anew: 0.2 seconds later it is at its
    // peak, not at the zero that belongs to 0.4 seconds.
    shake->StartShake();
    ExpectAt({});
    Step(0.2);
    ExpectAt({0.1f, 0, -0.2f});
    end();
    ExpectAt({});
    EXPECT_TRUE(capsule->IsEnabled());
    // A shake that was cut off must not go on when the component or the model returns.
    shake->SetEnabled(true);
    model->SetActive(true);
    Step(0.1);
    ExpectAt({});
  }
}

TEST_F(ActorShakes, NeedAPeriodAndARow) {
  for (const int32_t id : {2, 3}) {
    const Ref<ActorShake> shake = Add(id);
    shake->StartShake();
    Step(0.1);
    ExpectAt({});
    EXPECT_TRUE(capsule->IsEnabled());
  }
  EXPECT_THAT(TakeLog(), test::Lines("初始化实体震动脚本错误，因为entity_shake表没有配置id = 3的数据。"));
}
}  // namespace
}  // namespace act
