#pragma once

#include "platform/ui/graphic.h"

// A plain polygon. Its corners are those children whose names begin as the text table says, in their order
// around an outline without dents. Whoever moves one calls `SetVerticesDirty`.
class IrregularArea final : public platform::Graphic {
 private:
  platform::Geometry MakeShape() const override;
};
