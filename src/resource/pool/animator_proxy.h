#pragma once

#include <string_view>

#include "platform/scene/component.h"
#include "resource/pool/asset_slot.h"

// Changes the controller of the animator on its object by asset path.
class AnimatorProxy final : public platform::Component {
 public:
  AnimatorProxy();

  // `callback` runs once this controller, or one that was asked for later, is in place.
  void SetController(std::string_view path, const platform::Action<>& callback = {});
  // Forgets all controllers that were asked for. The animator keeps what it has, for as long as that lives.
  void Clear() { controller.Clear(); }

 private:
  bool PutInPlace(const AssetSlot::Paths& paths, const AssetSlot::Objects& assets);

  AssetSlot controller;
};
