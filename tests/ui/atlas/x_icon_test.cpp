#include "ui/atlas/x_icon.h"

#include <limits>

#include "foundation/text/text_utils.h"
#include "platform/core/clock.h"
#include "resource/pool/asset_status.h"
#include "resource/reskin/ios_vest_setting.h"
#include "support/near.h"
#include "ui/atlas/atlas_test.h"
#include "ui/atlas/game_sprite_animation_utils.h"
#include "ui/controls/control_hooks.h"
#include "ui/image/x_image_flow_light.h"

namespace {
using namespace platform;
using testing::Each;
using testing::ElementsAre;
using testing::HasSubstr;

class Icons : public ui::AtlasTest {
 protected:
  template <class Icon = XIcon> Icon& Add() const {
    SceneObject& object = *SceneObject::Create("icon", canvas->GetOwner());
    UiRect::Of(object).SetSize({100.9f, 100});
    return *object.Add<Icon>();
  }
  static void Ask(XIcon& icon, const std::string& name) { icon.SetSprite(name, Color::White, false, 1, 1); }
  static std::string ShownBy(const XIcon& icon) { return ShownIn(icon.GetOwner()); }
};

// "|" lets all arrive that is on its way.
TEST_F(Icons, ShowTheirLastRequestWhateverArrives) {
  const struct {
    const char *requests, *shown;
  } cases[] = {{"Leaf Cloud", "Cloud"},       {"Leaf Cloud Leaf", "Leaf"},   {"Leaf Root", "Root"},
               {"Leaf | Cloud Leaf", "Leaf"}, {"Leaf | Cloud Root", "Root"}, {"Leaf | Cloud | Leaf", "Leaf"},
               {"Leaf Cloud | Leaf", "Leaf"}, {"Leaf Nothing", "Leaf"},      {"Leaf | Nothing", "Leaf"}};
  for (const auto& [requests, shown] : cases) {
    SCOPED_TRACE(requests);
    XIcon& icon = Add();
    for (const std::string_view request : foundation::Split(requests, ' '))
      request == "|" ? Arrive() : Ask(icon, std::string(request));
    Arrive();
    EXPECT_EQ(ShownBy(icon), shown);
    EXPECT_EQ(icon.GetOwner().GetChildCount(), 1);
    EXPECT_THAT(AssetStatus::GetAssetReferenceCountDict(), testing::SizeIs(2)) << "of one atlas";
    Destroy(icon);
    Step();
    EXPECT_EQ(canvas->GetOwner().GetInChildren<ImageWrapper>(), nullptr);
    Destroy(canvas->GetOwner().GetChild(0));
  }
  EXPECT_THAT(TakeLog(), test::Lines("Key [Nothing] not found"));
}

TEST_F(Icons, LoadAnAtlasOnceHoweverOftenTheyAreAsked) {
  XIcon &icon = Add(), &other = Add();
  for (int frame = 0; frame < 20; ++frame) {
    Ask(other, "Ghost");
    for (const char* name : {"Ghost", "Nothing", "Cloud", "Leaf"}) Ask(icon, name);
    EXPECT_THAT(AssetStatus::GetAssetReferenceCountDict(), Each(testing::Pair(testing::_, testing::Le(1))));
    Settle();
    Step();
  }
  EXPECT_EQ(ShownBy(icon), "Leaf");
  EXPECT_THAT(TakeLog(), testing::UnorderedElementsAre(HasSubstr("Lost.prefab"), HasSubstr("Key [Nothing]")));
}

TEST_F(Icons, ThatAreCopiesShowOnlyTheirOwnRequest) {
  XIcon& icon = Add();
  SceneObject::Create("frame", icon.GetOwner());
  Ask(icon, "Leaf");
  Arrive();
  XIcon& copy = *SceneObject::Copy(icon.GetOwner(), canvas->GetOwner())->Get<XIcon>();
  EXPECT_EQ(ShownBy(copy), "Leaf");
  Ask(copy, "Cloud");
  Arrive();
  EXPECT_EQ(ShownBy(copy), "Cloud");
  EXPECT_EQ(copy.GetOwner().GetChildCount(), 2);
  EXPECT_EQ(ShownBy(icon), "Leaf");
}

TEST_F(Icons, PlaceASpriteWhereItWasCutFromItsFrame) {
  const struct {
    bool autoSize;
    Vector2 place, size, icon;
  } cases[] = {{false, {25, -25}, {50, 25}, {100.9f, 100}}, {true, {0, 0}, {20, 5}, {20, 5}}};
  for (const auto& [autoSize, place, size, own] : cases) {
    XIcon& icon = Add();
    icon.AutoSize(autoSize);
    icon.SetSprite("Root", Color::Black, true, 1, 2);
    Arrive();
    const ImageWrapper& image = *icon.GetImageWrapper();
    const UiRect& rect = image.GetUiRect();
    EXPECT_EQ(UiRect::Of(icon.GetOwner()).GetRect().Size(), own);
    const Vector3 corner = UiRect::Of(icon.GetOwner()).GetWorldCorners()[1];
    EXPECT_THAT(rect.GetWorldCorners()[1], test::IsNear(corner + Vector3{place.x, place.y, 0}));
    EXPECT_EQ(rect.GetRect().Size(), size);
    EXPECT_EQ(image.GetTransform().GetLocalScale(), Vector3::One * 2);
    EXPECT_EQ(image.GetColor(), Color::Black);
    EXPECT_TRUE(image.takesHits);
    EXPECT_EQ(icon.GetSize(), Vector2(20, 5));

    SceneObject& object = icon.GetOwner();
    UiRect::Of(object).SetSize({80, 40});
    GameAtlasUtils::AddSprite(object, "Leaf", {});
    EXPECT_EQ(rect.GetRect().Size(), Vector2(100, 100));
    GameAtlasUtils::AddSprite(object, "Seed", {.resetContainer = true});
    EXPECT_EQ(rect.GetRect().Size(), Vector2(80, 40));
  }
}

TEST_F(Icons, ChangeOnlyForAnotherNameColourOrGray) {
  XIcon& icon = Add();
  Ask(icon, "Leaf");
  Arrive();
  icon.SetSprite("Leaf", Color::White, true, 1, 3);
  EXPECT_FALSE(icon.GetImageWrapper()->takesHits);
  const ImageWrapper& image = *icon.GetImageWrapper();
  image.GetTransform().SetLocalEulerAngles({0, 0, 30});
  icon.SetSprite("Leaf", Color::Black, true, 1, 3);
  EXPECT_EQ(image.GetColor(), Color::Black);
  EXPECT_TRUE(image.takesHits);
  EXPECT_EQ(image.GetTransform().GetLocalEulerAngles(), Vector3::Zero);
}

TEST_F(Icons, ShowASubstituteWhileTheirAtlasIsNotDownloaded) {
  const std::string& substitute = XIcon::Names::Instance().m_spResPath;
  Assets::Start({{"Table.u"}, {"Herbs.folder.u"}, {"Herbs.prefab.u"}, {"Wait.folder.u"}, {"Wait.prefab.u"}},
                {{GameAtlasUtils::Instance().ATLAS_JSON_PATH, {"Table.u"}},
                 {"Herbs.prefab", {"Herbs.folder.u", "Herbs.prefab.u"}},
                 {substitute, {"Wait.folder.u", "Wait.prefab.u"}}});
  Assets::Put("Wait.folder.u", BundleWriter().Add(XIcon::Names::Instance().m_spSpriteName, "sprite", "{}"));
  Assets::Put("Wait.prefab.u", BundleWriter().Add("Wait", "template", R"({"components": [
        {"type": "ImageWrapper", "fields": {"spriteKeyTemplate": "Wait${0}.u"}}]})"));
  ObjectPool& pool = ObjectPool::Instance();
  const auto usual =
      std::exchange(pool.GetResMapping,
                    decltype(pool.GetResMapping)::Unowned([&](std::string_view) { return substitute; }));
  XIcon& icon = Add();
  XIconAnimOnce& animated = Add<XIconAnimOnce>();
  const auto ask = [&] {
    Ask(icon, "Leaf");
    animated.SetSprites({"Root", "Seed"}, 0.1f);
    Arrive();
  };
  ask();
  EXPECT_EQ(ShownBy(icon) + ShownBy(animated), "icon_loadingicon_loading");
  pool.GetResMapping = usual;
  ask();
  EXPECT_EQ(ShownBy(icon) + ShownBy(animated), "LeafSeed");
}

