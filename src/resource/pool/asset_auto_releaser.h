#pragma once

#include "platform/scene/component.h"
#include "resource/pool/held.h"

// Holds the reference of the asset that its object was made from, and gives it back however that ends. A copy
// of the object holds none.
class AssetAutoReleaser final : public platform::Component {
 public:
  Held asset;
};
