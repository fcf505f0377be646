#pragma once

#include <string_view>
#include <vector>

#include "act/system/act_asset_slot.h"
#include "platform/render/renderer.h"
#include "proto/actdata/material_events.h"

// Gives one renderer of a character another material for a while, and moves some of the material's values.
// Clothes that are put on meanwhile end this, since they bring a material of their own.
class ACTMaterialAnim final : public platform::Object {
 public:
  explicit ACTMaterialAnim(platform::Renderer& renderer) : renderer(renderer) {}

  // Loads and puts on the material, in place of the last one. The values begin to move at once, even if the
  // material comes later, and stay at their ends. Without a path they move on the material of the last
  // `Play`.
  void Play(std::string_view path, const std::vector<ACTMaterialAnimation>& values);
  // Once a frame.
  void Update();
  // Gives the renderer back the material that it had before.
  void Reset();

  platform::Ref<platform::Renderer> GetRenderer() const { return renderer; }

 private:
  bool Wear(const AssetSlot::Paths& paths, const AssetSlot::Objects& assets);
  bool IsOvertaken() const;
  // False once the value is at its end.
  bool Move(const ACTMaterialAnimation& value, float time) const;

  const platform::Ref<platform::Renderer> renderer;
  platform::Ref<platform::Material> former, current;  // `current` is a copy, and null until it is worn
  std::vector<ACTMaterialAnimation> values;           // only those that still move
  double startTime = 0;                               // real time
  ACTAssetSlot material{AssetSlot::Fit::Of<&ACTMaterialAnim::Wear>(this)};
};
