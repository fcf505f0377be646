#include "ui/atlas/vuzid_object_complex_icon.h"

#include <algorithm>
#include <iterator>
#include <utility>

#include "config/lookups/icon_lookups.h"
#include "foundation/log/logger_helper.h"
#include "platform/ui/ui_rect.h"
#include "ui/atlas/game_atlas_utils.h"
#include "ui/atlas/game_sprite_animation_utils.h"
#include "ui/controls/pieces/k_component_util.h"
#include "ui/tween/object_tweens.h"

using namespace platform;

namespace {
using LayerParams = std::vector<float>;

// The numbers in the table.
constexpr int32_t Animated = 1, Turning = 2, Pulsing = 3;

void ShowAnimation(SceneObject& layer, const LayerParams& params) {
  GameSpriteAnimationUtils::AddIconAnim(layer, ToInt(params[0]), ToInt(params[1]), false);
  GameSpriteAnimationUtils::SetAnimationSpeed(layer, ToInt(params[2]));
}
void StartAnimation(SceneObject& layer, const LayerParams&) {
  GameSpriteAnimationUtils::PlayAnimation(layer, true);
}

void ShowTurningIcon(SceneObject& layer, const LayerParams& params) {
  GameAtlasUtils::AddIcon(layer, ToInt(params[4]), {.colorId = ToInt(params[5])});
}
// Only whole seconds count, so below one it never turns.
void StartTurning(SceneObject& layer, const LayerParams& params) {
  layer.Require<VUzidObjectTweenRotation>().Start({0, 0, params[0]}, {0, 0, params[1]},
                                                  static_cast<float>(ToInt(params[2])),
                                                  ui::WrapMode(ToInt(params[3])));
}

void ShowPulsingIcon(SceneObject& layer, const LayerParams& params) {
  GameAtlasUtils::AddIcon(layer, ToInt(params[4]), {});
}
void StartPulsing(SceneObject& layer, const LayerParams& params) {
  layer.Require<VUzidObjectTweenScale>().Start(params[0], params[1], params[2],
                                               ui::WrapMode(ToInt(params[3])));
}
}  // namespace

struct VUzidObjectComplexIcon::Kind {
  int32_t number;
  size_t paramCount;
  void (*show)(SceneObject& layer, const LayerParams& params);
  void (*start)(SceneObject& layer, const LayerParams& params);
};

const VUzidObjectComplexIcon::Kind VUzidObjectComplexIcon::Kinds[] = {
    {Animated, 3, ShowAnimation, StartAnimation},
    {Turning, 6, ShowTurningIcon, StartTurning},
    {Pulsing, 5, ShowPulsingIcon, StartPulsing}};

void VUzidObjectComplexIcon::AddComplexIcon(int32_t complexIconId) {
  const auto rows = icon_complex_helper::GetTypes(complexIconId);
  if (!HasItem()) return;
  parts.clear();
  MakeLayers(rows.Count());
  for (size_t i = rows.Count(); i < layers.size(); ++i) layers[i]->SetActive(false);
  std::vector<Part> all;
  auto layer = layers.begin();
  for (const auto& [key, kindsAndParams] : rows) {
    const std::vector<Part> given = ReadParts(complexIconId, **layer, kindsAndParams);
    SetUp(**layer++, given);
    all.insert(all.end(), given.begin(), given.end());
  }
  parts = std::move(all);
}

void VUzidObjectComplexIcon::StartPlay() const {
  for (const auto& [layer, kind, params] : parts) kind->start(*layer, params);
}

// The widget may be built before it is first shown.
bool VUzidObjectComplexIcon::HasItem() {
  if (std::exchange(isReady, true)) return bool(item);
  item = GetOwner().FindChild(KComponentUtil::ITEM_NAME);
  if (item) {
    UiRect::Of(*item).SetSize(UiRect::Of(GetOwner()).GetRect().Size());
  } else {
    LoggerHelper::Error(foundation::WithoutStack("{0} has no child {1}"), Describe(),
                        KComponentUtil::ITEM_NAME);
  }
  return bool(item);
}

void VUzidObjectComplexIcon::MakeLayers(size_t count) {
  while (layers.size() < count) {
    const Ref<SceneObject> layer = SceneObject::Copy(*item, GetOwner(), Keep::Local);
    layer->GetOrAdd<VUzidObjectTweenScale>();
    layer->GetOrAdd<VUzidObjectTweenRotation>();
    layer->GetOrAdd<XIconAnim>();  // which shows plain icons, too
    layers.push_back(layer);
  }
}

// Of other kinds the table may tell, but nobody knows them.
std::vector<VUzidObjectComplexIcon::Part> VUzidObjectComplexIcon::ReadParts(
    int32_t complexIconId, SceneObject& layer, const std::vector<int32_t>& kindsAndParams) {
  if (kindsAndParams.size() % 2 != 0)
    throw Error("config table icon_complex, row {}: a kind has no params", complexIconId);
  std::vector<Part> given;
  for (size_t i = 0; i < kindsAndParams.size(); i += 2) {
    const int32_t number = kindsAndParams[i];
    const auto* kind = std::ranges::find(Kinds, number, &Kind::number);
    if (kind == std::end(Kinds)) continue;
    auto params = icon_complex_helper::GetParams(complexIconId, number, kindsAndParams[i + 1]).value();
    if (params.size() < kind->paramCount)
      throw Error("config table icon_complex, row {}: kind {} needs {} params", complexIconId, number,
                  kind->paramCount);
    given.push_back({layer, kind, std::move(params)});
  }
  return given;
}

// A layer shows one icon: an animation, or else the last one that it is given.
void VUzidObjectComplexIcon::SetUp(SceneObject& layer, const std::vector<Part>& given) const {
  const auto find = [&](int32_t number) {
    return std::ranges::find(given, number, [](const Part& part) { return part.kind->number; });
  };
  const Transform& model = item->GetTransform();
  layer.Require<VUzidObjectTweenRotation>().SetTweening(false);
  if (find(Turning) == given.end()) layer.GetTransform().SetLocalRotation(model.GetLocalRotation());
  layer.Require<VUzidObjectTweenScale>().SetTweening(false);
  if (find(Pulsing) == given.end()) layer.GetTransform().SetLocalScale(model.GetLocalScale());

  layer.SetActive(!given.empty());
  if (given.empty()) return;
  const auto animation = find(Animated);
  const Part& shown = animation == given.end() ? given.back() : *animation;
  shown.kind->show(layer, shown.params);
}
