#include "resource/pool/animator_proxy.h"

#include "platform/animation/animator.h"
#include "resource/pool/object_pool.h"

using namespace platform;

AnimatorProxy::AnimatorProxy()
    : controller(AssetSlot::Fit::Of<&AnimatorProxy::PutInPlace>(this), ObjectPool::Instance()) {}

void AnimatorProxy::SetController(std::string_view path, const Action<>& callback) {
  controller.Want(path.empty() ? AssetSlot::Paths() : AssetSlot::Paths{std::string(path)}, callback);
}

bool AnimatorProxy::PutInPlace(const AssetSlot::Paths& paths, const AssetSlot::Objects& assets) {
  if (!assets[0]) {
    EngineLog::Error(paths[0] + " not found!!");
    return false;
  }
  if (const Ref<Animator> animator = GetOwner().Get<Animator>())
    animator->SetController(assets[0].As<AnimatorController>());
  return true;
}
