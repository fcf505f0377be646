#include "foundation/http/bundle_content.h"

#include "platform/core/error.h"
#include "platform/data/byte_order_mark.h"

namespace foundation {
namespace {
using namespace platform;

struct OpenBundle {
  ~OpenBundle() { bundle->Unload(dropObjects); }

  const Ref<Bundle> bundle;
  bool dropObjects = true;
};
}  // namespace

std::string TakeMainBytes(Ref<Bundle> bundle) {
  const OpenBundle open{bundle};
  const Ref<TextAsset> text = open.bundle->GetMain().As<TextAsset>();
  if (!text) throw Error("the bundle's main asset is no text");
  return text->GetBytes();
}

std::string TakeMainText(Ref<Bundle> bundle) { return WithoutByteOrderMark(TakeMainBytes(bundle)); }

Ref<Texture> TakeMainTexture(Ref<Bundle> bundle) {
  OpenBundle open{bundle};
  const Ref<Texture> texture = open.bundle->GetMain().As<Texture>();
  open.dropObjects = !texture;
  return texture;
}
}  // namespace foundation
