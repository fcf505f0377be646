/*
 * Draws loading pictures, logos and surface textures from short descriptions, and encodes them as
 * JPEG or PNG files. Each description is checked against the members known for its kind, and then
 * read through one small class that fills in what is left out. Landscapes and logos get their
 * title last, on top of the finished picture. Textures are drawn by lines, filled with one colour,
 * or mixed from two by layers of random heights that wrap around at the edges.
 */
#include "tools/content_builder/picture.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <cstdint>
#include <cstdio>
#include <cstdlib>
#include <memory>
#include <optional>
#include <string_view>
#include <vector>

#include "platform/core/error.h"
#include "platform/core/random.h"
#include "platform/math/scalar.h"
#include "platform/math/vector.h"
#include "platform/render/image_header.h"
#include "tools/content_builder/drawing.h"
#include "tools/content_builder/landscape.h"
#include "tools/content_builder/lettering.h"
#include "tools/content_builder/members.h"
#include "tools/content_builder/shape.h"

// jpeglib.h needs <cstdio>, and doesn't include it.
#include <jpeglib.h>

namespace builder {
namespace {
using platform::Color, platform::Error, platform::Pixels, platform::Vector2;

constexpr Member PictureMembers[] = {Member::Of<int>("width"),          Member::Of<int>("height"),
                                     Member::Of<std::string>("title"),  Member::Of<int>("seed"),
                                     Member::Of<std::string>("sky"),    Member::Of<std::string>("haze"),
                                     Member::Of<std::string>("ground"), Member::Of<bool>("camp")};
constexpr Member LogoMembers[] = {Member::Of<int>("width"), Member::Of<int>("height"),
                                  Member::Of<std::string>("title"),
                                  Member::Of<std::vector<std::string>>("drawing")};
constexpr Member TextureMembers[] = {
    Member::Of<int>("width"),         Member::Of<int>("height"),
    Member::Of<std::string>("color"), Member::Of<std::string>("patches"),
    Member::Of<int>("grain"),         Member::Of<std::vector<std::string>>("drawing")};

// All but the size may be left out.
class Description {
 public:
  // Only a reference to the fields is kept, so the map must outlive the description.
  Description(const platform::Map& fields, std::span<const Member> known) : fields(fields) {
    CheckMembers(fields, known, "a picture");
  }

  template <class T> T Get(std::string_view name, T missing) const {
    const platform::Value* field = fields.Find(name);
    return field ? platform::FromValue<T>(*field).value() : missing;
  }
  // A side that is left out reads as 0, and so fails the same check as one that is too small.
  int GetSide(std::string_view name) const {
    constexpr int Longest = platform::ImageSize::LongestSide;
    const int side = Get(name, 0);
    if (side < 1 || side > Longest) throw Error("a picture needs a {} from 1 to {}", name, Longest);
    return side;
  }
  Color GetColor(std::string_view name, Color missing) const {
    const std::string text = Get<std::string>(name, "");
    if (text.empty()) return missing;
    Color color;
    if (!Color::Parse(text, color)) throw Error("{:?} is no colour", text);
    return color;
  }

 private:
  const platform::Map& fields;
};

// Encodes in memory with libjpeg. The calls must keep this order: the error handler before the
// compressor is created, and the size and colour space before the defaults, which depend on them.
std::string ToJpeg(const Pixels& picture) {
  constexpr int Quality = 85;
  jpeg_error_mgr errors;
  jpeg_compress_struct file{};
  file.err = jpeg_std_error(&errors);  // for which a failure is the end of the program
  jpeg_create_compress(&file);
  // Given a null pointer, libjpeg allocates the buffer itself and leaves it to the caller to free.
  uint8_t* bytes = nullptr;
  unsigned long size = 0;
  jpeg_mem_dest(&file, &bytes, &size);
  file.image_width = picture.width;
  file.image_height = picture.height;
  file.input_components = 3;
  file.in_color_space = JCS_RGB;
  jpeg_set_defaults(&file);
  jpeg_set_quality(&file, Quality, true);
  // Fits the Huffman tables to this picture, which makes the file smaller at the price of another
  // pass.
  file.optimize_coding = true;
  jpeg_start_compress(&file, true);
  std::vector<uint8_t> row(3 * picture.width);
  // JPEG takes the top row first, while y grows upwards in the picture, so the rows go out from
  // last to first.
  for (int y = picture.height - 1; y >= 0; --y) {
    for (int x = 0; x < picture.width; ++x) {
      // Storing a float in a byte cuts off its fraction, so the added half makes it round: 0.5
      // becomes 127.5 + 0.5 = 128, and 1 becomes 255.5, thus 255. The parts must lie between 0 and
      // 1 to fit.
      const Color color = picture.At(x, y) * 255 + Color(0.5f, 0.5f, 0.5f);
      std::ranges::copy(std::array{color.r, color.g, color.b}, &row[3 * x]);
    }
    uint8_t* start = row.data();
    jpeg_write_scanlines(&file, &start, 1);
  }
  jpeg_finish_compress(&file);
  jpeg_destroy_compress(&file);
  // The returned string copies the bytes before the owner frees them, and they are freed even if
  // that copy throws.
  const std::unique_ptr<uint8_t, void (*)(void*)> owner(bytes, std::free);
  return {reinterpret_cast<const char*>(bytes), size};
}

// Heights between 0 and 1, so many along each side. Beyond one side they go on at the opposite one.
class Bumps {
 public:
  Bumps(int count, platform::Random& random) : count(count), heights(static_cast<size_t>(count) * count) {
    for (float& height : heights) height = random.Float(0, 1);
  }

