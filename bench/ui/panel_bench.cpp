#include "engine/start/bare_driver.h"
#include "engine/start/game/service_hooks.h"
#include "platform/scene/description.h"
#include "platform/scene/frame.h"
#include "platform/ui/canvas.h"
#include "platform/ui/canvas_cycle.h"
#include "platform/ui/canvas_raycaster.h"
#include "resource/loader/active_objects.h"
#include "support/comparison.h"
#include "support/world.h"
#include "ui/controls/button_wrapper.h"
#include "ui/controls/image_wrapper.h"
#include "ui/controls/text_mesh_wrapper.h"
#include "ui/controls/text_wrapper.h"
#include "ui/controls/toggle_wrapper.h"

namespace {
using namespace platform;

constexpr double FrameSeconds = 1 / 30.0;

struct PanelWorld {
  PanelWorld() {
    engine::BareDriver::Create();
    canvas->GetOwner().Add<CanvasRaycaster>();
    Frame::Step(FrameSeconds);
  }

  const bench::World world;
  const Ref<Canvas> canvas = SceneObject::Create("canvas")->Add<Canvas>();
};

// A panel that nobody touches. Every tenth graphic belongs to a control.
void RestWith(benchmark::State& state, int graphics) {
  const PanelWorld panel;
  for (int i = 0; i < graphics; ++i) {
    SceneObject& object = *SceneObject::Create("part", panel.canvas->GetOwner());
    if (i % 2 == 0) {
      object.Add<ImageWrapper>();
    } else {
      object.Add<TextWrapper>()->SetText("some words");
    }
    if (i % 20 == 0) object.Add<ButtonWrapper>();
    if (i % 20 == 10) object.Add<ToggleWrapper>();
  }
  Frame::Step(FrameSeconds);
  for (auto _ : state) Frame::Step(FrameSeconds);
}

void RestWithMany(benchmark::State& state) { RestWith(state, 2'000); }
void RestWithFew(benchmark::State& state) { RestWith(state, 20); }

const bench::Row Rest({.name = "ui_rest",
                       .measured = RestWithMany,
                       .atMost = 1.5,
                       .baseline = RestWithFew,
                       .baselineText = "the same with a hundredth of the graphics and controls"});

// Opens a panel of 300 parts, of which each third is of the same kind.
void Open(benchmark::State& state, const std::array<const char*, 3>& parts) {
  const PanelWorld world;
  engine::SetControlHooks();
  ActiveObjects& assets = ActiveObjects::Instance();
  assets.Add("Knob", Sprite::OfWhole(Texture::Create(64, 64)));
  assets.Add("Body", Font::Create("Body"));
  assets.Add("Set", MakeTemplate(R"({"components": [{"type": "TMPAssets", "fields": {
      "fontAsset": {"name": "Title"}, "fontMatrials": [{"shader": "Model", "name": "Gold"}]}}]})"));
  std::string children;
  for (int i = 0; i < 300; ++i)
    children += fmt::format(R"({}{{"components": [{}]}})", i > 0 ? "," : "", parts[i % parts.size()]);
  const Ref<SceneObject> panel = MakeTemplate(fmt::format(R"({{"children": [{}]}})", children));
  for (auto _ : state) {
    const Ref<SceneObject> copy = SceneObject::Copy(*panel, world.canvas->GetOwner());
    CanvasCycle::Instance().Run();
    state.PauseTiming();
    Destroy(copy);
    Frame::Step(FrameSeconds);
    state.ResumeTiming();
  }
}

void OpenWithKeys(benchmark::State& state) {
  Open(state, {R"({"type": "ImageWrapper", "fields": {"spriteKey": "Knob"}})",
               R"({"type": "TextWrapper", "fields": {"text": "some words", "fontKey": "Body"}})",
               R"({"type": "TextMeshWrapper",
                   "fields": {"text": "some words", "fontKey": "Set", "materialKey": "Gold"}})"});
}

void OpenPlain(benchmark::State& state) {
  constexpr const char* Text =
      R"({"type": "Label", "fields": {"text": "some words", "font": {"name": "Body"}}})";
  Open(state, {R"({"type": "Image", "fields": {"sprite": {"name": "Knob", "width": 64, "height": 64}}})",
               Text, Text});
}

const bench::Row PanelOpen({.name = "panel_open",
                            .measured = OpenWithKeys,
                            .atMost = 1.5,
                            .baseline = OpenPlain,
                            .baselineText = "a copy of the same panel with plain images and labels"});
}  // namespace
