/*
 * Checks the look-ups for item icons, icon animations and layered icons on rows that each test
 * sets itself. It covers the fallbacks for cells that name nothing, the animation names that are
 * kept after the first read, and the choice of a parameter column by the type of a layer.
 */
#include "config/lookups/icon_lookups.h"

#include "support/game_test.h"
#include "support/tables.h"

namespace test {
namespace {
using testing::ElementsAre, testing::Optional, testing::Pair;
using IconLookupsTest = GameTest;

TEST_F(IconLookupsTest, WhatAnIconDoesNotNameHasAFallback) {
  const std::string& notFound = a10001::GetString(20020);
  // A cell with 0 counts like an absent one: the icon becomes text 20020, the background empty and
  // the colour 1.
  const struct {
    std::string cells, icon, background;
    int32_t color;
  } cases[] = {
      {"<icon>sword</icon><bg>frame</bg><color>4</color>", "sword", "frame", 4},
      {"<icon>0</icon><bg>0</bg><color>0</color>", notFound, "", 1},
      {"", notFound, "", 1},
  };
  for (const auto& [cells, icon, background, color] : cases) {
    SCOPED_TRACE(cells);
    SetRows("icon_item", {"<id>1</id>" + cells});
    EXPECT_EQ(icon_item_helper::GetIcon(1), icon);
    EXPECT_EQ(icon_item_helper::GetIconBg(1), background);
    EXPECT_EQ(icon_item_helper::GetIconColor(1), color);
  }
}

TEST_F(IconLookupsTest, AnAnimationIsKeptInItsPlaceAndAMissingOneIsNot) {
  SetRows("icon_anim", {"<id>1</id><icon>a,b</icon>"});
  // Held as a reference on purpose, as the end of the test checks that it still points to the kept
  // names.
  const std::vector<std::string>& names = icon_anim_helper::GetIcons(1);
  EXPECT_THAT([] { icon_anim_helper::GetIcons(2); }, Raises("no row 2"));

  // Twenty entries make the store grow, which must not move the first. Id 1 still answers with its
  // old names, and id 2 is found although it raised before.
  for (int32_t id = 1; id <= 20; ++id) {
    SetRows("icon_anim", {fmt::format("<id>{}</id><icon>c</icon>", id)});
    EXPECT_EQ(icon_anim_helper::GetIcons(id).at(0), id == 1 ? "a" : "c");
  }
  ASSERT_EQ(&icon_anim_helper::GetIconAnimSetting(1).iconNames, &names);
  EXPECT_THAT(names, ElementsAre("a", "b"));
}

TEST_F(IconLookupsTest, EachTypeOfALayerHasItsOwnParams) {
  using Complex = icon_complex_helper;
  // The types of a layer come in pairs of type and params id: layer 1 uses type 3 with params 5,
  // then type 2 with params 5. Type 1 reads anim_params, type 2 rotation_params and type 3
  // scale_params.
  SetRows("icon_complex", {"<id>7</id><type>2:1,5;1:3,5,2,5</type><anim_params>4:9;5:1,0.5</anim_params>"
                           "<rotation_params>5:2</rotation_params><scale_params>5:3</scale_params>"});
  EXPECT_THAT(Complex::GetTypes(7),
              ElementsAre(Pair(2, ElementsAre(1, 5)), Pair(1, ElementsAre(3, 5, 2, 5))));
  EXPECT_THAT(Complex::GetParams(7, 1, 5), Optional(ElementsAre(1, 0.5f)));
  EXPECT_THAT(Complex::GetParams(7, 2, 5), Optional(ElementsAre(2)));
  EXPECT_THAT(Complex::GetParams(7, 3, 5), Optional(ElementsAre(3)));
  // An unknown type gives no value, whereas a known type without the wanted params raises.
  EXPECT_EQ(Complex::GetParams(7, 0, 5), std::nullopt);
  EXPECT_THAT([] { Complex::GetParams(7, 2, 4); }, Raises("icon_complex, row 7: type 2 has no params 4"));
}
}  // namespace
}  // namespace test