  // Both parts of the point lie between 0 and 1.
  float At(Vector2 point) const {
    // Blends along x in the two rows around the point, then blends these two results along y.
    const Place x = Find(point.x), y = Find(point.y);
    const auto along = [&](int row) {
      return platform::Lerp(heights[row * count + x.before], heights[row * count + x.after], x.share);
    };
    return platform::Lerp(along(y.before), along(y.after), y.share);
  }

 private:
  struct Place {
    int before, after;
    float share;  // of the second one
  };
  // Finds the two neighbours of a place and how far it is on its way to the second. With a count
  // of 4, 0.9 lies at 3.6: between 3 and, wrapped around, 0. The way of 0.6 is smoothed to 0.36 *
  // (3 - 1.2) = 0.648, so the slope is flat at each height and no creases show. The first
  // remainder covers a part of exactly 1, which starts over at 0.
  Place Find(float part) const {
    const float place = part * count, start = std::floor(place), way = place - start;
    const int before = platform::ToInt(start) % count;
    return {before, (before + 1) % count, way * way * (3 - 2 * way)};
  }

  const int count;
  std::vector<float> heights;
};

// Each pixel's share of the second colour.
class Blotches {
 public:
  // The grain is also the seed, so the same grain gives the same pattern. A grain of 8 makes
  // layers of 8, 16 and 32 heights along a side, drawn one after another from the same random
  // numbers.
  explicit Blotches(int grain) {
    platform::Random random(grain);
    for (int count = grain, i = 0; i < 3; ++i, count *= 2) layers.emplace_back(count, random);
  }

  float At(Vector2 point) const {
    constexpr float Sharpness = 2;
    // The weights 4/7, 2/7 and 1/7 add up to 1, which keeps the height between 0 and 1 with 0.5 as
    // its middle.
    float height = 0, weight = 4.0f / 7;
    for (const Bumps& layer : layers) {
      height += weight * layer.At(point);
      weight /= 2;
    }
    // Stretches the heights around the middle, so that more of the surface shows one pure colour:
    // 0.6 becomes 0.7, while 0.25 and below become 0, and 0.75 and above become 1.
    return platform::Clamp01(0.5f + Sharpness * (height - 0.5f));
  }

 private:
  std::vector<Bumps> layers;  // from large to small
};

Pixels DrawLandscape(const std::string& source) {
  const platform::Map fields = ReadObject(source);
  const Description description(fields, PictureMembers);
  Landscape landscape;
  // The defaults of Landscape serve as the values for what the description leaves out.
  landscape.sky = description.GetColor("sky", landscape.sky);
  landscape.haze = description.GetColor("haze", landscape.haze);
  landscape.ground = description.GetColor("ground", landscape.ground);
  landscape.seed = description.Get("seed", landscape.seed);
  landscape.hasCamp = description.Get("camp", landscape.hasCamp);
  Pixels picture = landscape.Draw(description.GetSide("width"), description.GetSide("height"));
  WriteTitle(description.Get<std::string>("title", ""), {Lerp(landscape.haze, Color::White, 0.6f)}, picture);
  return picture;
}
}  // namespace

std::string DrawPicture(const std::string& description) { return ToJpeg(DrawLandscape(description)); }
std::string DrawPngPicture(const std::string& description) { return DrawLandscape(description).ToPng(); }

std::string DrawLogo(const std::string& source) {
  const platform::Map fields = ReadObject(source);
  const Description description(fields, LogoMembers);
  Pixels picture = Draw(description.GetSide("width"), description.GetSide("height"),
                        description.Get("drawing", std::vector<std::string>()));
  const Lettering lettering{PaletteColor("fire"), 0.17f, 0.165f, platform::FontStyle::Bold};
  WriteTitle(description.Get<std::string>("title", ""), lettering, picture);
  return picture.ToPng();
}

std::string DrawTexture(const platform::Map& fields) {
  const Description description(fields, TextureMembers);
  // A drawing takes precedence: colour, patches and grain are then accepted but have no effect.
  if (const platform::Value* drawing = fields.Find("drawing")) {
    const auto lines = platform::FromValue<std::vector<std::string>>(*drawing).value();
    return Draw(description.GetSide("width"), description.GetSide("height"), lines).ToPng();
  }
  const auto name = description.Get<std::string>("color", "");
  const auto second = description.Get<std::string>("patches", "");
  const Color color = name.empty() ? Color::White : PaletteColor(name);
  Pixels picture(description.GetSide("width"), description.GetSide("height"), color);
  if (second.empty()) return picture.ToPng();
  const Color other = PaletteColor(second);
  // Read like a side, so patches without a grain raise an error instead of getting a default.
  const int grain = description.GetSide("grain");
  // The coarsest layer may have at most one height per pixel along the shorter side.
  if (grain > std::min(picture.width, picture.height)) throw Error("a grain of {} is too fine", grain);
  const Blotches blotches(grain);
  // Samples at the centres of the pixels. In a width of 128 they run from 0.5 / 128 to 127.5 /
  // 128, so the step across the edge to the next copy is as wide as any other, and no seam shows.
  for (int y = 0; y < picture.height; ++y) {
    for (int x = 0; x < picture.width; ++x)
      picture.At(x, y) =
          Lerp(color, other, blotches.At({(x + 0.5f) / picture.width, (y + 0.5f) / picture.height}));
  }
  return picture.ToPng();
}
}  // namespace builder
