#include "ui/atlas/x_icon.h"

#include <algorithm>
#include <cmath>

#include "lua/driver/call_lua_function.h"
#include "resource/pool/object_pool.h"
#include "resource/reskin/ios_vest_setting.h"

using namespace platform;

void XIcon::Init() {
  if (!isSized) Reset();
}

void XIcon::Reset() {
  const auto [width, height] = UiRect::Of(GetOwner()).GetRect().Size();
  size = {std::trunc(width), std::trunc(height)};
  isSized = true;
}

void XIcon::SetBlur(float amount, Color color) {
  blur = amount;
  blurColor = color;
}

void XIcon::SetSprite(const std::string& name, Color color, bool raycastTarget, float gray, float scale) {
  Show(std::span(&name, 1), {color, raycastTarget, gray, scale});
}

void XIcon::Show(std::span<const std::string> names, const Look& look) {
  Init();
  if (!GameAtlasUtils::IsLoaded()) {
    if (!waiting) GameAtlasUtils::WhenLoaded(Action<>::Of<&XIcon::ShowWaiting>(this));
    waiting = {{names.begin(), names.end()}, look};
    return;
  }
  asked = GameAtlasUtils::GetSpriteParams(names.front());
  if (!asked) return;
  if (!HasAtlas(asked->atlas)) {
    waiting = {{names.begin(), names.end()}, look, asked};
    return LoadAtlas(ObjectPool::Instance().GetResMapping(asked->atlas));
  }
  waiting.reset();
  if (look.IsLike(shown.look) && std::ranges::equal(names, shown.names)) return;
  shown.names.assign(names.begin(), names.end());
  shown.look = look;
  shown.params = asked;
  DoResetSprite();
}

void XIcon::ShowWaiting() {
  const std::optional<Request> request = std::exchange(waiting, {});
  if (request) Show(request->names, request->look);
}

// What is here need not be looked up.
bool XIcon::HasAtlas(const std::string& atlas) const {
  return image && (atlas == shownAtlas || ObjectPool::Instance().GetResMapping(atlas) == shownAtlas);
}

void XIcon::LoadAtlas(const std::string& path) {
  waitingAtlas = path;
  if (std::ranges::find(loading, path) != loading.end()) return;
  loading.push_back(path);
  const auto take = [this, path](Ref<SceneObject> atlas) { TakeAtlas(path, atlas); };
  GameAtlasUtils::LoadAtlas(path, Action<Ref<SceneObject>>::Of(Ref(*this), take));
}

void XIcon::TakeAtlas(const std::string& path, Ref<SceneObject> atlas) {
  if (!atlas) return;  // the log tells why
  if (!waiting || waitingAtlas != path) {
    std::erase(loading, path);
    return Destroy(atlas);
  }
  ImageWrapper& next = ui::HangAtlas(*atlas, GetOwner());
  std::erase(loading, path);
  if (image) Destroy(image->GetOwner());
  image = next;
  shownAtlas = path;
  shown = *std::exchange(waiting, {});
  DoResetSprite();
}

void XIcon::DoResetSprite() {
  const Names& names = Names::Instance();
  const bool isSubstitute = shownAtlas == names.m_spResPath;
  ImageWrapper& target = *image;
  const Ref<Sprite> sprite = GameAtlasUtils::GetSprite(
      isSubstitute ? names.m_spSpriteName : shown.names.front(), target.spriteKeyTemplate);
  target.takesHits = shown.look.raycastTarget;
  target.SetSprite(sprite);
  if (IOSVestSetting::Instance().ForIOSVest && sprite &&
      sprite->hideFlags == IOSVestSetting::HiddenInInspector) {
    target.ForIOSVest = true;
    target.DropOwnMaterial();
  }
  target.SetColor(shown.look.color);
  target.SetGray(shown.look.gray);
  target.SetBlur(blur, blurColor);
  const ui::FrameArea area = FitArea();
  area.Place(target, *shown.params);
  target.GetTransform().SetLocalScale(Vector3::One * shown.look.scale);
  target.GetTransform().SetLocalRotation(Quaternion());
  SetLight();
  target.SetAllDirty();
  if (!isSubstitute) Animate(shown.names, area);
  CallLuaFunctionOnce(*this, resetCallBack, image);  // may destroy the icon
}

// With `autoSize` the sprite itself covers the object, and not its frame.
ui::FrameArea XIcon::FitArea() const {
  if (!autoSize) return {size};
  const auto& [atlas, place, spriteSize, frame] = *shown.params;
  UiRect::Of(GetOwner()).SetSize(spriteSize);
  return {frame, {-place.x, place.y}};
}

void XIcon::SetLight() {
  if (flowLight) light = image->GetOwner().GetOrAdd<XImageFlowLight>();
  if (light) light->SetEnabled(flowLight);
}

void XIcon::OnDestroyed() {
  if (image) Destroy(image->GetOwner());
}

// The atlas was copied, too. It goes when the copy gets its first sprite.
void XIcon::FinishCopy(const Component& source) {
  const Ref<ImageWrapper>& other = static_cast<const XIcon&>(source).image;
  if (!other) return;
  const SceneObject& object = source.GetOwner();
  for (int i = 0; i < object.GetChildCount(); ++i) {
    if (object.GetChild(i) == other->GetOwner()) image = GetOwner().GetChild(i)->Get<ImageWrapper>();
  }
}
