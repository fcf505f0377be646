#pragma once

#include <cstdint>
#include <map>

#include "act/skill/after_images.h"

struct ACTEventGhostShadow;

// The afterimages of quick moves. It lies on a part of a character's model, and goes when that goes to its
// pool.
//
// The images of one id share their poses, so each new one changes those before it. The images of one renderer
// share its material, so they fade together.
class ACTGhostShadow final : public AfterImages {
 public:
  void Play(const ACTEventGhostShadow& look, uint32_t uid);

 private:
  using Poses = std::vector<std::shared_ptr<platform::Pose>>;  // one for each renderer

  void OnCreated() override;
  platform::Routine<> TakeImages() override;
  void CreateImage();
  void Fade(platform::Material& material, float left) const override;

  float minDistance = 0;  // metres between two images
  platform::Color xrayColor;
  float rim = 1.2f;
  float inside = 0;
  std::vector<Ref<platform::SkinnedMeshRenderer>> renderers;
  std::vector<Ref<platform::Material>> materials;  // null for a renderer without one
  platform::OwnedAssets owned;                     // these materials
  std::map<uint32_t, Poses> bakeMeshs;             // by the id
  Poses* bakeMesh = nullptr;                       // those of the present id
};
