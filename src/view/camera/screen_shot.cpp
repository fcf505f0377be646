#include "view/camera/screen_shot.h"

#include <algorithm>
#include <ranges>
#include <utility>
#include <vector>

#include "foundation/text/a10001.h"
#include "platform/render/renderer.h"
#include "platform/scene/scene_object.h"
#include "resource/shaders/shader_runtime.h"
#include "view/camera/photograph_looks.h"

using namespace platform;
using view::PhotographShaders;

namespace {
constexpr float BlurStep = 1.0f / 280;  // of the picture's height
constexpr int Shrinking = 4;            // of its sides, before it is blurred

struct Names : foundation::Names<Names> {
  const std::string PlainPhotograph = Text(101);
  const std::string SoftPhotograph = Text(107);
  const std::string SharpLayer = Text(105);
};

struct Size {
  int width, height;
};

Size SizeOf(const Camera& camera) {
  const Rect view = camera.GetPixelRect();
  return {ToInt(RoundEven(view.width)), ToInt(RoundEven(view.height))};
}

// A temporary texture for as long as this lives.
class Temporary {
 public:
  explicit Temporary(Size size, int depthBits = 0)
      : texture(RenderTexture::TakeTemporary(size.width, size.height, depthBits)) {}
  Temporary(const Temporary&) = delete;
  Temporary& operator=(const Temporary&) = delete;
  ~Temporary() { RenderTexture::GiveBack(texture); }

  RenderTexture& operator*() const { return *texture; }
  RenderTexture* operator->() const { return &*texture; }

 private:
  const Ref<RenderTexture> texture;
};

// Lets a camera draw into another texture, all over that. In the end the camera is as it was.
class CameraLoan {
 public:
  CameraLoan(Camera& camera, RenderTexture& film)
      : camera(camera),
        target(std::exchange(camera.target, film)),
        viewport(std::exchange(camera.viewport, {0, 0, 1, 1})),
        clear(camera.clear),
        layers(camera.layers) {}
  CameraLoan(const CameraLoan&) = delete;
  CameraLoan& operator=(const CameraLoan&) = delete;
  ~CameraLoan() {
    camera.target = target;
    camera.viewport = viewport;
    camera.clear = clear;
    camera.layers = layers;
  }

 private:
  Camera& camera;
  const Ref<RenderTexture> target;
  const Rect viewport;
  const CameraClear clear;
  const LayerMask layers;
};

// Keeps objects on another layer while it lives.
class LayerLoan {
 public:
  explicit LayerLoan(int layer) : layer(layer) {}
  LayerLoan(const LayerLoan&) = delete;
  LayerLoan& operator=(const LayerLoan&) = delete;
  // Backwards, since one may have been taken twice.
  ~LayerLoan() {
    for (const auto& [object, former] : std::views::reverse(taken)) {
      if (object) object->SetLayer(former);
    }
  }

  void Take(SceneObject& object) {
    taken.emplace_back(object, object.GetLayer());
    object.SetLayer(layer);
  }

 private:
  const int layer;
  std::vector<std::pair<Ref<SceneObject>, int>> taken;
};

// Null if the device cannot show it.
Ref<Shader> FindShader(const std::string& name) {
  const Ref<Shader> shader = ShaderRuntime::Instance().loader->Find(name);
  return shader && shader->isSupported ? shader : nullptr;
}

// A material for as long as this lives.
class OwnMaterial {
 public:
  explicit OwnMaterial(Ref<Shader> shader) : material(Material::Create(shader)) { owned.Add(material); }

  const Ref<Material> material;

 private:
  OwnedAssets owned;
};

// By way of a smaller picture.
void Soften(RenderTexture& picture, Ref<Shader> shrinkShader, Ref<Shader> blurShader) {
  const std::string& offsets = PhotographShaders::Instance().SampleOffsets;
  const auto width = static_cast<float>(picture.width), height = static_cast<float>(picture.height);
  const OwnMaterial shrink(shrinkShader), blur(blurShader);
  const Size size{std::max(1, picture.width / Shrinking), std::max(1, picture.height / Shrinking)};
  const Temporary first(size), second(size);

  shrink.material->SetVector(offsets, {1.0f / (size.width * Shrinking), 1.0f / (size.height * Shrinking)});
  first->Copy(picture, shrink.material);
  blur.material->SetVector(offsets, {BlurStep / width * height, 0});
  second->Copy(*first, blur.material);
  blur.material->SetVector(offsets, {0, BlurStep});
  first->Copy(*second, blur.material);
  picture.Copy(*first);
}

Ref<RenderTexture> Develop(RenderTexture& film, Ref<Shader> copyShader, const std::string& name) {
  const OwnMaterial copy(copyShader);
  copy.material->SetFloat(PhotographShaders::Instance().Opaque, 1);
  film.sampling.blends = false;
  const Ref<RenderTexture> photograph = RenderTexture::Create(film.width, film.height);
  photograph->name = name;
  photograph->Copy(film, copy.material);
  return photograph;
}
}  // namespace

Ref<RenderTexture> ScreenShot::GetScreenShot(Camera& camera) {
  const Ref<Shader> copy = FindShader(PhotographShaders::Instance().Copy);
  if (!copy) return nullptr;
  const Temporary film(SizeOf(camera), 8);
  const CameraLoan loan(camera, *film);
  camera.RenderOnce();
  return Develop(*film, copy, Names::Instance().PlainPhotograph);
}

Ref<RenderTexture> ScreenShot::GetBackgroundBlurScreenShot(
    Camera& camera, std::span<const Ref<SceneObject>> foregroundObjList) {
  const PhotographShaders& shaders = PhotographShaders::Instance();
  const Ref<Shader> shrink = FindShader(shaders.Shrink), blur = FindShader(shaders.Blur),
                    copy = FindShader(shaders.Copy);
  if (!shrink || !blur || !copy) return nullptr;

  const Temporary film(SizeOf(camera), 16);
  const CameraLoan loan(camera, *film);
  const int sharpLayer = Layers::NumberOf(Names::Instance().SharpLayer);
  LayerLoan sharp(sharpLayer);
  for (const Ref<SceneObject>& object : foregroundObjList) {
    for (const Ref<Renderer>& renderer : object->GetAllInChildren<Renderer>())
      sharp.Take(renderer->GetOwner());
  }
  camera.layers &= ~Layers::Bit(sharpLayer);
  camera.RenderOnce();
  Soften(*film, shrink, blur);
  camera.layers = Layers::Bit(sharpLayer);
  camera.clear = CameraClear::Nothing;
  camera.RenderOnce();
  return Develop(*film, copy, Names::Instance().SoftPhotograph);
}

Ref<RenderTexture> ScreenShot::GetBackgroundBlurScreenShot(Camera& camera, SceneObject& foregroundObj) {
  const Ref<SceneObject> only = foregroundObj;
  return GetBackgroundBlurScreenShot(camera, {&only, 1});
}
