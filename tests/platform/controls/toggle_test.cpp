#include "platform/controls/toggle.h"

#include "platform/controls/panel_test.h"
#include "platform/controls/toggle_group.h"
#include "platform/scene/description.h"
#include "platform/script/binding.h"

namespace platform {
namespace {
struct Ledger : Component {
  void Note(bool on) { noted += on ? "on " : "off "; }
  std::string noted;
};

struct Toggles : PanelTest {
  // Three of a group. The first is on.
  Toggles() {
    for (const auto& toggle : all) toggle->SetGroup(group);
    all[0]->SetOn(true);
    for (const auto& toggle : all)
      toggle->valueChanged.Add(Delegate<void(bool)>::Of(toggle.Get(), [this, toggle](bool on) {
        heard += fmt::format("{} {}; ", toggle->GetOwner().GetName(), on ? "on" : "off");
        if (onEvent) onEvent();
      }));
  }

  Ref<Toggle> Make(std::string_view name, int place) const {
    SceneObject& object = *SceneObject::Create(name, panel);
    object.Add<Image>();
    UiRect::Of(object).SetAnchoredPosition({0, 120.0f * static_cast<float>(place)});
    return object.Add<Toggle>();
  }
  std::string AfterTap(const Ref<Toggle>& toggle) {
    heard.clear();
    Tap(toggle->GetOwner());
    return heard + ListOn();
  }
  std::string ListOn() const {
    std::string names;
    for (const auto& toggle : all) names += toggle && toggle->IsOn() ? toggle->GetOwner().GetName() : "";
    return names;
  }

  const Ref<ToggleGroup> group = panel.Add<ToggleGroup>();
  const std::array<Ref<Toggle>, 3> all{Make("a", -1), Make("b", 0), Make("c", 1)};
  std::string heard;
  std::function<void()> onEvent;
};

TEST_F(Toggles, AreSwitchedByAFinger) {
  Everywhere([&] {
    EXPECT_EQ(AfterTap(all[1]), "a off; b on; b") << "the others go first";
    EXPECT_EQ(AfterTap(all[1]), "b on; b") << "one stays on, but tells";
    all[2]->interactable = false;
    EXPECT_EQ(AfterTap(all[2]), "b");
    all[2]->interactable = true;
    group->allowsNone = true;
    EXPECT_EQ(AfterTap(all[1]), "b off; ");
    EXPECT_EQ(AfterTap(all[0]), "a on; a");
    group->allowsNone = false;
  });
}

TEST_F(Toggles, KeepOneOnWhateverBecomesOfTheOthers) {
  struct Case {
    const char* what;
    std::function<void()> play;
    const char* heard;
    const char* on;
  };
  const Case cases[] = {
      {"the same once more", [&] { all[0]->SetOn(true); }, "", "a"},
      {"one that is hidden",
       [&] {
         all[1]->GetOwner().SetActive(false);
         all[1]->SetOn(true);
         all[2]->SetOn(true);
         all[1]->GetOwner().SetActive(true);
       },
       "a off; b on; b off; c on; ", "c"},
      {"one that a listener chooses instead",
       [&] {
         all[0]->SetOn(true);
         onEvent = [&] {
           onEvent = nullptr;
           all[2]->SetOn(true);
         };
         all[1]->SetOn(true);
       },
       "c off; a on; a off; b off; c on; ", "c"},
      {"one that comes back while another is on",
       [&] {
         group->Unregister(*all[1]);
         all[1]->SetOn(true);
         group->Register(*all[1]);
         group->Register(*all[1]);
       },
       "b on; b off; ", "c"},
      {"one that has left them",
       [&] {
         group->Unregister(*all[1]);
         all[1]->SetOn(true);
         group->SetAllOff();
       },
       "b on; c off; ", "b"},
      {"once their group works again",
       [&] {
         group->SetEnabled(false);
         all[2]->SetOn(true);
         group->Register(*all[1]);
         all[0]->SetOn(true);
         all[2]->SetOn(false);
         group->SetEnabled(true);
         all[2]->SetOn(true);
       },
       "c on; a on; c off; a off; b off; c on; ", "c"},
      {"while the others' listener destroys one",
       [&] {
         onEvent = [&] { Destroy(all[1]); };
         all[0]->SetOn(true);
         onEvent = nullptr;
         Step();
       },
       "c off; a on; ", "a"},
      {"none", [&] { group->SetAllOff(); }, "a off; ", ""},
      {"without their group",
       [&] {
         Destroy(group);
         Step();
         all[0]->SetOn(true);
         all[2]->SetOn(true);
       },
       "a on; c on; ", "ac"},
  };
  for (const auto& [what, play, expected, on] : cases) {
    heard.clear();
    play();
    EXPECT_EQ(heard, expected) << what;
    EXPECT_EQ(ListOn(), on) << what;
  }
}

TEST_F(Toggles, AreCopiedWithTheirGroup) {
  const Ref<SceneObject> copy = SceneObject::Copy(panel, canvas->GetOwner());
  const std::vector<Ref<Toggle>> copies = copy->Get<ToggleGroup>()->GetToggles();
  ASSERT_EQ(copies.size(), 3u);
  EXPECT_TRUE(copies[0]->IsOn());
  copies[2]->SetOn(true);
  EXPECT_FALSE(copies[0]->IsOn());
  EXPECT_EQ(heard + ListOn(), "a");
  SceneObject::Copy(all[0]->GetOwner(), panel);
  EXPECT_EQ(heard + ListOn(), "a") << "a single copy is one too many";
}

TEST_F(Toggles, TellTheirSavedListenersOnceTheyAreMade) {
  TypeRegistry::Instance().Add<Ledger, Component>("Ledger").Handler("Note", &Ledger::Note);
  const Ref<SceneObject> described = MakeTemplate(R"({"components": [
      {"type": "Toggle", "fields": {"savedListeners": [{"target": "", "method": "Note"}], "isOn": true}},
      {"type": "Ledger"}]})");
  const Ref<SceneObject> copy = SceneObject::Copy(*described, panel);
  EXPECT_TRUE(copy->Get<Toggle>()->IsOn());
  copy->Get<Toggle>()->SetOn(false);
  EXPECT_EQ(copy->Get<Ledger>()->noted, "off ");
}
}  // namespace
}  // namespace platform
