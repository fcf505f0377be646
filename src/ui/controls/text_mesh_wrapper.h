#pragma once

#include <cstdint>
#include <string>

#include "platform/text/rich_label.h"
#include "ui/controls/game_style.h"
#include "ui/controls/tmp_assets.h"
#include "ui/controls/translated_text.h"

// The rich text of the game's layouts, which may name a row of the language table and a font set.
class TextMeshWrapper : public platform::RichLabel, public IGameStyleComponent {
 public:
  static constexpr auto& GetLanguage = ui::GetText;

  static platform::Ref<platform::Object> GetFont(std::string_view key) { return ui::FindAsset(key); }
  // The font set of that key. Null if it is not there now.
  static platform::Ref<TMPAssets> GetFontAssets(std::string_view fontKey);

  void SetGameStyle(const platform::Component& styleObject) override;

  int32_t langId = ui::NoLanguageId;
  std::string fontKey;      // of a font set, which takes the place of a font named "...Temp..."
  std::string materialKey;  // the name of a material in that set

 protected:
  void OnCreated() override;
  void OnEnabled() override;
};
