#include "ui/tween/x_art_number.h"

#include <fmt/format.h>

#include <utility>

#include "foundation/log/logger_helper.h"
#include "foundation/system/engine_prop_utils.h"
#include "lua/driver/call_lua_function.h"
#include "platform/data/utf8.h"

using namespace platform;

namespace {
char32_t TakeCharacter(std::string_view& text) { return TakeCodePoint(text).value_or(ReplacementCharacter); }

char32_t LastCharacter(std::string_view text) {
  char32_t last = 0;
  while (!text.empty()) last = TakeCharacter(text);
  return last;
}
}  // namespace

void XArtNumber::OnCreated() {
  if (const Ref<SceneObject> piece = GetChild("head")) head = piece->GetOrAdd<Locater>();
  if (const Ref<SceneObject> piece = GetChild("end")) end = piece->GetOrAdd<Locater>();

  SceneObject& item = GetOwner().RequireChild("item");  // with templates for its characters
  item.SetActive(true);
  item.GetTransform().SetLocalScale({});
  for (const Ref<SceneObject>& pattern : item.GetChildren()) {
    const bool isNew = glyphs.try_emplace(LastCharacter(pattern->GetName()), Glyph{pattern, {}}).second;
    if (!isNew)
      LoggerHelper::Error("{0} has a second template like {1}", GetOwner().GetName(), pattern->GetName());
  }

  pool = GetChild("pool");
  if (pool) {
    AdoptCharacters();
  } else {
    pool = SceneObject::Create("pool", GetOwner());
  }
  pool->GetTransform().SetLocalScale({});
}

void XArtNumber::AdoptCharacters() {
  for (const Ref<SceneObject>& child : GetOwner().GetChildren()) {
    const auto glyph = glyphs.find(LastCharacter(child->GetName()));
    if (glyph != glyphs.end() && glyph->second.pattern->GetName() == child->GetName())
      shown.push_back({&glyph->second, child});
  }
}

void XArtNumber::SetString(std::string content, bool isCentred) {
  if (HasToWait()) {
    nextText = std::move(content);
    return;
  }
  nextText.reset();
  const std::optional<std::vector<Glyph*>> text = Spell(content);
  if (!text) return;
  lastText = std::move(content);
  Show(*text);
  SetTargetColor(1);
  LayOut(isCentred);
}

std::optional<std::vector<XArtNumber::Glyph*>> XArtNumber::Spell(std::string_view content) {
  std::vector<Glyph*> text;
  for (std::string_view rest = content; !rest.empty();) {
    const char32_t character = TakeCharacter(rest);
    const auto [glyph, isUnheardOf] = glyphs.try_emplace(character);
    if (isUnheardOf)
      LoggerHelper::Except(Error("\"{}\" has no template for {}", GetOwner().GetName(), ToUtf8(character)),
                           fmt::format("content: {}", content));
    if (!glyph->second.pattern) return std::nullopt;
    text.push_back(&glyph->second);
  }
  return text;
}

// What is no longer needed goes first, so that a text of the same characters in another order needs no new
// ones.
void XArtNumber::Show(const std::vector<Glyph*>& text) {
  for (size_t i = 0; i < shown.size(); ++i) {
    if (i >= text.size() || shown[i].glyph != text[i]) Release(shown[i]);
  }
  shown.resize(text.size());
  for (size_t i = 0; i < text.size(); ++i) {
    if (!shown[i].object) shown[i] = {text[i], Take(*text[i])};
  }
}

void XArtNumber::Release(Character& character) const {
  const Ref<SceneObject> object = std::exchange(character.object, nullptr);
  if (!object) return;
  if (!usesObjectPool) return Destroy(object);
  object->SetParent(pool, Keep::Local);
  character.glyph->parked.push_back(object);
}

