#include "platform/render/render_texture.h"

#include <algorithm>
#include <utility>

#include "platform/core/singleton.h"
#include "platform/picture/painting.h"
#include "platform/picture/pictures.h"

namespace platform {
namespace {
struct Pool {
  std::vector<Ref<RenderTexture>> out;
  std::vector<Ref<RenderTexture>> idle;
};
}  // namespace

RenderTexture::RenderTexture(int width, int height, int depthBits, RenderFormat format)
    : Texture(width, height, TextureKind::Flat), depthBits(depthBits), format(format) {
  Reset();
}

void RenderTexture::Reset() {
  name.clear();
  hideFlags = 0;
  sampling = {.repeats = false};
  Discard();
}

Ref<RenderTexture> RenderTexture::Create(int width, int height, int depthBits, RenderFormat format) {
  if (width <= 0 || height <= 0) throw Error("a render texture cannot be {} x {}", width, height);
  return Store(std::unique_ptr<RenderTexture>(new RenderTexture(width, height, depthBits, format)));
}

Ref<RenderTexture> RenderTexture::TakeTemporary(int width, int height, int depthBits, RenderFormat format) {
  auto& [out, idle] = Singleton<Pool>();
  std::erase(idle, nullptr);
  const auto fits = [&](const Ref<RenderTexture>& texture) {
    return texture->width == width && texture->height == height && texture->depthBits == depthBits &&
           texture->format == format;
  };
  const auto found = std::ranges::find_if(idle, fits);
  if (found == idle.end()) return out.emplace_back(Create(width, height, depthBits, format));
  out.push_back(*found);
  idle.erase(found);
  return out.back();
}

void RenderTexture::GiveBack(Ref<RenderTexture> temporary) {
  auto& [out, idle] = Singleton<Pool>();
  if (!temporary || !std::erase(out, temporary))
    throw Error("only a temporary texture that is out can be given back");
  temporary->Reset();
  idle.push_back(temporary);
}

size_t RenderTexture::CountTemporaries() {
  std::vector<Ref<RenderTexture>>& out = Singleton<Pool>().out;
  std::erase(out, nullptr);
  return out.size();
}

void RenderTexture::Discard() { SetPixels(Pixels(1, 1)); }

void RenderTexture::Draw(Pass pass) {
  const bool coversAll = pass.background && pass.viewport == Rect{0, 0, 1, 1};
  // Others may hold the present picture, and that must not change.
  const bool goesOn = !coversAll && Painting::Of(still) && still.use_count() == 1;
  if (!goesOn) still = std::make_shared<Painting>(width, height, coversAll ? nullptr : still);
  static_cast<Painting&>(*still).Add(std::move(pass));
}

void RenderTexture::Copy(Texture& source, const Ref<Material>& material, int shaderPass) {
  if (Pictures::Instance().areWanted) Draw(Pass::OfCopy(source, material, shaderPass));
}

Temporaries::~Temporaries() {
  for (const Ref<RenderTexture>& texture : taken) {
    if (texture) RenderTexture::GiveBack(texture);
  }
}

RenderTexture& Temporaries::Take(int width, int height, int depthBits, RenderFormat format) {
  return *taken.emplace_back(
      RenderTexture::TakeTemporary(std::max(1, width), std::max(1, height), depthBits, format));
}
}  // namespace platform
