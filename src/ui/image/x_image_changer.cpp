#include "ui/image/x_image_changer.h"

using namespace platform;

// The catalogue is out of sight from now on.
void XImageChanger::OnCreated() { ImagesProviderProxy::GetProxy(GetOwner().Get<ImagesProvider>()); }

void XImageChanger::ChangeImage(std::string_view name) const {
  const Ref<Image> image = GetOwner().Get<Image>();
  const auto provider = ImagesProviderProxy::GetProxy(GetOwner().Get<ImagesProvider>());
  if (!image || !provider) return;
  const Ref<ImageWrapper>* found = provider->ImageWrappersDict().Find(name);
  if (!found || !*found) return;
  const Image& source = **found;
  image->SetSprite(source.GetSprite());
  image->SetMaterial(source.GetMaterial());
}

void XImageChanger::ChangeImageByGO(Ref<SceneObject> object) const {
  const Ref<Image> image = GetOwner().Get<Image>(), source = object ? object->Get<Image>() : nullptr;
  if (!image || !source) return;
  image->SetSprite(source->GetSprite());
  image->GetUiRect().SetSize(source->GetUiRect().GetRect().Size());
}
