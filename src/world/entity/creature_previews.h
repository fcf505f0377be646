#pragma once

#include "platform/render/render_texture.h"
#include "platform/scene/transform.h"

class EntityCreature;
class HeadPreviewCamera;
class SkillPreviewCamera;

// The cameras that show a creature on the interface. They look at the model that it has when they are set.
class CreaturePreviews {
 public:
  template <class T> using Ref = platform::Ref<T>;

  explicit CreaturePreviews(const EntityCreature& creature) : creature(creature) {}
  ~CreaturePreviews() { platform::DestroyNow(headPicture); }

  // Lets `camera` show the skills. Until then the arguments change nothing.
  void SetSkillPreviewCamera(Ref<platform::Transform> camera);
  void SetSkillPreviewCameraArgs(float distance, float rotationX, float rotationY, float rectX);
  // Lets `camera` show the head. Only the first one that is given does.
  void SetHeadPreviewCamera(platform::Transform& camera);
  void SetHeadPreviewCameraArgs(float distance, float rotationX, float rotationY, float rectX, float height,
                                float right);

  // Gives a copy of what the head's camera has drawn. That texture belongs to the creature and ends with it.
  Ref<platform::RenderTexture> GetHeadPicture(platform::RenderTexture& drawn);

 private:
  const EntityCreature& creature;
  Ref<SkillPreviewCamera> skillCamera;
  Ref<HeadPreviewCamera> headCamera;
  Ref<platform::RenderTexture> headPicture;
};
