#include "ui/controls/toggle_group_wrapper.h"

#include <fmt/ranges.h>

#include "platform/controls/panel_test.h"
#include "platform/scene/description.h"
#include "ui/controls/control_hooks.h"

namespace {
using namespace platform;

std::string DescribeToggle(int place, std::string_view children) {
  return fmt::format(R"({{"name": "{}", "components": [
      {{"type": "UiRect", "fields": {{"anchoredPosition": [0, {}], "sizeDelta": [80, 80]}}}},
      {{"type": "ImageWrapper"}}, {{"type": "ToggleWrapper", "fields": {{"isOn": true, "clickSoundId": {}}}}}],
      "children": [{}]}})",
                     place, 100 * place - 150, place, children);
}

// A panel with a group of three toggles, of which the last one has no children, and a fourth one deeper
// inside.
struct ToggleGroups : PanelTest {
  ToggleGroups() {
    constexpr const char* Both = R"({"name": "Checkmark"}, {"name": "Background"})";
    const Ref<SceneObject> described = MakeTemplate(fmt::format(
        R"({{"components": [{{"type": "ToggleGroupWrapper"}}],
             "children": [{}, {}, {}, {{"name": "row", "children": [{}]}}]}})",
        DescribeToggle(0, Both), DescribeToggle(1, Both), DescribeToggle(2, ""), DescribeToggle(3, Both)));
    ui::PlayClick.Set(
        Action<int32_t>::Unowned([this](int32_t sound) { Note(fmt::format("sound {}", sound)); }));
    group = SceneObject::Copy(*described, panel)->Get<ToggleGroupWrapper>();
    group->onSelectedIndexChanged.Add(
        Action<int32_t>::Unowned([this](int32_t index) { Note(fmt::format("index {}", index)); }));
  }

  void Note(std::string what) { heard.push_back(std::move(what)); }
  void TapToggle(int index) const { Tap(group->GetToggle(index)->GetOwner()); }
  // The toggles of the list, each with the first letters of its children that show.
  std::string ListShown() const {
    std::string shown;
    for (const Ref<ToggleWrapper>& toggle : group->GetToggleList()) {
      if (!toggle) continue;
      shown += toggle->GetOwner().GetName();
      for (const Ref<SceneObject>& child : toggle->GetOwner().GetChildren()) {
        if (child->IsActive()) shown += child->GetName()[0];
      }
    }
    return shown;
  }

  Ref<ToggleGroupWrapper> group;
  std::vector<std::string> heard;
};

TEST_F(ToggleGroups, KeepOneToggleOnAndTellWhich) {
  const Ref<ToggleWrapper> inner = group->GetOwner().FindChild("row/3")->Get<ToggleWrapper>();
  const struct {
    const char* what;
    std::function<void()> play;
    const char *heard, *shown;
    int32_t index;
  } cases[] = {
      {"at first", [] {}, "", "0C1B2", 0},
      {"a tap", [&] { TapToggle(1); }, "sound 0, index 1, sound 1", "0B1C2", 1},
      {"the same again", [&] { TapToggle(1); }, "sound 1", "0B1C2", 1},
      {"a choice of the program", [&] { group->SetSelectIndex(2); }, "sound 1, sound 2", "0B1B2", 2},
      {"that choice again", [&] { group->SetSelectIndex(2); }, "sound 2, sound 2", "0B1B2", 2},
      {"indices that are none",
       [&] {
         group->SetSelectIndex(-1);
         group->SetSelectIndex(3);
       },
       "", "0B1B2", 2},
      {"one that was none of them", [&] { group->RegisterToggle(*inner); }, "sound 3", "0B1B23B", 2},
      {"it is tapped", [&] { TapToggle(3); }, "sound 2, sound 3, index 3", "0B1B23C", 3},
      {"it leaves", [&] { group->UnregisterToggle(*inner); }, "", "0B1B2", -1},
      {"repeated clicks are told",
       [&] {
         group->canRepeatClick = true;
         group->SetSelectIndex(0);
         TapToggle(0);
       },
       "sound 0, index 0, sound 0, index 0", "0C1B2", 0},
      {"the chosen one is destroyed",
       [&] {
         Destroy(group->GetToggle(0)->GetOwner());
         Step();
         group->SetSelectIndex(0);
         TapToggle(1);
       },
       "sound 1, index 1", "1C2", 1},
  };
  for (const auto& [what, play, expected, shown, index] : cases) {
    SCOPED_TRACE(what);
    heard.clear();
    play();
    EXPECT_EQ(fmt::format("{}", fmt::join(heard, ", ")), expected);
    EXPECT_EQ(ListShown(), shown);
    EXPECT_EQ(group->GetSelectIndex(), index);
  }
}
}  // namespace