// Three frames for each sprite, and a quarter of a second.
TEST_F(Icons, GoThroughTheirSpritesByFramesOrByTime) {
  XIconAnim& looping = Add<XIconAnim>();
  looping.SetSpeed(3);
  looping.SetSprites({"Leaf", "Root", "Seed"}, Color::White, false);
  Arrive();
  StepUntil(looping.GetOwner(), "Seed");
  StepUntil(looping.GetOwner(), "Leaf");
  EXPECT_THAT(WatchFrames(looping.GetOwner(), 9),
              ElementsAre("Leaf", "Leaf", "Root", "Root", "Root", "Seed", "Seed", "Seed", "Leaf"));
  EXPECT_EQ(looping.GetImageWrapper()->GetUiRect().GetRect().Size(), Vector2(100, 100));
  looping.SetSprites({"Leaf", "Root", "Seed"}, Color::White, false);
  EXPECT_THAT(WatchFrames(looping.GetOwner(), 3), ElementsAre("Leaf", "Leaf", "Root"))
      << "the same list goes on";
  looping.SetSpeed(std::numeric_limits<int32_t>::min());  // each frame, as with 1
  for (void (*pause)(XIconAnim&) : {+[](XIconAnim& icon) { icon.SetIsAnimation(false); },
                                    +[](XIconAnim& icon) { icon.SetPlayAnimation(false); }}) {
    pause(looping);
    EXPECT_THAT(WatchFrames(looping.GetOwner(), 4), Each("Root"));
    looping.SetIsAnimation(true);
    Step();
    StepUntil(looping.GetOwner(), "Root");
  }
  looping.SetSprites({"Leaf", "Seed"}, Color::White, false);
  EXPECT_THAT(WatchFrames(looping.GetOwner(), 3), Each("Leaf")) << "another list, paused as before";
  looping.SetPlayAnimation(true);
  EXPECT_THAT(WatchFrames(looping.GetOwner(), 3), ElementsAre("Leaf", "Seed", "Leaf"));

  XIconAnimOnce& once = Add<XIconAnimOnce>();
  const auto watch = [&](bool ignoresTimeScale, float seconds = 1) {
    once.SetIgnoreTimeScale(ignoresTimeScale);
    once.GetOwner().SetActive(false);
    once.SetSprites({"Leaf", "Root", "Seed", "Leaf"}, seconds);
    std::string shown;
    for (int quarter = 0; quarter < 6; ++quarter) {
      shown += ShownBy(once) + ' ';
      Step(0.25);
    }
    return shown;
  };
  watch(false);
  Arrive();
  EXPECT_EQ(watch(false), "Leaf Leaf Root Seed Leaf Leaf ");
  EXPECT_EQ(watch(false, 0), "Leaf Leaf Leaf Leaf Leaf Leaf ");
  Clock::SetTimeScale(0);
  EXPECT_EQ(watch(false), "Leaf Leaf Leaf Leaf Leaf Leaf ");
  EXPECT_EQ(watch(true), "Leaf Leaf Root Seed Leaf Leaf ");
}

