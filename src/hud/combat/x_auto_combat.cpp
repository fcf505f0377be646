#include "hud/combat/x_auto_combat.h"

#include <algorithm>
#include <cmath>
#include <string_view>

#include "foundation/log/logger_helper.h"
#include "foundation/system/engine_prop_utils.h"
#include "platform/data/utf8.h"

using namespace platform;

namespace {
std::string_view GetLastCharacter(std::string_view text) {
  std::string_view last;
  for (; !text.empty(); TakeCodePoint(text)) last = text;
  return last;
}
}  // namespace

void XAutoCombat::StartAnimation() {
  Begin();
  isTweening = false;
  for (int32_t number = 1; number <= count; ++number) {
    const Ref<SceneObject> character = Find(number);
    if (!character)
      return LoggerHelper::Error(foundation::WithoutStack("{0} has no character {1}"), Describe(), number);
    Place(*character, 0);
  }
  speed = static_cast<float>(distance) / seconds;
  current = 1;
  isRising = true;
  isTweening = true;
}

void XAutoCombat::SetDD(int32_t newDistance, float newSeconds) {
  const float newSpeed = static_cast<float>(newDistance) / newSeconds;
  if (newDistance < 0 || newSeconds <= 0 || !std::isfinite(newSpeed)) {
    return LoggerHelper::Error(foundation::WithoutStack("{0} cannot hop {1} units in {2} s"), Describe(),
                               newDistance, newSeconds);
  }
  distance = newDistance;
  seconds = newSeconds;
}

const XAutoCombat::Characters& XAutoCombat::GetCharacters() {
  Begin();
  return characters;
}

void XAutoCombat::SetCharacters(Characters newCharacters) {
  Begin();
  characters = std::move(newCharacters);
}

// The scripts may use the label before it is first shown.
void XAutoCombat::Begin() {
  if (std::exchange(hasBegun, true)) return;
  for (const Ref<SceneObject>& child : GetOwner().GetChildren())
    characters.Set(GetLastCharacter(child->GetName()), child);
  count = std::max(GetOwner().GetChildCount(), 1);  // so a start tells if it has none
  if (const Ref<SceneObject> first = Find(1)) restY = first->GetTransform().GetLocalPosition().y;
}

void XAutoCombat::OnFrame() {
  const Ref<SceneObject> character = isTweening ? Find(current) : nullptr;
  if (!character) return;
  const float way = speed * EnginePropUtils::Instance().deltaTime;
  const float goal = isRising ? static_cast<float>(distance) : 0;
  Place(*character, isRising ? std::min(height + way, goal) : std::max(height - way, goal));
  if (height != goal) return;
  if (!isRising) current = current < count ? current + 1 : 1;
  isRising = !isRising;
}

Ref<SceneObject> XAutoCombat::Find(int32_t number) const {
  const Ref<SceneObject>* const character = characters.Find(std::to_string(number));
  return character ? *character : nullptr;
}

void XAutoCombat::Place(const SceneObject& character, float newHeight) {
  height = newHeight;
  Transform& transform = character.GetTransform();
  transform.SetLocalPosition({transform.GetLocalPosition().x, restY + height, 0});
}
