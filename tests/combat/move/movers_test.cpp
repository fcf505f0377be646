#include "combat/move/movers_test.h"

#include "engine/core/update/update_register.h"
#include "foundation/system/engine_prop_utils.h"
#include "view/camera/camera_manager.h"

namespace combat {
using namespace platform;

Ref<EntityCreature> MoversTest::Come(uint32_t tag) {
  const Ref<EntityCreature> wolf = Arrive("Monster", {{"speed", 500.0f}}, tag);
  Dress(wolf, Wolf);
  return wolf;
}

Ref<EntityPlayer> MoversTest::ComeAsPlayer() {
  const Ref<EntityPlayer> player = Enter();
  Set(player, "speed", 500.0f);
  Dress(player, Guard);
  CameraManager::GetInstance().CameraTransform()->SetRotation({});
  return player;
}

void MoversTest::StepMoves(float seconds) {
  EnginePropUtils::Instance().deltaTime = seconds;
  const auto& updates = UpdateRegister::GetInstance().updateDelegates();
  (*updates.Find("MoveManager.Update"))->onUpdate.RaiseUnguarded();
}

Vector3 MoversTest::SpeedOf(const EntityCreature& creature) {
  const ACTActorController& model = *creature.controlActor()->actorController;
  Vector3 speed = model.GetHorizontalSpeed();
  speed.y = model.verticalSpeed;
  return speed;
}
}  // namespace combat
