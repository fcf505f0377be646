#pragma once

#include <string_view>
#include <vector>

#include "act/system/act_asset_slot.h"
#include "platform/render/renderer.h"
#include "proto/actdata/material_events.h"

// Another material on one part of a character, for a while. Some of its values move. Clothes that are put on
// meanwhile end it, since they bring a material of their own.
class ACTMaterialAnim final : public platform::Object {
 public:
  explicit ACTMaterialAnim(platform::Renderer& renderer) : renderer(renderer) {}

  // In place of what it plays. The values move from now on, though the material may come later, and stay at
  // their ends. Without a path they are those of the material that it has put on already.
  void Play(std::string_view path, const std::vector<ACTMaterialAnimation>& values);
  // Once a frame.
  void Update();
  // The part gets back what it had before.
  void Reset();

  platform::Ref<platform::Renderer> GetRenderer() const { return renderer; }

 private:
  bool Wear(const AssetSlot::Paths& paths, const AssetSlot::Objects& assets);
  bool IsOvertaken() const;
  // False at the end.
  bool Move(const ACTMaterialAnimation& value, float time) const;

  const platform::Ref<platform::Renderer> renderer;
  platform::Ref<platform::Material> former, current;  // `current` is its own copy, and null until it is worn
  std::vector<ACTMaterialAnimation> values;           // those that still move
  float startTime = 0;                                // real time
  ACTAssetSlot material{AssetSlot::Fit::Of<&ACTMaterialAnim::Wear>(this)};
};
