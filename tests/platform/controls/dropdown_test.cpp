/*
 * Drives a dropdown by finger and by direct calls through opening, choosing, closing, sizing and
 * bad input. The fixture copies a JSON layout into the panel that PanelTest supplies, and its
 * helpers look up the opened list by name below the canvas. An empty result therefore stands for a
 * closed list. The copied dropdown starts at value 1, the second of three options.
 */
#include "platform/controls/dropdown.h"

#include "platform/controls/panel_test.h"
#include "platform/controls/toggle.h"
#include "platform/scene/description.h"

namespace platform {
namespace {
// The tests below build on these heights: the list is 90 tall, the room 24 and an item 20, so the
// room keeps 4 units beyond its item.
constexpr const char* Horses = R"({
    "components": [{"type": "Image"}, {"type": "UiRect", "fields": {"sizeDelta": [100, 20]}},
                   {"type": "Dropdown", "fields": {"value": 1, "caption": "Caption", "list": "List",
                    "itemLabel": "List/Room/Item/Name",
                    "options": [{"text": "Ash"}, {"text": "Bay"}, {"text": "Dun"}]}}],
    "children": [
      {"name": "Caption", "components": [{"type": "Label"}]},
      {"name": "List", "active": false,
       "components": [{"type": "Image"}, {"type": "UiRect", "fields": {
          "anchorMin": [0, 0], "anchorMax": [1, 0], "pivot": [0.5, 1], "sizeDelta": [0, 90]}}],
       "children": [{"name": "Room",
         "components": [{"type": "UiRect", "fields": {
            "anchorMin": [0, 1], "anchorMax": [1, 1], "pivot": [0.5, 1], "sizeDelta": [0, 24]}}],
         "children": [{"name": "Item",
           "components": [{"type": "Image"}, {"type": "Toggle"}, {"type": "UiRect", "fields": {
              "anchorMin": [0, 0.5], "anchorMax": [1, 0.5], "sizeDelta": [0, 20]}}],
           "children": [{"name": "Name", "components": [{"type": "Label"}]}]}]}]}]})";

struct Dropdowns : PanelTest {
  std::vector<Ref<Toggle>> ListItems() const {
    const Ref<SceneObject> open = canvas->GetOwner().FindChild("Dropdown List");
    return open ? open->GetAllInChildren<Toggle>() : std::vector<Ref<Toggle>>();
  }
  // A failed ASSERT leaves just this helper, not the test that called it.
  void TapItem(size_t number) const {
    Tap(dropdown->GetOwner());
    ASSERT_EQ(ListItems().size(), 3u);
    Tap(ListItems()[number]->GetOwner());
  }

  const Ref<Dropdown> dropdown = SceneObject::Copy(*MakeTemplate(Horses), panel)->Get<Dropdown>();
};

TEST_F(Dropdowns, LetAFingerChooseFromTheirList) {
  std::vector<int32_t> heard;
  dropdown->valueChanged.Add(
      Delegate<void(int32_t)>::Of(dropdown.Get(), [&heard](int32_t value) { heard.push_back(value); }));
  // Another canvas lies where the list opens.
  const Ref<Canvas> other = SceneObject::Create("other", panel)->Add<Canvas>();
  other->SetOverridesSorting(true);
  other->sortingOrder = 1000;
  other->GetOwner().Add<CanvasRaycaster>();
  other->GetOwner().Add<Image>();
  UiRect::Of(other->GetOwner()).SetAnchoredPosition({0, -70});
  const Ref<Label> caption = dropdown->caption;
  panel.Add<Canvas>();
  panel.Add<CanvasRaycaster>();
  constexpr int Layer = 5;
  canvas->GetOwner().SetLayer(Layer, true);
  Everywhere([&] {
    // Narrows the camera to the layer of the canvas, so the list has to open in that layer too for
    // the camera to see it.
    if (canvas->camera) canvas->camera->layers = Layers::Bit(Layer);
    heard.clear();
    dropdown->SetValue(1);
    EXPECT_EQ(caption->GetText(), "Bay");
    Tap(dropdown->GetOwner());
    const std::vector<Ref<Toggle>> items = ListItems();
    ASSERT_EQ(items.size(), 3u);
    EXPECT_TRUE(items[1]->IsOn());
    EXPECT_EQ(items[2]->GetOwner().GetInChildren<Label>()->GetText(), "Dun");
    const float height =
        Distance(PixelOf(dropdown->GetOwner(), {0, 0}), PixelOf(dropdown->GetOwner(), {0, 1}));
    // Between the lower edge of the first item and the upper edge of the third lies just the
    // second, 20 units high like the dropdown. Both lengths are taken in pixels, so they stay
    // comparable when the panel is turned or scaled.
    EXPECT_NEAR(Distance(PixelOf(items[0]->GetOwner(), {0, 0}), PixelOf(items[2]->GetOwner(), {0, 1})),
                height, height / 20);
    Tap(items[2]->GetOwner());
    EXPECT_EQ(caption->GetText(), "Dun");
    EXPECT_TRUE(ListItems().empty());
    // This item is chosen already. The list has to close all the same, since the next tap on the
    // dropdown is meant to open it again.
    TapItem(2);
    Tap(dropdown->GetOwner());
    Tap(panel, {0.9f, 0.9f});
    EXPECT_TRUE(ListItems().empty()) << "a tap beside the list closes it";
  });
}

