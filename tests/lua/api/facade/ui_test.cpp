#include "act/actor/act_actor.h"
#include "lua/api/api_test.h"
#include "platform/controls/dropdown.h"
#include "platform/scene/description.h"
#include "platform/scene/layers.h"
#include "platform/ui/canvas.h"
#include "platform/ui/image.h"
#include "platform/ui/pointers.h"
#include "platform/ui/ui_rect.h"
#include "support/allocations.h"
#include "support/sample_assets.h"
#include "support/tables.h"
#include "ui/controls/button_wrapper.h"
#include "ui/models/path_model_component.h"
#include "ui/widgets/lua_ui_particle.h"

namespace {
using namespace platform;
using test::Lines;
using testing::ElementsAre;

// Scripts know the panel as "panel".
struct LuaFacadeUi : test::ApiTest {
  LuaFacadeUi() { LuaDriver::Instance()->GetState().Globals().Set("panel", panel); }

  SceneObject& Add(std::string_view name) const { return *SceneObject::Create(name, panel); }
  std::string ListLayers() const {
    std::string list;
    for (const Ref<Transform>& part : panel->GetAllInChildren<Transform>(true))
      list += fmt::format("{} ", Layers::NameOf(part->GetOwner().GetLayer()));
    return list;
  }

  const Ref<SceneObject> panel = SceneObject::Create("panel");
};

TEST_F(LuaFacadeUi, ShowsAndHidesPanelsByLayers) {
  panel->Add<Canvas>();
  Add("sign");
  SceneObject& tip = Add("tip");
  tip.SetActive(false);
  tip.Add<Canvas>();
  SceneObject& glow = Add("glow");
  glow.SetActive(false);
  glow.Add<LuaUIParticle>();
  SceneObject::Create("board", glow)->Add<Canvas>();
  SceneObject& stand = Add("stand");
  stand.Add<PathModelComponent>();
  SceneObject::Create("model", stand);
  SceneObject& hero = Add("hero");
  hero.SetActive(false);
  hero.Add<ACTActor>();
  SceneObject::Create("head", hero);

  const auto setState = LuaDriver::Instance()->DoString<LuaFunctionRef>("return LuaFacade.SetCanvasesState");
  setState.Call(panel, false);
  EXPECT_EQ(ListLayers(),
            "Ghost Default Ghost TransparentFX TransparentFX TransparentFX TransparentFX "
            "TransparentFX TransparentFX ");
  setState.Call(panel, true);
  EXPECT_EQ(ListLayers(), "UI Default UI UI UI UI UI UI UI ");
  EXPECT_EQ(test::CountAllocations([&] { setState.Call(panel, false); }), 0);

  Run("LuaFacade.SetLayer(panel.transform, 0, false)");
  EXPECT_TRUE(ListLayers().starts_with("Default Default Ghost "));
  Run("LuaFacade.SetLayer(panel.transform, 0, true)");
  EXPECT_EQ(ListLayers(), "Default Default Default Default Default Default Default Default Default ");
}

// What has the focus elsewhere keeps it.
TEST_F(LuaFacadeUi, EndsWhatThePlayerHasBegunInAHiddenPanel) {
  panel->Add<Canvas>();
  const Ref<SceneObject> choice = SceneObject::Copy(*MakeTemplate(R"({
      "components": [{"type": "Dropdown", "fields": {"list": "List", "options": [{"text": "Ash"}]}}],
      "children": [{"name": "List", "active": false, "components": [{"type": "Toggle"}]}]})"),
                                                    panel);
  choice->Get<Dropdown>()->Show();
  const auto selectAndHide = [](SceneObject& object) {
    Pointers::Instance().Select(object);
    Run("LuaFacade.SetCanvasesState(panel, false)");
    return Pointers::Instance().GetSelected();
  };
  const Ref<SceneObject> other = SceneObject::Create("other");
  EXPECT_EQ(selectAndHide(*other), other);
  EXPECT_FALSE(selectAndHide(Add("field")));
  EXPECT_FALSE(panel->FindChild("Dropdown List"));
}

