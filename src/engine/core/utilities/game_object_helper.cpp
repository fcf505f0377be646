#include "engine/core/utilities/game_object_helper.h"

#include "engine/core/utilities/screen_utils.h"
#include "platform/math/rect.h"
#include "platform/scene/layers.h"
#include "platform/ui/ui_rect.h"

using namespace platform;

namespace {
UiRect& RectOf(const SceneObject& object) {
  const Ref<UiRect> rect = object.Get<UiRect>();
  if (!rect) throw Error("\"{}\" has no rectangle", object.GetName());
  return *rect;
}
}  // namespace

Ref<SceneObject> GameObjectHelper::CloneGameObject(const SceneObject& source, std::string_view path,
                                                   Ref<SceneObject> parent) {
  const Ref<SceneObject> copy = SceneObject::Copy(source.RequireChild(path), parent, Keep::Local);
  copy->GetTransform().SetLocalScale(Vector3::One);
  return copy;
}

void GameObjectHelper::SetGameObjectParam(SceneObject& object, Ref<SceneObject> parent) {
  if (!object.Get<UiRect>()) object.Add<UiRect>();
  object.SetParent(parent, Keep::Local);
}

Vector2 GameObjectHelper::GetRectPosition(const SceneObject& object) {
  return RectOf(object).GetAnchoredPosition();
}

void GameObjectHelper::SetRectPosition(SceneObject& object, Vector2 anchoredPosition) {
  RectOf(object).SetAnchoredPosition(anchoredPosition);
}

void GameObjectHelper::SetPosition(SceneObject& object, Vector3 localPosition) {
  RectOf(object).GetTransform().SetLocalPosition(localPosition);
}

void GameObjectHelper::SetLocalScale(SceneObject& object, Vector3 scale) {
  RectOf(object).GetTransform().SetLocalScale(scale);
}

void GameObjectHelper::SetZ(Transform& transform, float localZ) {
  const Vector3 position = transform.GetLocalPosition();
  transform.SetLocalPosition({position.x, position.y, localZ});
}

void GameObjectHelper::TransformToNodePosition(SceneObject& object, const SceneObject& node, Vector3 point) {
  Transform& transform = object.GetTransform();
  transform.SetLocalPosition(transform.PointToLocal(node.GetTransform().PointToWorld(point)));
}

void GameObjectHelper::ChangeGameObjectLayer(SceneObject& object, std::string_view layerName) {
  const int layer = Layers::NumberOf(layerName);
  if (layer == Layers::Unknown) {
    throw Error("\"{}\" cannot go to the unknown layer \"{}\"", object.GetName(), layerName);
  }
  object.SetLayer(layer);  // the search passes over it if it is inactive
  for (const Ref<Transform> active : object.GetAllInChildren<Transform>()) active->GetOwner().SetLayer(layer);
}

bool GameObjectHelper::CheckPositionIsInScreen(Vector2 position) {
  const Vector2 size = ScreenUtils::GetSize();
  return CheckPositionIsInScreen(position, 0, 0, size.x, size.y);
}

bool GameObjectHelper::CheckPositionIsInScreen(Vector2 position, float startX, float startY, float width,
                                               float height) {
  return Rect{startX, startY, width, height}.Contains(position);
}
