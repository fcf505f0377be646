#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "config/codec/rows.h"
#include "config/tables/game_data_table.h"
#include "foundation/text/a10001.h"
#include "platform/data/ordered_map.h"

// Icons: plain, animated and made of layers. Main thread only.

// A missing row is logged, and then counts as one that names nothing.
class icon_item_helper : public foundation::Names<icon_item_helper> {
 public:
  static config::RowPtr<GameData::icon_item> GetIconItem(int32_t iconId);
  // Where the row names none, these give `ICON_404`, the empty text and the colour 1.
  static std::string GetIcon(int32_t iconId);
  static std::string GetIconBg(int32_t iconId);
  static int32_t GetIconColor(int32_t iconId);

  static constexpr std::string_view DEFAULT_VALUE = "0";  // in a cell that names no icon
  const std::string ICON_404 = Text(20020);
};

struct IconAnimSetting {
  std::vector<std::string> iconNames;
};

// A missing row is logged in the editor only; then `GetIconAnim` gives null, and the others raise.
class icon_anim_helper {
 public:
  static config::RowPtr<GameData::icon_anim> GetIconAnim(int32_t iconId);
  // What these two give is kept, and stays good through every reload and override.
  static const IconAnimSetting& GetIconAnimSetting(int32_t iconId);
  static const std::vector<std::string>& GetIcons(int32_t iconId);
};

// A missing row is logged; then `GetIconComplex` gives null, and the others raise.
class icon_complex_helper {
 public:
  static config::RowPtr<GameData::icon_complex> GetIconComplex(int32_t id);
  // For each layer, in the order of the cell: a type and a params id, by turns.
  static platform::OrderedMap<int32_t, std::vector<int32_t>> GetTypes(int32_t id);
  // The types are 1 animation, 2 rotation and 3 scale. Any other gives none, even for a missing row. Raises
  // for a params id that the type's cell lacks.
  static std::optional<std::vector<float>> GetParams(int32_t id, int32_t type, int32_t paramsId);
};
