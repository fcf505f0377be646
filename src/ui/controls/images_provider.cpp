#include "ui/controls/images_provider.h"

using namespace platform;

Ref<ImagesProviderProxy> ImagesProviderProxy::GetProxy(Ref<ImagesProvider> imagesProvider) {
  const Ref<SceneObject> root = imagesProvider ? imagesProvider->itemsRoot : nullptr;
  if (!root) return nullptr;
  const Ref<ImagesProviderProxy> proxy = root->Get<ImagesProviderProxy>();
  return proxy ? proxy : root->Add<ImagesProviderProxy>();
}

const std::vector<ImagesProviderProxy::Image>& ImagesProviderProxy::ImageWrappers() {
  if (imageWrappers.empty()) {
    for (const Ref<SceneObject>& child : GetOwner().GetChildren())
      imageWrappers.push_back(child->Get<ImageWrapper>());
  }
  return imageWrappers;
}

const OrderedMap<std::string, ImagesProviderProxy::Image>& ImagesProviderProxy::ImageWrappersDict() {
  if (imageWrappersDict.IsEmpty()) {
    for (const Ref<SceneObject>& child : GetOwner().GetChildren())
      imageWrappersDict.Set(child->GetName(), child->Get<ImageWrapper>());
  }
  return imageWrappersDict;
}

void ImagesProviderProxy::OnCreated() { GetTransform().SetLocalScale({}); }
