#include "act/actor/act_actor.h"
#include "lua/api/api_test.h"
#include "platform/scene/layers.h"
#include "platform/ui/canvas.h"
#include "support/allocations.h"
#include "support/tables.h"
#include "ui/controls/button_wrapper.h"

namespace {
using namespace platform;
using testing::ElementsAre;

struct LuaFacadeUi : test::ApiTest {
  SceneObject& AddPart(std::string_view name, SceneObject& parent) const {
    return *SceneObject::Create(name, parent);
  }
  std::string ListLayers() const {
    std::string list;
    for (const Ref<Transform>& part : panel.GetAllInChildren<Transform>(true))
      list += fmt::format("{} {}, ", part->GetOwner().GetName(), Layers::NameOf(part->GetOwner().GetLayer()));
    return list;
  }

  SceneObject& panel = [] {
    SceneObject& object = *SceneObject::Create("panel");
    LuaDriver::Instance()->GetState().Globals().Set("panel", Ref(object));
    return std::ref(object);
  }();
};

TEST_F(LuaFacadeUi, ShowsAndHidesPanelsByLayers) {
  panel.Add<Canvas>();
  SceneObject& sign = AddPart("sign", panel);
  AddPart("tip", sign).Add<Canvas>();
  sign.SetActive(false);
  SceneObject& model = AddPart("model", panel);
  model.SetActive(false);
  model.Add<ACTActor>();
  AddPart("board", model).Add<Canvas>();
  AddPart("head", model);

  const auto setState =
      LuaDriver::Instance()->DoString<LuaFunctionRef>("return LuaFacade.SetCanvasesState");
  setState.Call(Ref(panel), false);
  EXPECT_EQ(ListLayers(), "");
  setState.Call(Ref(panel), true);
  EXPECT_EQ(ListLayers(), "");
  EXPECT_EQ(test::CountAllocations([&] { setState.Call(Ref(panel), false); }), 0);
}
}  // namespace
