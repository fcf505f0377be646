/*
 * Draws a folder's sprites, packs them into one texture and writes both into a bundle. ReadSprites
 * checks and draws them, Arrange gives each its place in the sheet, and Pack copies the pixels
 * there and adds a description per sprite. The places are stored in the `SheetSprite`s themselves,
 * so whatever describes a rectangle has to run after Arrange. DrawSpriteSheet adds a sprite asset
 * that lists the sprites; DrawAtlas instead trims them before packing and notes in a table what
 * was cut off.
 */
#include "tools/content_builder/sprite_sheet.h"

#include <algorithm>
#include <functional>
#include <string_view>
#include <utility>
#include <vector>

#include "foundation/text/json_text.h"
#include "platform/assets/bundle_writer.h"
#include "platform/math/vector.h"
#include "platform/render/image_header.h"
#include "platform/render/pixels.h"
#include "tools/content_builder/drawing.h"
#include "tools/content_builder/members.h"

namespace builder {
namespace {
using foundation::JsonText;
using platform::Error, platform::List, platform::Map, platform::Pixels, platform::Value, platform::Vector4;

// The types here have to agree with those that ReadSprite asks for through `get`.
constexpr Member SpriteMembers[] = {Member::Of<int>("width"), Member::Of<int>("height"),
                                    Member::Of<Vector4>("border"),
                                    Member::Of<std::vector<std::string>>("drawing")};

// Describe and DescribeAll refer to the texture by this name, so Pack must add it under the same
// one.
constexpr std::string_view SheetName = "Sheet";  // of the texture
// Around each sprite its rim goes on for a pixel, since a stretched picture also takes what lies beside it.
constexpr int Margin = 1;

struct SheetSprite {
  std::string name;
  Pixels picture;
  Vector4 border;
  int x = 0, y = 0;  // of its lower left corner in the sheet
};

SheetSprite ReadSprite(const std::string& name, const Map& members) {
  CheckMembers(members, SpriteMembers, "a sprite");
  // Gives `missing` for a member that is left out. A missing width thus becomes 0 and fails the
  // same check as a written 0.
  const auto get = [&]<class T>(std::string_view member, T missing) {
    const Value* value = members.Find(member);
    return value ? platform::FromValue<T>(*value).value() : missing;
  };
  const int width = get("width", 0), height = get("height", 0), longest = platform::ImageSize::LongestSide;
  if (width < 1 || height < 1 || width > longest || height > longest)
    throw Error("\"{}\" needs a width and a height", name);
  const Vector4 border = get("border", Vector4());
  const auto [left, bottom, right, top] = border;
  // Opposite borders may meet but not overlap: in a sprite 48 wide, 24 and 24 fit, 24 and 25
  // don't.
  if (std::min({left, bottom, right, top}) < 0 || left + right > width || bottom + top > height)
    throw Error("\"border\" of {} leaves the sprite", name);
  return {name, Draw(width, height, get("drawing", std::vector<std::string>())), border};
}

// Lays the sprites in rows, the highest first, and gives the size of the sheet.
Pixels Arrange(std::vector<SheetSprite>& sprites) {
  constexpr int UsualWidth = 512;
  // Pointers, so that sorting leaves the sprites themselves in their order, which DescribeAll
  // numbers.
  std::vector<SheetSprite*> byHeight;
  int width = UsualWidth;
  for (SheetSprite& sprite : sprites) {
    byHeight.push_back(&sprite);
    // At least as wide as the widest sprite with its margins: one of 600 pixels makes the sheet
    // 602 wide. So a sprite always fits into an empty row.
    width = std::max(width, sprite.picture.width + 2 * Margin);
  }
  // Stable, so that sprites of equal height keep their order and the same input gives the same
  // sheet.
  std::ranges::stable_sort(byHeight, std::greater(),
                           [](const SheetSprite* sprite) { return sprite->picture.height; });
  // `right` is the next free column, `foot` the lower edge of the row and `height` the upper edge
  // of what is laid so far. Sprites of 300 x 100 and 250 x 60 need 302 + 252 columns, more than
  // 512, so the second starts a row at 102, lies at (1, 103) and makes the sheet 164 high.
  int right = 0, foot = 0, height = 0;
  for (SheetSprite* sprite : byHeight) {
    const Pixels& picture = sprite->picture;
    if (right + picture.width + 2 * Margin > width) {
      right = 0;
      foot = height;
    }
    sprite->x = right + Margin;
    sprite->y = foot + Margin;
    right += picture.width + 2 * Margin;
    height = std::max(height, foot + picture.height + 2 * Margin);
  }
  // Without sprites the sheet is still one pixel high.
  return {width, std::max(height, 1)};
}

void Copy(const SheetSprite& sprite, Pixels& sheet) {
  const Pixels& picture = sprite.picture;
  // Starts a margin outside the picture; the clamp repeats the nearest rim pixel there. Arrange
  // has left that room, so neighbours are not overwritten.
  for (int y = -Margin; y < picture.height + Margin; ++y) {
    for (int x = -Margin; x < picture.width + Margin; ++x)
      sheet.At(sprite.x + x, sprite.y + y) =
          picture.At(std::clamp(x, 0, picture.width - 1), std::clamp(y, 0, picture.height - 1));
  }
}

std::string Describe(const SheetSprite& sprite) {
  const auto [left, bottom, right, top] = sprite.border;
  // The rectangle leaves out the margin, which is only there for blending at the rim.
  const Map cut{{"rect", List{sprite.x, sprite.y, sprite.picture.width, sprite.picture.height}},
                {"pivot", List{0.5, 0.5}},
                {"border", List{left, bottom, right, top}}};
  return JsonText(Map{{"texture", SheetName}, {"cut", cut}});
}

std::vector<SheetSprite> ReadSprites(const Map& members) {
  std::vector<SheetSprite> sprites;
  for (const auto& [sprite, described] : members) {
    CheckValue(sprite, described, platform::Conversion<Map>::shape);
    sprites.push_back(ReadSprite(sprite, described.As<Map>()));
  }
  return sprites;
}

// The sprites aren't const, because Arrange writes their places into them; the caller can read
// those afterwards.
platform::BundleWriter Pack(std::vector<SheetSprite>& sprites) {
  Pixels sheet = Arrange(sprites);
  platform::BundleWriter bundle;
  for (const SheetSprite& sprite : sprites) {
    Copy(sprite, sheet);
    bundle.Add(sprite.name, "shared sprite", Describe(sprite));
  }
  return bundle.AddTexture(SheetName, sheet.ToPng());
}

std::string DescribeAll(const std::vector<SheetSprite>& sprites) {
  List all;
  for (const SheetSprite& sprite : sprites) {
    const List rect{sprite.x, sprite.y, sprite.picture.width, sprite.picture.height};
    // The size before the row is added, so IDs count from 0 in the order of the sprites, not of
    // their places in the sheet.
    all.push_back(Map{{"ID", static_cast<int32_t>(all.size())},
                      {"name", sprite.name},
                      {"pivot", List{0.5, 0.5}},
                      {"rect", rect}});
  }
  return JsonText(Map{{"texSource", SheetName}, {"listSpriteInfor", all}});
}

struct PixelArea {
  int left, foot, width, height;
};

// The smallest area that has all that one sees of the sprite. One with a border stays whole, and so does one
// of which one sees nothing.
PixelArea FindVisible(const SheetSprite& sprite) {
  const Pixels& picture = sprite.picture;
  // `right` and `top` lie one past the last visible pixel: columns 2 to 5 give 2 and 6, a width of
  // 4. If nothing is visible, `right` stays 0, which the check below relies on.
  int left = picture.width, right = 0, foot = picture.height, top = 0;
  for (int y = 0; y < picture.height; ++y) {
    for (int x = 0; x < picture.width; ++x) {
      if (picture.At(x, y).a <= 0) continue;
      left = std::min(left, x);
      right = std::max(right, x + 1);
      foot = std::min(foot, y);
      top = std::max(top, y + 1);
    }
  }
  if (right == 0 || sprite.border != Vector4()) return {0, 0, picture.width, picture.height};
  return {left, foot, right - left, top - foot};
}

// Cuts off the rest, and gives the sprite's row for the table.
List Trim(SheetSprite& sprite, const std::string& object) {
  const auto [left, foot, width, height] = FindVisible(sprite);
  // The area was found in the whole picture, which is kept here to copy from and for the size of
  // the frame.
  const Pixels whole = std::exchange(sprite.picture, Pixels(width, height));
  for (int y = 0; y < height; ++y) {
    for (int x = 0; x < width; ++x) sprite.picture.At(x, y) = whole.At(left + x, foot + y);
  }
  List row{object};
  // Pictures count y from below but the table from above, hence the difference: in a frame 48
  // high, an area 30 high with its foot at 8 begins 10 below the upper edge.
  for (const int number : {left, whole.height - foot - height, width, height, whole.width, whole.height})
    row.push_back(std::to_string(number));
  return row;
}
}  // namespace

std::string DrawSpriteSheet(const Map& members) {
  std::vector<SheetSprite> sprites = ReadSprites(members);
  // Pack is evaluated before the arguments of Add, so DescribeAll already sees the places that
  // Arrange has set.
  return Pack(sprites).Add(SpriteAssetName, "sprite asset", DescribeAll(sprites)).Write();
}

std::string DrawAtlas(const Map& members, const std::string& object, Map& table) {
  std::vector<SheetSprite> sprites = ReadSprites(members);
  for (SheetSprite& sprite : sprites) {
    // The table lasts from one call to the next, so this also finds a name used by another object,
    // which is the first entry of its row.
    if (const Value* other = table.Find(sprite.name))
      throw Error("\"{}\" is a sprite of {}, too", sprite.name, other->As<List>()[0].As<std::string>());
    // Trimming has to come before Pack, since Arrange measures the pictures and Describe writes
    // their sizes.
    table.Set(sprite.name, Trim(sprite, object));
  }
  return Pack(sprites).Write();
}

// Holds just the path of the folder as a field of one component; no sprite is read or drawn for
// it.
Map DescribeAtlasObject(const std::string& folder) {
  const Map image{{"type", "ImageWrapper"}, {"fields", Map{{"spriteKeyTemplate", folder}}}};
  return {{"components", List{image}}};
}
}  // namespace builder
