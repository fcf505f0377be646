#include "ui/widgets/lua_ui_dial.h"

#include <algorithm>
#include <cmath>

#include "foundation/log/logger_helper.h"
#include "foundation/system/engine_prop_utils.h"
#include "foundation/text/a10001.h"
#include "platform/scene/scene_object.h"

using namespace platform;

namespace {
constexpr float RestSeconds = 1;

struct DialNames : foundation::Names<DialNames> {
  const std::string Container_Items = Text(20121);
  const std::string Image_Select = Text(20122);
  const std::string __endroundturn__ = Text(20123);
};
}  // namespace

void LuaUIDial::StartTurn(const std::vector<int32_t>& numbers) {
  for (const int32_t number : numbers) targets.push_back(int64_t{number} - 1);
}

// Its table never hears "Awake".
void LuaUIDial::OnCreated() {
  const DialNames& names = DialNames::Instance();
  if (const Ref<SceneObject> container = GetOwner().FindChild(names.Container_Items))
    slots = container->GetChildren();
  marker = GetOwner().FindChild(names.Image_Select);
  if (marker) marker->GetTransform().SetPosition(HIDE_POSITION);
}

void LuaUIDial::OnFrame() {
  const float seconds = EnginePropUtils::Instance().deltaTime;
  if (state == State::Resting) return Rest(seconds);
  if (state == State::Idle && !targets.empty()) Begin();
  if (state == State::Running) Run(seconds);
}

void LuaUIDial::Begin() {
  if (slots.empty() || !marker) {
    targets.clear();
    const DialNames& names = DialNames::Instance();
    return LoggerHelper::Error("{0} cannot turn: it needs slots in a child {1}, and a child {2}", Describe(),
                               names.Container_Items, names.Image_Select);
  }
  const int64_t count = std::ssize(slots), slot = targets.front();
  targets.pop_front();
  target = static_cast<int32_t>((slot % count + count) % count);
  totalLength = static_cast<float>(slot + count * totalTurns);
  accelerate = stateTime > 0 ? totalLength / (2 * stateTime * stateTime) : 0;
  curLength = static_cast<float>(lastIndex);
  speed = 0;
  curTime = 0;
  state = State::Running;
}

void LuaUIDial::Run(float seconds) {
  const float phase = std::max(0.0f, stateTime);
  curTime += seconds;
  const bool isSlowing = curTime > 2 * phase;
  if (curTime < phase) speed += accelerate * seconds;
  if (isSlowing) speed = std::max(speed - accelerate * seconds, minSpeed);
  curLength += speed * seconds;

  const bool isOver = curLength >= totalLength || (isSlowing && speed <= 0);
  if (!isOver) {
    const auto slot = static_cast<int32_t>(std::fmod(curLength, static_cast<float>(slots.size())));
    if (slot != lastIndex) Mark(slot);
    return;
  }
  Mark(target);
  curTime = 0;
  state = State::Resting;
}

void LuaUIDial::Mark(int32_t slot) {
  lastIndex = slot;
  if (marker && slots[slot]) marker->GetTransform().SetPosition(slots[slot]->GetTransform().GetPosition());
}

void LuaUIDial::Rest(float seconds) {
  curTime += seconds;
  if (curTime <= RestSeconds) return;
  state = State::Idle;
  if (marker) marker->GetTransform().SetPosition(HIDE_POSITION);
  if (targets.empty()) CallFunction(DialNames::Instance().__endroundturn__);
}
