#include "ui/widgets/x_logo_image.h"

#include "foundation/events/event_dispatcher.h"
#include "foundation/text/const_string.h"
#include "platform/core/display.h"
#include "platform/files/files.h"
#include "platform/files/folders.h"
#include "support/http_test.h"
#include "support/images.h"
#include "ui/controls/image_wrapper.h"

namespace {
using namespace platform;

// A login screen. Its pictures are known by their widths: the package's logo is 3 pixels wide, and its
// background 5.
struct Logos : test::HttpTest {
  Logos() {
    Folders::Instance().package = Folders::Instance().data + "/package";
    Files::MakeFolders(Folders::Instance().package);
    Write(Folders::Instance().package + files.LocalLogo, 3);
    Write(Folders::Instance().package + files.LocalLoginBG, 5);
  }
  static void Write(const std::string& path, uint32_t width) {
    Files::MakeFolders(path.substr(0, path.rfind('/')));
    Files::Replace(path, test::Png(width, 1));
  }
  void Download(uint32_t width) const { Write(Folders::Instance().data + files.LogoPath, width); }

  static SceneObject& Child(std::string_view name, SceneObject& panel) {
    return *SceneObject::Create(name, panel);
  }
  // How wide the picture is that shows on the object; 0 without one.
  static int WidthOn(const SceneObject& object) {
    const Ref<Image> image = object.Get<Image>();
    return image && image->IsEnabled() ? image->GetTexture()->width : 0;
  }

  const ConstString& files = ConstString::Instance();
  SceneObject& panel = *SceneObject::Create("panel");
  SceneObject& background = Child("Image_loginBG", panel);
  SceneObject& object = Child("logo", panel);
};

TEST_F(Logos, GiveWayToNewerOnes) {
  const size_t assets = Asset::CountLiving();
  XLogoImage& logo = *object.Add<XLogoImage>();
  EXPECT_FALSE(object.Get<Image>()->IsEnabled());
  EXPECT_FALSE(object.Get<Image>()->takesHits);
  logo.SetImage();  // there is none yet
  Finish();
  EXPECT_EQ(WidthOn(object), 3);
  EXPECT_EQ(WidthOn(background), 5);

  Download(7);
  logo.SetImage();
  Finish();
  EXPECT_EQ(WidthOn(object), 3);
  const auto tell = [] {
    EventDispatcher::TriggerEvent("OnLogoLoaded");
    Finish();
  };
  tell();
  EXPECT_EQ(WidthOn(object), 7);

  Files::Replace(Folders::Instance().data + files.LogoPath, "no picture");
  tell();
  EXPECT_EQ(WidthOn(object), 7);
  EXPECT_THAT(TakeLog(), test::Lines("there is no picture"));

  Download(9);
  logo.SetEnabled(false);
  tell();
  EXPECT_EQ(WidthOn(object), 7);
  EXPECT_EQ(Asset::CountLiving(), assets + 4);  // two textures with their sprites

  // One is on its way when the widget goes.
  logo.SetEnabled(true);
  EventDispatcher::TriggerEvent("OnLogoLoaded");
  Destroy(Ref(logo));
  Step();
  Finish();
  EXPECT_EQ(WidthOn(object), 0);
  EXPECT_EQ(WidthOn(background), 0);
  EXPECT_EQ(Asset::CountLiving(), assets);
}

TEST_F(Logos, ShowWhatWasAskedForLast) {
  Download(7);
  object.Add<XLogoImage>()->SetImage();
  Finish();
  EXPECT_EQ(WidthOn(object), 7);
}

TEST_F(Logos, HaveABackgroundThatCoversTheScreen) {
  struct Case {
    int width, height;
    Vector2 size;
  };
  for (const auto& [width, height, size] : {Case{2400, 1080, {1600, 900}},
                                            {2048, 1536, {1706.6667f, 960}},
                                            {1920, 1080, {1280, 720}},
                                            {0, 0, {100, 100}}}) {
    SCOPED_TRACE(width);
    Display::Instance().width = width;
    Display::Instance().height = height;
    SceneObject& screen = *SceneObject::Create("panel");
    SceneObject& picture = Child("Image_loginBG", screen);
    Child("logo", screen).Add<XLogoImage>();
    EXPECT_EQ(UiRect::Of(picture).GetRect().Size(), size);
  }
  // A layout may have one of its own.
  SceneObject& screen = *SceneObject::Create("panel");
  const Ref<Image> image = Child("Image_loginBG", screen).Add<Image>();
  image->SetSprite(Sprite::FromDescription({.name = "own", .width = 2}));
  Child("logo", screen).Add<XLogoImage>();
  Finish();
  EXPECT_EQ(WidthOn(image->GetOwner()), 2);
}
}  // namespace
