/*
 * Gives `Scenes::Load` and `SceneObject::MoveToScene` bodies that just throw `NotBuilt` with the
 * name of the call.
 */
#include "platform/assets/loading.h"
#include "platform/core/not_built.h"
#include "platform/scene/scene.h"

namespace platform {
std::shared_ptr<Loading<Scene>> Scenes::Load(std::string_view, SceneLoad) { throw NotBuilt("Scenes.Load"); }
void SceneObject::MoveToScene(Scene&) { throw NotBuilt("SceneObject.MoveToScene"); }
}  // namespace platform
