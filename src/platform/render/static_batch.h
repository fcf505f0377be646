#pragma once

namespace platform {
class SceneObject;

// Marks all meshes of an object and of what hangs below it as one, for objects that never move against each
// other again. Gives how many there are. What is inactive, or belongs to another batch, takes no part.
int CombineStaticMeshes(const SceneObject& object);
}  // namespace platform