TEST_F(Icons, TellAScriptOnceWhichMayDestroyThem) {
  RunMain(R"(
    function Watch(icon, destroys)
      icon:SetResetCallBack(function(image)
        Record('OnReset', image.owner.parent == icon.owner)
        if destroys then LuaFacade.Destroy(icon.owner) end
      end)
    end)");
  for (const bool destroys : {false, true}) {
    for (const Ref<XIcon> icon :
         {Ref(Add()), Ref<XIcon>(Add<XIconAnim>()), Ref<XIcon>(Add<XIconAnimOnce>())}) {
      LuaDriver::Instance()->CallFunction("Watch", icon, destroys);
      Ask(*icon, "Leaf");
      Arrive();
      EXPECT_EQ(!icon, destroys);
      if (icon) Ask(*icon, "Root");
      EXPECT_THAT(TakeCalls(), ElementsAre("OnReset(true)"));
    }
  }
}

TEST_F(Icons, KeepTheirGrayBelowAFlowingLight) {
  ui::FindShader.Set(decltype(ui::FindShader)::Callback::Unowned(
      [](std::string_view name) { return Shader::Create(name, {}); }));
  XIcon& icon = Add();
  const auto show = [&](float gray, float blur, bool flowLight) {
    icon.SetBlur(blur, Color::White);
    icon.FlowLight(flowLight);
    icon.SetSprite("Leaf", Color::White, false, gray, 1);
    Arrive();
    const Ref<Material> material = icon.GetImageWrapper()->GetMaterial();
    return material ? material->shader->name : "";
  };
  EXPECT_EQ(show(0, 0, true), "UGUI_FLOWLIGHT");
  EXPECT_EQ(show(0.5f, 0, true), "UGUI_FLOWLIGHT");
  const int rebuilds = icon.GetImageWrapper()->GetRebuilds().vertices;
  EXPECT_EQ(show(0.2f, 0, false), "UGUI_IMAGEGREY");
  EXPECT_EQ(icon.GetImageWrapper()->GetRebuilds().vertices, rebuilds + 1);
  EXPECT_EQ(show(0.3f, 2, false), "UGUI_IMAGEBLUR");
  EXPECT_EQ(show(0.4f, 0, true), "UGUI_FLOWLIGHT");
  const auto copy = [&] {
    return SceneObject::Copy(icon.GetImageWrapper()->GetOwner(), canvas->GetOwner())->Get<ImageWrapper>();
  };
  const Ref<ImageWrapper> gray = copy();
  EXPECT_EQ(show(1, 0, true), "UGUI_FLOWLIGHT");
  const Ref<ImageWrapper> plain = copy();
  for (const Ref<ImageWrapper>& image : {gray, plain}) Destroy(image->GetOwner().Get<XImageFlowLight>());
  Step();
  EXPECT_EQ(gray->GetMaterial()->shader->name, "UGUI_IMAGEGREY");
  EXPECT_FALSE(plain->GetMaterial());

  EXPECT_EQ(show(0.5f, 0, false), "UGUI_IMAGEGREY");
  IOSVestSetting::Instance().ForIOSVest = true;
  icon.GetImageWrapper()->GetSprite()->hideFlags = IOSVestSetting::HiddenInInspector;
  icon.SetSprite("Root", Color::White, false, 0.5f, 1);
  icon.SetSprite("Leaf", Color::White, false, 0.5f, 1);
  EXPECT_TRUE(icon.GetImageWrapper()->ForIOSVest);
  EXPECT_EQ(icon.GetImageWrapper()->GetMaterial()->shader->name, "UGUI_IMAGEGREY");
  EXPECT_THAT(TakeLog(), Each(HasSubstr("Fx/UI/FlowLight.png")));
}
}  // namespace