Ref<SceneObject> XArtNumber::Take(Glyph& glyph) const {
  Ref<SceneObject> object;
  while (usesObjectPool && !object && !glyph.parked.empty()) {
    object = glyph.parked.back();
    glyph.parked.pop_back();
  }
  if (object) {
    object->SetParent(GetOwner(), Keep::Local);
  } else {
    object = SceneObject::Copy(*glyph.pattern, GetOwner());
    object->SetName(glyph.pattern->GetName());
    object->GetOrAdd<Locater>();
  }
  object->GetTransform().SetLocalScale(Vector3::One);
  return object;
}

void XArtNumber::LayOut(bool isCentred) const {
  UiRect& rect = UiRect::Of(GetOwner());
  const float height = rect.GetRect().Size().y;
  float x = 0;
  const auto place = [&](const Ref<Locater>& piece) {
    if (!piece) return;
    piece->SetPosition({x, isCentred ? (piece->GetHeight() - height) / 2 : 0});
    x += piece->GetWidth() + xGap;
  };
  place(head);
  for (const Character& character : shown) place(character.object->Get<Locater>());
  place(end);
  rect.SetSizeDelta({x, rect.GetSizeDelta().y});
}

void XArtNumber::ScaleCharacters(float factor) const {
  for (const auto& [glyph, object] : shown) {
    if (object) object->GetTransform().SetLocalScale(Vector3::One * factor);
  }
}

void XArtNumber::SetFromToScale(float from, float to, float duration, ui::WrapMode wrapMode,
                                const LuaFunctionRef& luafunc) {
  ScaleCharacters(from);
  isPingPong = wrapMode == ui::WrapMode::PingPong;
  scaling.Start(from, to, duration, isPingPong ? ui::WrapMode::Once : wrapMode);
  turns = 0;
  completion = luafunc;
}

void XArtNumber::OnceOutQuad(float to, float duration, const LuaFunctionRef& luafunc) {
  tweenMode = ui::TweenMode::OutQuad;
  SetFromToScale(GetTransform().GetLocalScale().x, to, duration, ui::WrapMode::Once, luafunc);
}

void XArtNumber::ForceSetScale() {
  if (!nextText && !lastText.empty()) SetString(lastText);
  ResetScale();
}

void XArtNumber::SetNumberAhpla(float delayTime, float fromAlpha, float toAlpha, float duration,
                                const LuaFunctionRef& luafunc) {
  SetTargetColor(1);  // some may be parked by now
  faded.clear();
  for (const auto& [glyph, object] : shown) {
    if (object) faded.push_back(object->Get<Image>());
  }
  SetTargetColor(fromAlpha);
  fading.Start(fromAlpha, toAlpha, duration, ui::WrapMode::Once);
  delay = delayTime;
  waited = 0;
  scaling.duration = duration;
  completion = luafunc;
}

void XArtNumber::SetTargetColor(float alpha) const {
  for (const Ref<Image>& image : faded) {
    if (image) image->SetColor({1, 1, 1, alpha});
  }
}

// Who calls a completion function does nothing more in that frame: it may have changed everything.
void XArtNumber::OnFrame() {
  const float seconds = EnginePropUtils::Instance().deltaTime;
  if (scaling.isRunning) {
    const bool hasArrived = scaling.AdvanceEased(seconds, tweenMode);
    ScaleCharacters(scaling.current);
    if (hasArrived && isPingPong && turns++ != pingPongTime)
      scaling.Start(scaling.to, scaling.from, scaling.duration, ui::WrapMode::Once);
    if (hasArrived && completion) return CallLuaFunctionOnce(*this, completion);
  }
  if (nextText && !HasToWait()) SetString(*nextText);
  if (fading.isRunning) Fade(seconds);
}

void XArtNumber::Fade(float seconds) {
  if (waited < delay) {
    waited += seconds;
    return;
  }
  const bool hasEnded = fading.AdvanceSteadily(seconds);
  SetTargetColor(fading.current);
  if (hasEnded) CallLuaFunctionOnce(*this, completion);
}
