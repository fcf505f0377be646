#pragma once

#include "lua/driver/lua_behaviour.h"
#include "platform/math/vector.h"

// Tells its script the ids of creatures that come into a box or leave it. `CreateBoxCollider` makes the box.
class LuaSpaceBox final : public LuaBehaviour {
 public:
  // `rotation` is in degrees.
  void CreateBoxCollider(platform::Vector3 size, platform::Vector3 rotation);

 private:
  void OnTriggerEnter(platform::Collider& other) override;
  void OnTriggerExit(platform::Ref<platform::Collider> other) override;
  void Tell(std::string_view method, const platform::SceneObject& visitor);
};
