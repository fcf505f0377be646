#include "ui/widgets/x_logo_image.h"

#include <algorithm>
#include <string>

#include "engine/core/utilities/screen_utils.h"
#include "foundation/events/event_dispatcher.h"
#include "foundation/log/logger_helper.h"
#include "foundation/text/const_string.h"
#include "loader/download/file_download_mgr.h"
#include "platform/core/display.h"
#include "platform/files/files.h"
#include "platform/files/folders.h"
#include "platform/scene/scene_object.h"
#include "ui/controls/image_wrapper.h"

using namespace platform;

namespace {
struct LogoNames : foundation::Names<LogoNames> {
  const std::string Background = Text(20225);  // the object
  const std::string NewLogo = Text(20226);     // the event
};

Ref<Image> ImageOn(SceneObject& object) {
  if (const Ref<Image> present = object.Get<Image>()) return present;
  const Ref<Image> added = object.Add<ImageWrapper>();
  added->takesHits = false;
  return added;
}

// Gives the rectangle the shape of a panel, and makes it just so large that it covers the screen.
void CoverScreen(UiRect& rect) {
  constexpr Vector2 Panel = ScreenUtils::Panel;
  const Display& display = Display::Instance();
  if (display.width <= 0 || display.height <= 0) return;  // a minimised window
  const float wideness = Panel.y * display.width / (Panel.x * display.height);
  rect.SetSize(Panel * std::max(wideness, 1 / wideness));
}
}  // namespace

void XLogoImage::SetImage() {
  if (!logo.IsThere()) LoadNewLogo();
}

void XLogoImage::OnCreated() {
  const std::string package = Folders::Instance().PackageLocation();
  logo.Init(ImageOn(GetOwner()), package + ConstString::Instance().LocalLogo);

  const Ref<SceneObject> parent = GetOwner().GetParent();
  const Ref<SceneObject> beside = parent ? parent->FindChild(LogoNames::Instance().Background) : nullptr;
  if (!beside) return;
  CoverScreen(UiRect::Of(*beside));
  background.Init(ImageOn(*beside), package + ConstString::Instance().LocalLoginBG);
}

void XLogoImage::OnEnabled() {
  EventDispatcher::AddEventListener<&XLogoImage::LoadNewLogo>(LogoNames::Instance().NewLogo, this);
}

void XLogoImage::OnDisabled() {
  EventDispatcher::RemoveEventListener<&XLogoImage::LoadNewLogo>(LogoNames::Instance().NewLogo, this);
}

void XLogoImage::OnDestroyed() {
  logo.Clear();
  background.Clear();
}

void XLogoImage::LoadNewLogo() {
  const std::string path = Folders::Instance().data + ConstString::Instance().LogoPath;
  if (Files::Exists(path)) logo.Load(path);
}

void XLogoImage::Picture::Init(Ref<Image> newImage, std::string_view path) {
  image = newImage;
  if (IsThere()) return;
  image->SetEnabled(false);
  Load(path);
}

bool XLogoImage::Picture::IsThere() const { return image && image->GetSprite(); }

void XLogoImage::Picture::Clear() {
  assets = {};
  if (image && !IsThere()) image->SetEnabled(false);
}

void XLogoImage::Picture::Load(std::string_view path) {
  const auto take = [self = Ref(*this), load = ++lastLoad](std::string_view url, Ref<Texture> texture) {
    if (!texture) return LoggerHelper::Error("XLogoImage: there is no picture {0}", url);
    if (!self || !self->image || load < self->shownLoad) return DestroyNow(texture);
    self->shownLoad = load;
    self->Show(texture);
  };
  FileDownloadMgr::Instance().LoadWwwImage(path, false, HttpWrappr::ImageAction::Unowned(take));
}

void XLogoImage::Picture::Show(Ref<Texture> texture) {
  const Ref<Sprite> sprite = Sprite::OfWhole(texture);
  image->SetSprite(sprite);
  image->SetEnabled(true);
  assets = {};  // the picture before
  assets.Add(texture);
  assets.Add(sprite);
}
