#pragma once

#include <cstdint>
#include <string>

#include "ui/controls/game_style.h"
#include "ui/controls/sparsely_rebuilt.h"
#include "ui/controls/translated_text.h"

// The text of the game's layouts, which may name a row of the language table and a font.
class TextWrapper : public ui::SparselyRebuilt<platform::Label>, public IGameStyleComponent {
 public:
  static constexpr auto& GetLanguage = ui::GetText;

  using Label::GetFont;
  static platform::Ref<platform::Object> GetFont(std::string_view key) { return ui::FindAsset(key); }

  void SetGameStyle(const platform::Component& styleObject) override;

  int32_t langId = ui::NoLanguageId;
  std::string fontKey;

 protected:
  void OnCreated() override;
  void OnEnabled() override;
};
