#pragma once

#include "ui/tween/tween.h"

// Fades its object and all below, by the `CanvasGroup` there.
class XCanvasGroupTweenAlpha final : public ui::SteadyTween<float> {
 public:
  float GetValue() const override;
  void SetValue(float alpha) override;
};

// Fades the image on its object. Without one it is switched off.
class XImageTweenAlpha final : public ui::SteadyTween<float> {
 public:
  float GetValue() const override;
  void SetValue(float alpha) override;

 private:
  void OnCreated() override;
};

// Leads the image on its object to another colour. Without one it is switched off.
class XImageTweenColor final : public ui::SteadyTween<platform::Color> {
 public:
  platform::Color GetValue() const override;
  void SetValue(platform::Color color) override;

 private:
  void OnCreated() override;
};
