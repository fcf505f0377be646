#pragma once

#include "ui/lists/x_list_item_base.h"

// A dot for a page. That of the current page shows its spotlight.
class ScrollPageDisplayListItem final : public XListItemBase, public platform::HitFilter {
 public:
  void SetSelected(bool value) override;

  bool TakesHits(platform::Vector2 /*pixel*/, platform::Ref<platform::Camera> /*camera*/) const override {
    return false;
  }

 protected:
  void OnCreated() override;

 private:
  platform::Ref<platform::SceneObject> spotlightImage;
};