TEST_F(Dropdowns, OpenNoMoreThanTheirItemsNeedOrTheLayoutGives) {
  // Three items need 3 * 20 + 4 = 64 units. Ten would need 204, so the 90 of the layout is the
  // limit. The second pass sets its options while the first list is still open.
  for (const auto& [count, height] : {std::pair(3, 64), {10, 90}}) {
    dropdown->SetOptions(std::vector<DropdownOption>(count));
    dropdown->Show();
    const SceneObject& room = *ListItems().at(0)->GetOwner().GetParent();
    EXPECT_EQ(UiRect::Of(*room.GetParent()).GetRect().height, height);
  }
}

TEST_F(Dropdowns, OpenUpwardWhereThereIsNoRoomBelow) {
  for (const auto& [place, isAbove] : {std::pair(-330, true), {-200, false}}) {
    UiRect::Of(dropdown->GetOwner()).SetAnchoredPosition({0, static_cast<float>(place)});
    dropdown->Show();
    const float list = PixelOf(ListItems().at(1)->GetOwner(), {0, 0.5f}).y;
    // The list is 64 tall, so its middle item lies 10 + 32 = 42 from the dropdown's centre. At
    // -330 that centre is at pixel 30, which leaves 20 below the dropdown, too few for the list;
    // at -200 it leaves 150.
    EXPECT_NEAR(list, 360 + place + (isAbove ? 42 : -42), 1) << place;
    dropdown->Hide();
  }
}

TEST_F(Dropdowns, StayUsableWhateverTheyAreGiven) {
  Tap(dropdown->GetOwner());
  dropdown->interactable = false;
  Tap(ListItems().at(2)->GetOwner());
  EXPECT_EQ(dropdown->GetValue(), 1) << "locked while it is open";
  dropdown->interactable = true;
  Tap(dropdown->GetOwner());
  panel.SetActive(false);
  EXPECT_TRUE(ListItems().empty()) << "its panel has closed";
  panel.SetActive(true);
  Tap(dropdown->GetOwner());
  dropdown->SetOptions({});
  EXPECT_TRUE(ListItems().empty());
  EXPECT_EQ(dropdown->caption->GetText(), "");
  Tap(dropdown->GetOwner());
  dropdown->SetOptions({{"Roan", nullptr}});
  // With a single option, 7 lies past the last index and the value ends up as 0.
  dropdown->SetValue(7);
  EXPECT_EQ(dropdown->GetValue(), 0);
  // Takes the toggle out of the layout's own list, which is inactive, hence the flag.
  DestroyNow(dropdown->list->GetInChildren<Toggle>(true));
  Tap(dropdown->GetOwner());
  // After a tap the complaint lands in the log, while a direct call of Show raises it to the
  // caller.
  EXPECT_THAT(TakeLog(), test::Lines("has no list with a toggle"));
  dropdown->list = nullptr;
  EXPECT_THAT([&] { dropdown->Show(); }, test::Raises("has no list with a toggle"));
}
}  // namespace
}  // namespace platform
