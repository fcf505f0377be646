/*
 * Turns one camera's drawing into a list of passes. A shot makes itself the current one and
 * collects the components of the camera's object; `Take` then calls `OnDrawing`, gathers what the
 * camera sees and calls `OnDrawn`, during which `Of` finds the shot so that squares can be added.
 * If a component changes images, the passes go into a temporary texture, such components work on
 * it in turn, and one pass that shows the result comes back instead.
 */
#include "platform/picture/shot.h"

#include <utility>

#include "platform/core/engine_log.h"
#include "platform/core/singleton.h"
#include "platform/picture/painting.h"
#include "platform/render/render_texture.h"
#include "platform/scene/scene_object.h"

namespace platform {
namespace {
constexpr int DepthBits = 24;

struct AtWork {
  Shot* shot = nullptr;
};

// Null if it shows anything else.
const Pass* FindCopy(const Texture& image) {
  const Painting* painting = Painting::Of(image.GetStill());
  if (!painting || painting->GetPasses().size() != 1) return nullptr;
  const Pass& pass = painting->GetPasses().front();
  return pass.IsSquare() && pass.background ? &pass : nullptr;
}
}  // namespace

// Shots nest, as when a hook renders another camera: the destructor puts the outer one back.
Shot::Shot(Camera& camera) : camera(camera), outer(std::exchange(Singleton<AtWork>().shot, this)) {
  camera.GetOwner().CollectCreated(components);
}

Shot::~Shot() { Singleton<AtWork>().shot = outer; }

Shot& Shot::Of(const Camera& camera) {
  Shot* const shot = Singleton<AtWork>().shot;
  // The passes are still empty during `OnDrawing`, so a square can't be laid before the view is
  // gathered.
  if (!shot || &shot->camera != &camera || shot->passes.empty())
    throw Error("{} has drawn nothing over which a square could lie", camera.Describe());
  return *shot;
}

std::vector<Pass> Shot::Take(Camera& camera) {
  Shot shot(camera);
  shot.Tell(&Component::OnDrawing);
  shot.passes = Pass::OfView(camera);
  shot.Tell(&Component::OnDrawn);
  if (shot.HasImageSteps()) return {shot.MakeImage()};
  // A member of a local object is not moved by itself, so without the move the list would be
  // copied.
  return std::move(shot.passes);
}

void Shot::Tell(void (Component::*hook)()) const {
  components.ForEach([&](Component& component) {
    if (TakesPart(component)) component.Call(hook);
  });
}

bool Shot::HasImageSteps() const {
  bool has = false;
  components.ForEach([&](Component& component) { has |= ChangesImage(component); });
  return has;
}

// What the camera's view shows so far.
Pass Shot::CopyTarget() const {
  // A view of {0.5, 0, 0.5, 1} gives the offset (0.5, 0) and the scale (0.5, 1), which is the
  // right half of the target.
  const Rect view = camera.GetView();
  Pass copy = Pass::OfCopy(*camera.target, nullptr, 0);
  copy.draws.front().values.SetTextureOffset("_MainTex", view.Min());
  copy.draws.front().values.SetTextureScale("_MainTex", view.Size());
  return copy;
}

Pass Shot::MakeImage() {
  Temporaries temporaries;
  const Rect area = camera.GetPixelRect();
  const auto take = [&](int depthBits) {
    const RenderFormat format = camera.allowsHdr ? RenderFormat::HalfFloats : RenderFormat::Default;
    return &temporaries.Take(ToInt(RoundEven(area.width)), ToInt(RoundEven(area.height)), depthBits, format);
  };
  // Read before the loop below moves the passes away.
  const bool clearsColor = passes.front().background.has_value();
  const bool goesOn = camera.target && !clearsColor;
  RenderTexture* image = take(DepthBits);  // a step may end it, but its memory stays until the next frame
  if (goesOn) image->Draw(CopyTarget());
  for (Pass& pass : passes) {
    // The image is only as large as the view, so each pass has to fill it whole.
    pass.viewport = {0, 0, 1, 1};
    image->Draw(std::move(pass));
  }
  components.ForEach([&](Component& component) {
    if (!ChangesImage(component)) return;
    RenderTexture* const next = take(0);
    const std::shared_ptr<Still> nothing = next->GetStill();
    component.Call(&Component::OnImage, *image, *next);
    if (next->GetStill() != nothing) image = next;  // a step that has failed changes nothing
  });
  // The last step draws straight into the view, if it can.
  const Pass* last = FindCopy(*image);
  Pass copy = last ? *last : Pass::OfCopy(*image, nullptr, 0);
  copy.viewport = camera.GetView();
  // Without a target, a camera that clears no colour keeps what lies below it.
  if (!clearsColor && !goesOn) copy.background.reset();
  return copy;
}
}  // namespace platform
