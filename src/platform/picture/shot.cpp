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
}  // namespace

Shot::Shot(Camera& camera) : camera(camera), outer(std::exchange(Singleton<AtWork>().shot, this)) {
  camera.GetOwner().CollectCreated(components);
}

Shot::~Shot() { Singleton<AtWork>().shot = outer; }

Shot& Shot::Of(const Camera& camera) {
  Shot* const shot = Singleton<AtWork>().shot;
  if (!shot || &shot->camera != &camera || shot->passes.empty())
    throw Error("{} has drawn nothing over which a square could lie", camera.Describe());
  return *shot;
}

std::vector<Pass> Shot::Take(Camera& camera) {
  Shot shot(camera);
  shot.Tell(&Component::OnDrawing);
  shot.Add(Pass::Of(camera));
  shot.Tell(&Component::OnDrawn);
  if (shot.HasImageSteps()) return {shot.MakeImage()};
  return std::move(shot.passes);
}

void Shot::Tell(void (Component::*hook)()) const {
  components.ForEach([hook](Component& component) {
    if (component.IsRunning()) component.Call(hook);
  });
}

bool Shot::HasImageSteps() const {
  bool has = false;
  components.ForEach(
      [&](Component& component) { has |= component.IsRunning() && component.componentClass->changesImages; });
  return has;
}

// What its view shows so far.
Pass Shot::CopyTarget() const {
  const Rect view = camera.GetView();
  Pass copy = Pass::OfCopy(*camera.target, nullptr, 0);
  copy.draws.front().values.SetTextureOffset("_MainTex", view.Min());
  copy.draws.front().values.SetTextureScale("_MainTex", view.Size());
  return copy;
}

Pass Shot::MakeImage() {
  const Rect area = camera.GetPixelRect();
  const auto take = [&](int depthBits) {
    const auto side = [](float pixels) { return std::max(1, ToInt(RoundEven(pixels))); };
    const RenderFormat format = camera.allowsHdr ? RenderFormat::HalfFloats : RenderFormat::Default;
    return RenderTexture::TakeTemporary(side(area.width), side(area.height), depthBits, format);
  };
  const bool clearsColor = camera.clear == CameraClear::Sky || camera.clear == CameraClear::Color;
  const bool goesOn = camera.target && !clearsColor;
  Ref<RenderTexture> image = take(DepthBits);
  if (goesOn) image->Draw(CopyTarget());
  for (Pass& pass : passes) {
    pass.viewport = {0, 0, 1, 1};
    image->Draw(std::move(pass));
  }
  components.ForEach([&](Component& component) {
    if (!component.IsRunning() || !component.componentClass->changesImages) return;
    const Ref<RenderTexture> next = take(0);
    component.Call(&Component::OnImage, *image, *next);
    if (!Painting::Of(next->GetStill())) next->Copy(*image);  // a step that has failed changes nothing
    RenderTexture::GiveBack(std::exchange(image, next));
  });
  // The last step draws straight into the view, if it can.
  const std::vector<Pass>& last = Painting::Of(image->GetStill())->GetPasses();
  const bool isCopy = last.size() == 1 && last.front().IsSquare() && last.front().background;
  Pass copy = isCopy ? last.front() : Pass::OfCopy(*image, nullptr, 0);
  copy.viewport = camera.GetView();
  if (!clearsColor && !goesOn) copy.background.reset();
  RenderTexture::GiveBack(image);
  return copy;
}
}  // namespace platform
