#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "platform/script/lua_function_ref.h"
#include "platform/ui/image.h"
#include "ui/container/x_container.h"
#include "ui/tween/pass.h"
#include "ui/widgets/locater.h"

// Shows a number, or another short text, in pictures, which can swell and fade. Each child of its child
// "item" is the template of the character that its own name ends with. The children "head" and "end", if
// there are any, stand before and after the text, and take no part in what it does.
class XArtNumber final : public XContainer {
 public:
  using LuaFunctionRef = platform::LuaFunctionRef;

  void SetNumber(int32_t value) { SetString(std::to_string(value), true); }
  void SetNumberDontChangeY(int32_t value) { SetString(std::to_string(value), false); }
  // Centred vertically, or with all pieces at y = 0. While the text swells, or before this was ever active, a
  // new one waits, and is centred. One with a character that has no template changes nothing.
  void SetString(std::string content, bool isCentred = true);

  // The characters swell or shrink from one scale to another. In a ping-pong `pingPongTime` further ways
  // follow the first one.
  void SetFromToScale(float from, float to, float duration, ui::WrapMode wrapMode,
                      const LuaFunctionRef& luafunc);
  // From the scale of this widget.
  void OnceOutQuad(float to, float duration, const LuaFunctionRef& luafunc);
  void ResetScale() { ScaleCharacters(1); }
  // Lays out the text once more, too.
  void ForceSetScale();

  // The characters on show fade, after a delay. This takes the completion function and the duration of a
  // scaling that still runs.
  void SetNumberAhpla(float delayTime, float fromAlpha, float toAlpha, float duration,
                      const LuaFunctionRef& luafunc);
  // Of those that have faded last.
  void SetTargetColor(float alpha) const;

  float xGap = 0;              // behind each piece
  bool usesObjectPool = true;  // keeps the characters that nobody needs now
  int32_t pingPongTime = 0;
  bool IsTweening = false;  // for the scripts alone

 private:
  struct Glyph {
    platform::Ref<platform::SceneObject> pattern;  // null for a character that has none
    std::vector<platform::Ref<platform::SceneObject>> parked;
  };
  struct Character {
    Glyph* glyph = nullptr;
    platform::Ref<platform::SceneObject> object;
  };

  void OnCreated() override;
  void OnFrame() override;

  // A copy of a number that was on show has its characters already.
  void AdoptCharacters();
  bool HasToWait() const { return scaling.isRunning || glyphs.empty(); }
  // Nothing if a character has no template.
  std::optional<std::vector<Glyph*>> Spell(std::string_view content);
  void Show(const std::vector<Glyph*>& text);
  platform::Ref<platform::SceneObject> Take(Glyph& glyph) const;
  void Release(Character& character) const;
  void LayOut(bool isCentred) const;
  void ScaleCharacters(float factor) const;
  void Fade(float seconds);

  std::unordered_map<char32_t, Glyph> glyphs;
  platform::Ref<platform::SceneObject> pool;
  platform::Ref<Locater> head, end;
  std::vector<Character> shown;
  std::string lastText;
  std::optional<std::string> nextText;

  LuaFunctionRef completion;  // of what ends first
  ui::Pass<float> scaling{.endsOnTime = true};
  ui::TweenMode tweenMode = ui::TweenMode::Linear;
  bool isPingPong = false;
  int32_t turns = 0;
  ui::Pass<float> fading;
  float delay = 0, waited = 0;  // seconds, before the fade
  std::vector<platform::Ref<platform::Image>> faded;
};
