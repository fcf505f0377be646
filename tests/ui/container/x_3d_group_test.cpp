#include "ui/container/x_3d_group.h"

#include "platform/controls/panel_test.h"

namespace {
using namespace platform;

struct ParallaxGroups : PanelTest {
  ParallaxGroups() {
    panel.Add<Image>();
    for (const std::string_view name : {"back", "middle", "front"}) {
      SceneObject& item = *SceneObject::Create(name, panel);
      UiRect::Of(item);
      SceneObject::Create("Container_Main", item);
      item.Add<X3DGroupItem>();
    }
  }

  void Expect(Vector3 scales, Vector3 places) const {
    const auto check = [&](int item, float scale, float place) {
      SceneObject& object = *panel.GetChild(item);
      EXPECT_NEAR(object.GetChild(0)->GetTransform().GetLocalScale().x, scale, 1e-4f) << object.GetName();
      EXPECT_NEAR(UiRect::Of(object).GetAnchoredPosition().x, place, 1e-3f) << object.GetName();
    };
    check(2, scales.x, places.x);
    check(1, scales.y, places.y);
    check(0, scales.z, places.z);
  }
};

TEST_F(ParallaxGroups, TurnUnderAFinger) {
  const Ref<X3DGroup> group = panel.Add<X3DGroup>();
  const auto drag = [&] {
    Press(panel, {0.5f, 0.5f});
    MoveTo(panel, {0.65f, 0.5f});
    Release();
  };
  drag();
  Expect({1, 1, 1}, {0, 0, 0});
  constexpr std::array Scales{1.0f, 0.8f, 0.6f}, Offsets{0.0f, 100.0f, 200.0f};
  EXPECT_THAT([&] { group->GetChildren(Scales, std::span(Offsets).first(2)); },
              test::Raises("X3DGroup of \"panel\" has 3 items, but 3 scales and 2 offsets"));
  group->GetChildren(Scales, Offsets);
  Expect({1, 0.8f, 0.6f}, {0, 100, 200});
  drag();
  Expect({0.9f, 0.72f, 0.54f}, {72, 148, 224});
  DestroyNow(panel.GetChild(0));
  drag();
}
}  // namespace