TEST_F(LuaFacadeUi, CopiesPartsOfAPanel) {
  panel->GetTransform().SetLocalScale({2, 2, 2});
  Add("item").GetTransform().SetLocalPosition({3, 4, 0});
  Add("list").GetTransform().SetLocalPosition({50, 0, 0});
  Expect({
      {R"(
        local function copy(from, to)
          local made = LuaFacade.CopyUIGameObject(panel, from, to)
          if not made then return 'nothing' end
          local place = made.transform.localPosition
          return ('%s in %s at %d %d'):format(made.name, made.parent.name, place.x, place.y)
        end
        return copy('item', 'list'), copy('list/item(Clone)', ''), copy('item'), copy('item', 'lost'),
               copy('lost', 'list'))",
       "item(Clone) in list at 3 4 item(Clone)(Clone) in panel at 3 4 item(Clone) in panel at 3 4 "
       "nothing nothing"},
  });
  EXPECT_EQ(panel->GetTreeSize(), 6);
}

TEST_F(LuaFacadeUi, MakesPartsLargerForFingers) {
  UiRect::Of(*panel);
  Expect(
      {{"LuaFacade.AddHitArea(panel, 60, 20, 100, 7) local area = panel:GetChild(0).transform "
        "return area.sizeDelta.x, area.sizeDelta.y, area.anchoredPosition.x, area.anchoredPosition.y",
        "60 20 100 7"}});
}

// Also those who listen by the layout: nobody here answers to "Ring", so the log names it.
TEST_F(LuaFacadeUi, ClicksLockedButtonsToo) {
  const Ref<ButtonWrapper> button = panel->Add<ButtonWrapper>();
  button->savedListeners = {{panel, "Ring"}};
  button->interactable = false;
  Expect(
      {{"local button = panel:Get('ButtonWrapper') button:AddClicked(function() Record('clicked') end) "
        "LuaFacade.SimulateClickButton(button) LuaFacade.SimulateClickButton(nil) "
        "LuaFacade.Destroy(button) LuaFacade.SimulateClickButton(button)",
        ""}});
  EXPECT_THAT(TakeCalls(), ElementsAre("clicked()"));
  EXPECT_THAT(TakeLog(), Lines("Ring"));
}

TEST_F(LuaFacadeUi, HasTextServices) {
  test::SetRows("font_style", {"<id>1</id><bold>1</bold>"});
  test::SetRows("chinese",
                {"<id>-1</id><content>no text {0}</content>", "<id>5</id><content>one\\n$(1,two)</content>"});
  Expect({
      {"return LuaFacade.ConvertStyle('a $(1,b)')", "a <b>b</b>"},
      {"return LuaFacade.FilterWords('cheater!')", "*!"},
      {"return LuaFacade.GetLanguageContent(5)", "one\n<b>two</b>"},
      {"return LuaFacade.GetLanguageContent(77)", "no text 77"},
  });
}

// The sprites of the sample content.
TEST_F(LuaFacadeUi, ShowsIcons) {
  test::StartSampleAssets();
  for (const char* name : {"coin", "flame", "flash"}) UiRect::Of(Add(name)).SetSize({80, 80});
  const auto show = [&] {
    Run(R"(
      local function find(name) return panel:FindChild(name) end
      LuaFacade.AddIcon(find('coin'), 1, 0, true, 1, true, true, 2, false)
      LuaFacade.AddIconAnim(find('flame'), 2, 0, false)
      LuaFacade.PlayIconAnim(find('flame'), false)
      LuaFacade.SetIconAnimSpeed(find('flame'), 3)
      LuaFacade.AddIconAnimOnce(find('flash'), 1, 0.001))");
    for (int frame = 0; frame < 20; ++frame) {
      Settle();
      Step();
    }
  };
  const auto shown = [&](std::string_view name) {
    return panel->FindChild(name)->GetInChildren<Image>()->GetSprite()->name;
  };
  show();
  EXPECT_EQ(shown("coin"), "item_coin");
  EXPECT_EQ(shown("flame"), "flame_1");
  EXPECT_EQ(shown("flash"), "glow_3");
  const Image& coin = *panel->FindChild("coin")->GetInChildren<Image>();
  EXPECT_TRUE(coin.takesHits);
  EXPECT_EQ(coin.GetTransform().GetLocalScale(), Vector3::One * 2);

  Expect({{"LuaFacade.PlayIconAnim(panel, true)", ""},
          {"return LuaFacade.AddIconAnim(panel, 777, 0, false) == nil", "true"}});
  EXPECT_THAT(TakeLog(), Lines("777"));
}
}  // namespace
