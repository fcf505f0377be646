#include <algorithm>
#include <map>

#include "platform/core/display.h"
#include "platform/core/singleton.h"
#include "platform/picture/graphic_shape.h"
#include "platform/picture/pass.h"
#include "platform/picture/pen.h"
#include "platform/picture/pictures.h"
#include "platform/scene/scene.h"
#include "platform/ui/canvas.h"

namespace platform {
namespace {
Draw Record(const Graphic& graphic, Geometry shape, Ref<Texture> texture) {
  const Ref<Outline> outline = graphic.GetOwner().Get<Outline>();
  if (outline && outline->IsRunning()) shape = GraphicShape::AddRim(shape, *outline);

  Draw draw;
  draw.geometry = std::make_shared<Geometry>(std::move(shape));
  draw.toWorld = graphic.GetTransform().GetLocalToWorld();
  draw.Dress(graphic.GetMaterial());
  if (texture) draw.values.SetTexture("_MainTex", texture);
  return draw;
}

Draw Record(const Image& image) {
  const Ref<Sprite> sprite = image.GetSprite();
  return Record(image, GraphicShape::Of(image), sprite ? sprite->texture : nullptr);
}

// The texture belongs to this record alone, and goes with its geometry.
Draw Record(const Label& label) {
  auto [ink, place] = Singleton<Pen>().Write(label);
  if (ink.all.empty()) return Record(label, {}, nullptr);
  const Ref<Texture> texture = Texture::Create(ink.width, ink.height);
  texture->SetPixels(std::move(ink));
  Draw draw = Record(label, GraphicShape::Of(place, label.GetColor()), texture);
  const auto forget = [shape = draw.geometry, texture](const Geometry*) { DestroyNow(texture); };
  draw.geometry = {draw.geometry.get(), forget};
  return draw;
}

// All graphics that show, by the order of their canvases, and then as they stand in their tree.
std::multimap<int32_t, Ref<Graphic>> ListDrawn() {
  std::vector<Ref<SceneObject>> roots;
  for (const Ref<Canvas>& canvas : Scenes::FindAll<Canvas>()) {
    const Ref<SceneObject> root = canvas->GetOwner().GetRoot();
    if (std::ranges::find(roots, root) == roots.end()) roots.push_back(root);
  }
  std::multimap<int32_t, Ref<Graphic>> drawn;
  for (const Ref<SceneObject>& root : roots) {
    for (const Ref<Graphic>& graphic : root->GetAllInChildren<Graphic>()) {
      if (graphic->IsDrawn()) drawn.emplace(Canvas::Over(graphic->GetOwner())->GetOrderInForce(), graphic);
    }
  }
  return drawn;
}
}  // namespace

Pass Pass::OfInterface() {
  Pictures::Instance().Count(&PictureWork::passes);
  const Display& screen = Display::Instance();
  const float x = 2.0f / screen.width, y = 2.0f / screen.height;
  Pass pass;
  pass.hasDepth = false;
  pass.toView = {{{{x, 0, 0, 0}, {0, y, 0, 0}, {}, {-1, -1, 0, 1}}}};
  for (const auto& [order, graphic] : ListDrawn()) {
    if (const Ref<Image> image = graphic.As<Image>()) pass.draws.push_back(Record(*image));
    if (const Ref<Label> label = graphic.As<Label>()) pass.draws.push_back(Record(*label));
  }
  return pass;
}
}  // namespace platform
