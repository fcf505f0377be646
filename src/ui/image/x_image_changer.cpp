#include "ui/image/x_image_changer.h"

using namespace platform;

// The catalogue is out of sight from now on.
void XImageChanger::OnCreated() {
  image = GetOwner().Get<Image>();
  provider = ImagesProviderProxy::GetProxy(GetOwner().Get<ImagesProvider>());
}

void XImageChanger::ChangeImage(std::string_view name) const {
  if (!image || !provider) return;
  const Ref<ImageWrapper>* found = provider->ImageWrappersDict().Find(name);
  if (!found || !*found) return;
  const Image& source = **found;
  image->SetSprite(source.GetSprite());
  image->SetMaterial(source.GetMaterial());
}

void XImageChanger::ChangeImageByGO(Ref<SceneObject> object) const {
  const Ref<Image> source = object ? object->Get<Image>() : nullptr;
  if (!image || !source) return;
  image->SetSprite(source->GetSprite());
  image->GetUiRect().SetSize(source->GetUiRect().GetRect().Size());
}
