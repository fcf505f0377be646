#pragma once

#include <vector>

#include "platform/math/color.h"
#include "platform/math/vector.h"
#include "platform/render/material.h"
#include "platform/scene/component.h"

// What flows and flashes over a material. All times are in seconds. Without a texture the material keeps its
// own.
struct FlowFlash {
  platform::Ref<platform::Texture> FlowTex = {};
  platform::Color FlowColor = platform::Color::White;
  platform::Vector2 FlowSpeed{0.5f, 0.5f};  // textures per second

  platform::Ref<platform::Texture> FlashCubeTex = {};
  platform::Color FlashColor{1, 0.92156863f, 0.015686275f, 1};
  float FlashStrength = 1;  // the flash turns as long as it is above 0
  float RoundTime = 3;      // of a full turn; at 0 it stands still

  // A second flash comes once in each cycle. It turns forth and back.
  bool UseLayer2 = false;
  platform::Color FlashColor2 = platform::Color::White;
  float FlashStrength2 = 1;
  float CycleTime = 12;
  float StartTime2 = 9;
  float RoundTime2 = 1.5f;
};

// Lets light flow and flash over the materials of clothes and weapons. Their owner says which. In the editor
// the effect takes the materials of its own object, so that it shows on a model that nobody wears.
class FlowFlashEffect final : public platform::Component {
 public:
  using Materials = std::vector<platform::Ref<platform::Material>>;

  // Only these materials are driven from now on. They get their looks and switches with the next `Show`.
  void SetMaterials(Materials newMaterials) { materials = std::move(newMaterials); }
  void Show(const FlowFlash& newFlash);
  const FlowFlash& GetFlash() const { return flash; }

  bool IsEffectOn() const { return isOn; }
  void EnableEffect(bool on);

 private:
  void OnCreated() override;
  void CheckTimes();
  void OnFrame() override;
  void SwitchKeywords();

  Materials materials;
  FlowFlash flash;
  bool isOn = true;
};
