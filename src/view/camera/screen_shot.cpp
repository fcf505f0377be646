#include "view/camera/screen_shot.h"

#include <algorithm>
#include <ranges>
#include <tuple>
#include <utility>
#include <vector>

#include "platform/render/renderer.h"
#include "platform/scene/scene_object.h"
#include "resource/shaders/shader_runtime.h"
#include "view/camera/photograph_looks.h"

using namespace platform;
using view::PhotographShaders;

namespace {
struct PhotographNames : foundation::Names<PhotographNames> {
  const std::string ScreenShot = Text(101), BlurredScreenShot = Text(107);  // textures
  const std::string Focus = Text(105);                                      // the layer of what stays sharp
};

// The work on one photograph. In the end camera and objects are as they were, and what was needed on the way
// is gone.
class Work {
 public:
  Work(Camera& camera, int depthBits)
      : camera(camera), before(camera.target, camera.viewport, camera.clear, camera.layers) {
    const Rect view = camera.GetPixelRect();
    film = temporaries.Take(ToInt(RoundEven(view.width)), ToInt(RoundEven(view.height)), depthBits);
    camera.target = film;
    camera.viewport = {0, 0, 1, 1};
  }
  Work(const Work&) = delete;
  Work& operator=(const Work&) = delete;
  ~Work() {
    std::tie(camera.target, camera.viewport, camera.clear, camera.layers) = before;
    // Backwards, since an object may have been moved twice.
    for (const auto& [object, layer] : std::views::reverse(moved)) {
      if (object) object->SetLayer(layer);
    }
  }

  void MoveTo(int layer, const SceneObject& tree) {
    for (const Ref<Renderer>& renderer : tree.GetAllInChildren<Renderer>()) {
      SceneObject& object = renderer->GetOwner();
      moved.emplace_back(object, object.GetLayer());
      object.SetLayer(layer);
    }
  }

  // Softens the film, by way of a smaller picture.
  void Soften(Ref<Shader> shrinkShader, Ref<Shader> blurShader) {
    constexpr float BlurStep = 1.0f / 280;  // of the height
    constexpr int Shrinking = 4;
    const int width = std::max(1, film->width / Shrinking), height = std::max(1, film->height / Shrinking);
    const Ref<RenderTexture> first = temporaries.Take(width, height),
                             second = temporaries.Take(width, height);
    const Ref<Material> shrink = Make(shrinkShader), blur = Make(blurShader);
    const std::string& offsets = PhotographShaders::Instance()._SampleOffsets;

    shrink->SetVector(offsets, {1.0f / (width * Shrinking), 1.0f / (height * Shrinking)});
    first->Copy(*film, shrink);
    blur->SetVector(offsets, {BlurStep / film->width * film->height, 0});
    second->Copy(*first, blur);
    blur->SetVector(offsets, {0, BlurStep});
    first->Copy(*second, blur);
    film->Copy(*first);
  }

  Ref<RenderTexture> Finish(Ref<Shader> copyShader, const std::string& name) {
    const Ref<Material> copy = Make(copyShader);
    copy->SetFloat(PhotographShaders::Instance()._Opaque, 1);
    film->sampling.blends = false;
    const Ref<RenderTexture> photograph = RenderTexture::Create(film->width, film->height);
    photograph->name = name;
    photograph->Copy(*film, copy);
    return photograph;
  }

 private:
  Ref<Material> Make(Ref<Shader> shader) {
    const Ref<Material> material = Material::Create(shader);
    materials.Add(material);
    return material;
  }

  Camera& camera;
  const std::tuple<Ref<RenderTexture>, Rect, CameraClear, LayerMask> before;
  Temporaries temporaries;
  Ref<RenderTexture> film;  // into which the camera draws
  OwnedAssets materials;
  std::vector<std::pair<Ref<SceneObject>, int>> moved;  // with their former layers
};

// Null if the device cannot run the shader.
Ref<Shader> FindShader(const std::string& name) {
  const Ref<Shader> shader = ShaderRuntime::Instance().loader->Find(name);
  return shader && shader->isSupported ? shader : nullptr;
}
}  // namespace

Ref<RenderTexture> ScreenShot::GetScreenShot(Camera& camera) {
  const Ref<Shader> copy = FindShader(PhotographShaders::Instance().ScreenShotCopy);
  if (!copy) return nullptr;
  Work work(camera, 8);
  camera.RenderOnce();
  return work.Finish(copy, PhotographNames::Instance().ScreenShot);
}

Ref<RenderTexture> ScreenShot::GetBackgroundBlurScreenShot(
    Camera& camera, std::span<const Ref<SceneObject>> foregroundObjList) {
  const PhotographShaders& shaders = PhotographShaders::Instance();
  const Ref<Shader> shrink = FindShader(shaders.ScreenShotDownsample),
                    blur = FindShader(shaders.ScreenShotBlur), copy = FindShader(shaders.ScreenShotCopy);
  if (!shrink || !blur || !copy) return nullptr;

  Work work(camera, 16);
  const int sharpLayer = Layers::NumberOf(PhotographNames::Instance().Focus);
  for (const Ref<SceneObject>& object : foregroundObjList) work.MoveTo(sharpLayer, *object);
  camera.layers &= ~Layers::Bit(sharpLayer);
  camera.RenderOnce();
  work.Soften(shrink, blur);
  camera.layers = Layers::Bit(sharpLayer);
  camera.clear = CameraClear::Nothing;
  camera.RenderOnce();
  return work.Finish(copy, PhotographNames::Instance().BlurredScreenShot);
}

Ref<RenderTexture> ScreenShot::GetBackgroundBlurScreenShot(Camera& camera, SceneObject& foregroundObj) {
  const Ref<SceneObject> only = foregroundObj;
  return GetBackgroundBlurScreenShot(camera, {&only, 1});
}
