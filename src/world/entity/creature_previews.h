#pragma once

#include "platform/render/render_texture.h"
#include "platform/scene/transform.h"

class EntityCreature;
class HeadPreviewCamera;
class SkillPreviewCamera;

// The cameras that show a creature on the interface. It goes by what they look at: its model, as that is
// then.
class CreaturePreviews {
 public:
  template <class T> using Ref = platform::Ref<T>;

  explicit CreaturePreviews(const EntityCreature& creature) : creature(creature) {}
  ~CreaturePreviews() { platform::DestroyNow(headPicture); }

  // `camera` becomes the one that shows its skills. Without that the arguments change nothing.
  void SetSkillPreviewCamera(Ref<platform::Transform> camera);
  void SetSkillPreviewCameraArgs(float distance, float rotationX, float rotationY, float rectX);
  // The first that is given stays.
  void SetHeadPreviewCamera(platform::Transform& camera);
  void SetHeadPreviewCameraArgs(float distance, float rotationX, float rotationY, float rectX, float height,
                                float right);

  // What that camera has drawn, in a texture of the creature's own, which ends with it.
  Ref<platform::RenderTexture> GetHeadPicture(platform::RenderTexture& drawn);

 private:
  const EntityCreature& creature;
  Ref<SkillPreviewCamera> skillCamera;
  Ref<HeadPreviewCamera> headCamera;
  Ref<platform::RenderTexture> headPicture;
};
