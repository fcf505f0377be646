#include "foundation/http/bundle_content.h"

#include "foundation/text/utf8.h"
#include "platform/assets/bundle.h"
#include "platform/core/error.h"
#include "platform/render/texture.h"

namespace foundation {
namespace {
using namespace platform;

struct OpenBundle {
  ~OpenBundle() { bundle->Unload(dropObjects); }

  const Ref<Bundle> bundle;
  bool dropObjects = true;
};
}  // namespace

std::string TakeMainBytes(WebRequest& request) {
  const OpenBundle open{request.GetBundle()};
  const Ref<TextAsset> text = open.bundle->GetMain().As<TextAsset>();
  if (!text) throw Error("the bundle's main asset is no text");
  return text->GetBytes();
}

std::string TakeMainText(WebRequest& request) { return WithoutByteOrderMark(TakeMainBytes(request)); }

Ref<Texture> TakeMainTexture(WebRequest& request) {
  OpenBundle open{request.GetBundle()};
  const Ref<Texture> texture = open.bundle->GetMain().As<Texture>();
  open.dropObjects = !texture;
  return texture;
}
}  // namespace foundation
