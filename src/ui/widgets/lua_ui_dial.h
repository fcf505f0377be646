#pragma once

#include <cstdint>
#include <deque>
#include <vector>

#include "lua/driver/lua_behaviour.h"
#include "platform/math/vector.h"

// A ring of slots, the children of its child "Container_Items", and a marker, "Image_Select". That runs round
// and round, slows down and rests on the slot that the script has chosen. Then it disappears.
class LuaUIDial final : public LuaBehaviour {
 public:
  static constexpr platform::Vector3 HIDE_POSITION{-1000, -1400, 0};  // of the idle marker, in the world

  // Has the marker run to these slots, one after the other, once it has been to those of earlier calls. They
  // count from 1, and go on around the ring. The dial's table hears "__endroundturn__" after the last one.
  void StartTurn(const std::vector<int32_t>& numbers);

  float stateTime = 1;     // seconds of speeding up, and then of a constant speed
  int32_t totalTurns = 6;  // full rounds before the target
  float minSpeed = 3;      // slots per second, once the marker slows down

 private:
  enum class State { Idle, Running, Resting };

  void OnCreated() override;
  void OnFrame() override;

  void Begin();
  void Run(float seconds);
  void Rest(float seconds);
  void Mark(int32_t slot);

  std::vector<platform::Ref<platform::SceneObject>> slots;
  platform::Ref<platform::SceneObject> marker;
  std::deque<int64_t> targets;  // from 0
  State state = State::Idle;
  float curTime = 0;  // seconds of the present run or rest

  // The way of a run, in slots from the first one on.
  float curLength = 0;
  float totalLength = 0;
  float speed = 0;
  float accelerate = 0;
  int32_t target = 0;
  int32_t lastIndex = 0;  // the slot that was marked last
};
