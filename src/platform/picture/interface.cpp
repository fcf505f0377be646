#include <ft2build.h>
#include FT_FREETYPE_H

#include <algorithm>
#include <bit>
#include <map>

#include "platform/core/display.h"
#include "platform/core/singleton.h"
#include "platform/files/files.h"
#include "platform/picture/pass.h"
#include "platform/picture/pictures.h"
#include "platform/scene/scene.h"
#include "platform/ui/canvas.h"
#include "platform/ui/image.h"
#include "platform/ui/label.h"

namespace platform {
namespace {
std::u32string ToCharacters(std::string_view text) {
  std::u32string characters;
  for (const uint8_t byte : text) {
    const int mark = std::countl_one(byte);
    if (mark == 1 && !characters.empty()) {
      characters.back() = characters.back() << 6 | (byte & 0x3F);
    } else {
      characters += byte & 0x7F >> mark;
    }
  }
  return characters;
}

// Writes with the built-in font.
class Pen {
 public:
  Pen() {
    const auto* bytes = reinterpret_cast<const FT_Byte*>(font.data());
    constexpr int Monospaced = 1;
    if (FT_Init_FreeType(&library) || FT_New_Memory_Face(library, bytes, font.size(), Monospaced, &face))
      throw Error("the built-in font is missing or damaged");
  }
  ~Pen() { FT_Done_FreeType(library); }

  // A line in white ink. Each character is as wide as labels count, and wider ones are squeezed.
  Pixels Write(const Label& label) {
    const int size = label.GetFontSize();
    Pixels line(label.GetPreferredSize().x, size * 6 / 5, {1, 1, 1, 0});
    int x = 0;
    for (const char32_t character : ToCharacters(label.GetText())) {
      const int width = character < 0x2E80 ? size / 2 : size;
      FT_Set_Pixel_Sizes(face, width < size ? size * 5 / 6 : size, size);
      FT_Load_Char(face, character, FT_LOAD_RENDER);
      Print(*face->glyph, x, size / 4, line);
      x += width;
    }
    return line;
  }

 private:
  static void Print(const FT_GlyphSlotRec& glyph, int x, int baseline, Pixels& line) {
    const FT_Bitmap& ink = glyph.bitmap;
    for (int row = 0; row < int(ink.rows); ++row) {
      for (int column = 0; column < int(ink.width); ++column) {
        const int toX = x + glyph.bitmap_left + column, toY = baseline + glyph.bitmap_top - 1 - row;
        const bool isInside = toX >= 0 && toX < line.width && toY >= 0 && toY < line.height;
        if (isInside) line.At(toX, toY).a = ink.buffer[row * ink.pitch + column] / 255.0f;
      }
    }
  }

  const std::string font = Files::Read("/usr/share/fonts/truetype/wqy/wqy-microhei.ttc").value_or("");
  FT_Library library = nullptr;
  FT_Face face = nullptr;
};

// `place` lies in the plane of the graphic, `window` in the texture.
Draw Record(const Graphic& graphic, Rect place, Ref<Texture> texture, Rect window) {
  Geometry box{{}, {{0, 1, 2}, {0, 2, 3}}};
  for (const Vector2 corner : {Vector2{0, 0}, Vector2{0, 1}, Vector2{1, 1}, Vector2{1, 0}}) {
    const auto [x, y] = place.Min() + Scale(corner, place.Size());
    const Vector2 texturePoint = window.Min() + Scale(corner, window.Size());
    const Vector3 position = graphic.GetTransform().PointToWorld({x, y, 0});
    box.vertices.push_back({position, {}, texturePoint, graphic.GetColor()});
  }
  Draw draw{std::make_shared<Geometry>(std::move(box)), {}, nullptr, {}};
  draw.values.SetTexture("_MainTex", texture);
  return draw;
}

Draw Record(const Image& image) {
  const Ref<Sprite> sprite = image.GetSprite();
  const Rect place = image.GetUiRect().GetRect();
  return sprite ? Record(image, place, sprite->texture, sprite->outerRect)
                : Record(image, place, nullptr, {});
}

Draw Record(const Label& label) {
  Ref<Texture>& texture = Singleton<std::map<int32_t, Ref<Texture>>>()[label.GetInstanceId()];
  if (!texture) texture = Texture::Create(1, 1);
  texture->SetPixels(Singleton<Pen>().Write(label));
  const float width = texture->GetPixels().width, height = texture->GetPixels().height;
  const Rect rect = label.GetUiRect().GetRect();
  return Record(label, {rect.x, rect.Max().y - height, width, height}, texture, {0, 0, 1, 1});
}
}  // namespace

Pass Pass::OfInterface() {
  Pictures::Instance().Count(&PictureWork::passes);
  const Display& screen = Display::Instance();
  const float x = 2.0f / screen.width, y = 2.0f / screen.height;
  Pass pass;
  pass.hasDepth = false;
  pass.toView = {{{{x, 0, 0, 0}, {0, y, 0, 0}, {}, {-1, -1, 0, 1}}}};

  std::vector<Ref<Canvas>> canvases = Scenes::FindAll<Canvas>();
  std::ranges::stable_sort(canvases, {}, [](const auto& canvas) { return canvas->GetOrderInForce(); });
  for (const Ref<Canvas>& canvas : canvases) {
    for (const Ref<Graphic>& graphic : canvas->GetOwner().GetAllInChildren<Graphic>()) {
      if (!graphic->IsDrawn() || Canvas::Over(graphic->GetOwner()) != canvas) continue;
      if (const Ref<Image> image = graphic.As<Image>()) pass.draws.push_back(Record(*image));
      if (const Ref<Label> label = graphic.As<Label>()) pass.draws.push_back(Record(*label));
    }
  }
  return pass;
}
}  // namespace platform
