#include "platform/render/render_texture.h"

#include <algorithm>
#include <utility>
#include <vector>

#include "platform/core/singleton.h"

namespace platform {
namespace {
struct Temporaries {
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
  pass.reset();
  isPainted = true;
  SetPixels(Pixels(1, 1));
}

Ref<RenderTexture> RenderTexture::Create(int width, int height, int depthBits, RenderFormat format) {
  if (width <= 0 || height <= 0) throw Error("a render texture cannot be {} x {}", width, height);
  return Store(std::unique_ptr<RenderTexture>(new RenderTexture(width, height, depthBits, format)));
}

Ref<RenderTexture> RenderTexture::TakeTemporary(int width, int height, int depthBits, RenderFormat format) {
  auto& [out, idle] = Singleton<Temporaries>();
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
  auto& [out, idle] = Singleton<Temporaries>();
  if (!temporary || !std::erase(out, temporary))
    throw Error("only a temporary texture that is out can be given back");
  temporary->Reset();
  idle.push_back(temporary);
}

size_t RenderTexture::CountTemporaries() {
  std::vector<Ref<RenderTexture>>& out = Singleton<Temporaries>().out;
  std::erase(out, nullptr);
  return out.size();
}

void RenderTexture::Draw(Pass newPass) {
  const bool coversAll = newPass.background && newPass.viewport == Rect{0, 0, 1, 1};
  if (!coversAll) GetPixels();
  pass = std::move(newPass);
  isPainted = false;
}

const Pixels& RenderTexture::GetPixels() {
  // Marked first: a camera that sees its own target sees there what it held before.
  if (!std::exchange(isPainted, true)) {
    const Pixels& before = Texture::GetPixels();
    const bool hasSize = before.width == width && before.height == height;
    SetPixels(Paint({*pass}, hasSize ? before : Pixels(width, height)));
  }
  return Texture::GetPixels();
}
}  // namespace platform
