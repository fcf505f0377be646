#pragma once

#include "platform/ui/pointer.h"
#include "ui/controls/text_mesh_wrapper.h"
#include "ui/widgets/control_widget.h"

// Tells its script which link of a text was clicked: "OnClickLink" gets the id, which is empty beside all
// links, and the pixel.
class LuaUILinkTextMesh final : public ui::ControlWidget<TextMeshWrapper>,
                                public platform::PressHandler,
                                public platform::ClickHandler {
 public:
  // A drag that ends on the text is no click.
  void OnClicked(const platform::Pointer& pointer) override;
  // Only who handles a press gets the click.
  void OnPressed(const platform::Pointer& /*pointer*/) override {}
};
