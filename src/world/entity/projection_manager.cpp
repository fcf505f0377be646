#include "world/entity/projection_manager.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "act/actor/act_actor.h"
#include "combat/state/creature_state_id.h"
#include "engine/core/world/vorn_world.h"
#include "platform/core/display.h"
#include "resource/pool/object_pool.h"
#include "view/camera/camera_manager.h"
#include "world/entity/all_creatures.h"

using namespace platform;

namespace {
constexpr Vector3 Parked{-1000, -1000, -1000};  // costs less than to switch an object off and on
constexpr float NoShadowHeight = 5;             // metres above the ground, or below it
constexpr float Lift = 0.03f;                   // metres, or the ground would hide it

struct ProjectionNames : foundation::Names<ProjectionNames> {
  const std::string updateName = Text(11181);
  const std::string ProjectionRoot = Text(11182), ProjectionTemplate = Text(11183);
};

// A creature above the screen counts, too: the ground below it may be in view.
bool IsInScreen(const EntityCreature& creature) {
  const Ref<Camera> camera = CameraManager::GetInstance().Camera();
  if (!camera) return false;
  const Vector3 point = camera->WorldToScreen(creature.position);
  return point.x >= 0 && point.x <= static_cast<float>(Display::Instance().width) && point.y >= 0 &&
         point.z >= 0;
}

// From 1 on the ground to 0 where no shadow is seen.
float ShadowSizeOf(const EntityCreature& creature) {
  const bool isSeen = creature.showProjection && creature.actor && creature.actor->IsVisible() &&
                      !creature.InState(CreatureStateId::Death);
  if (!isSeen || !IsInScreen(creature)) return 0;
  const float height = std::abs(creature.actor->GetPosition().y - creature.GetGroundHigh());
  return std::max(0.0f, (NoShadowHeight - height) / NoShadowHeight);
}

void Place(Transform& spot, const EntityCreature& creature) {
  const float size = ShadowSizeOf(creature);
  if (size == 0) return spot.SetPosition(Parked);
  const auto [x, y, z] = creature.actor->GetPosition();
  spot.SetPosition({x, creature.GetGroundHigh() + Lift, z});
  spot.SetLocalScale({size, size, 1});
}
}  // namespace

ProjectionManager::ProjectionManager()
    : root(SceneObject::Create(ProjectionNames::Instance().ProjectionRoot)) {
  root->Persist();
}

void ProjectionManager::LoadTemplate() {
  const std::string& path = Texts::Instance().PROJECTION_PATH;
  ObjectPool::Instance().DontDestroy({path});
  ObjectPool::Instance().GetGameObject(
      path, ObjectPool::GameObjectAction::Of<&ProjectionManager::OnTemplateLoaded>(this));
}

void ProjectionManager::OnTemplateLoaded(Ref<SceneObject> object) {
  if (!object) return;  // the log tells why
  original = object;
  original->SetName(ProjectionNames::Instance().ProjectionTemplate);
  original->GetTransform().SetPosition(Parked);
  original->SetParent(root, Keep::Local);
  if (isRunning) GiveAll();
}

void ProjectionManager::Run() {
  if (isRunning) return;
  isRunning = true;
  GiveAll();
}

void ProjectionManager::GiveAll() {
  ForEachCreature([this](EntityCreature& creature) { OnCreatureEnterWorld(creature); });
}

void ProjectionManager::Stop() {
  isRunning = false;
  for (const Shadow& shadow : shadows) Release(shadow);
  shadows.clear();
}

void ProjectionManager::OnPlayerEnterWorld() {
  if (!std::exchange(isRequested, true)) LoadTemplate();
  OnPlayerLeaveWorld();  // the player may come again without having left
  VornWorld::RegisterUpdate(ProjectionNames::Instance().updateName,
                            Action<>::Of<&ProjectionManager::Update>(this));
}

void ProjectionManager::OnPlayerLeaveWorld() {
  VornWorld::UnregisterUpdate(ProjectionNames::Instance().updateName,
                              Action<>::Of<&ProjectionManager::Update>(this));
}

void ProjectionManager::OnCreatureEnterWorld(EntityCreature& creature) {
  if (!isRunning || !creature.showProjection || Find(creature) != shadows.end()) return;
  if (const Spot spot = TakeSpot()) shadows.push_back({creature, spot});
}

void ProjectionManager::OnCreatureLeaveWorld(EntityCreature& creature) {
  const auto shadow = Find(creature);
  if (shadow == shadows.end()) return;
  Release(*shadow);
  shadows.erase(shadow);
}

void ProjectionManager::Update() {
  std::erase_if(shadows, [this](const Shadow& shadow) {
    if (shadow.creature) return false;
    Release(shadow);  // the creature has gone, but its leaving failed halfway
    return true;
  });
  for (const auto& [creature, spot] : shadows) Place(*spot, *creature);
}

std::vector<ProjectionManager::Shadow>::iterator ProjectionManager::Find(EntityCreature& creature) {
  return std::ranges::find(shadows, Ref(creature), &Shadow::creature);
}

// Null until the template has loaded.
ProjectionManager::Spot ProjectionManager::TakeSpot() {
  if (freeSpots.empty()) {
    if (!original) return nullptr;
    return SceneObject::Copy(*original, root)->GetTransform();
  }
  const Spot spot = freeSpots.front();
  freeSpots.pop();
  return spot;
}

void ProjectionManager::Release(const Shadow& shadow) {
  shadow.spot->SetPosition(Parked);
  freeSpots.push(shadow.spot);
}
