/*
 * Finds the parts of a progress screen by their paths and gives them their common look. `SetUp`
 * does this once for a screen and returns the parts, through which `Fill` and `Write` later move
 * the bar and set the texts.
 */
#include "loader/screens/bar_parts.h"

#include "loader/screens/skins.h"
#include "platform/text/label.h"
#include "platform/ui/canvas.h"
#include "platform/ui/image.h"
#include "platform/ui/outline.h"
#include "platform/ui/ui_rect.h"

namespace loader {
using namespace platform;

namespace {
constexpr float GroupAboveBottom = 116;
constexpr int32_t FloatTipFontSize = 20;
constexpr Color OutlineColor{0, 0, 0, 204 / 255.0f};
constexpr Vector2 OutlineDistance{1, -1};

void GiveOutline(Label& label) {
  SceneObject& object = label.GetOwner();
  // An outline that the skin brings along keeps its own colour and distance.
  if (object.Get<Outline>()) return;
  const Ref<Outline> outline = object.Add<Outline>();
  outline->SetColor(OutlineColor);
  outline->SetDistance(OutlineDistance);
}
}  // namespace

BarParts BarParts::SetUp(const SceneObject& screen, const BarPaths& paths) {
  const Ref<Canvas> canvas = screen.GetInChildren<Canvas>(true);
  if (!canvas) throw Error("the screen \"{}\" has no canvas", screen.GetName());
  const SceneObject& canvasObject = canvas->GetOwner();
  // If the canvas has no such child, the image on the canvas object itself serves as the
  // background, if there is one.
  const Ref<SceneObject> background = canvasObject.FindChild(paths.background);

  const BarParts parts{.canvas = canvas,
                       .background = (background ? *background : canvasObject).Get<Image>(),
                       .group = FindPart<UiRect>(screen, paths.group),
                       .tip = FindPart<Label>(screen, paths.tip),
                       .floatTip = FindPart<Label>(screen, paths.floatTip),
                       .percentage = FindPart<Label>(screen, paths.percentage),
                       .mask = FindPart<UiRect>(screen, paths.mask),
                       .effect = FindPart<UiRect>(screen, paths.effect)};

  parts.PlaceGroup();
  StyleTip(*parts.floatTip, FloatTipFontSize);
  GiveOutline(*parts.percentage);
  return parts;
}

// The position counts from the top left corner, with y pointing up. On a canvas of 1280 by 720 a
// group 400 wide goes to x = 640 - 200 = 440 and y = 116 - 720 = -604.
void BarParts::PlaceGroup() const {
  if (!canvas || !group) return;
  const Vector2 whole = canvas->GetSize();
  group->SetAnchoredPosition({whole.x * 0.5f - group->GetRect().width * 0.5f, GroupAboveBottom - whole.y});
}

// The effect rides on the edge of the mask. With progress 0.5, a full width of 600 and an
// `fxInitX` of 10, the mask becomes 300 wide and the effect moves to x = 310. The mask keeps its
// height.
void BarParts::Fill(float progress, float maskMaxWidth, float fxInitX) const {
  const float width = progress * maskMaxWidth;
  if (mask) mask->SetSize({width, mask->GetRect().height});
  if (effect) MoveToX(effect->GetTransform(), width + fxInitX);
}

void StyleTip(Label& tip, int32_t fontSize) {
  tip.SetFontSize(fontSize);
  tip.SetColor(Color::White);
  GiveOutline(tip);
}

void Write(Ref<Label> label, std::string_view text) {
  if (label) label->SetText(text);
}
}  // namespace loader
