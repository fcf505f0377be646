/*
 * Checks how textures read their size from the header of an image and decode its pixels later,
 * when somebody asks for them. The helpers at the top build small PNG and JPEG files in memory,
 * whole or with faults. Pixels can be had only after areWanted is set, so the tests that look at
 * colours set it first. Damaged files are tried in large numbers, both on the header alone and on
 * the whole decoder, and must lead to a refusal or to a size within the limits.
 */
#include "platform/render/texture.h"

#include <zlib.h>

#include <cstdio>

#include "platform/assets/bundle.h"
#include "platform/assets/bundle_writer.h"
#include "platform/picture/pictures.h"
#include "platform/render/image_file.h"
#include "platform/render/image_header.h"
#include "platform/render/sprite.h"
#include "support/allocations.h"
#include "support/images.h"
#include "support/mutator.h"
#include "support/near.h"
#include "support/world_test.h"

// jpeglib.h needs <cstdio>, and doesn't include it.
#include <jpeglib.h>

namespace platform {
namespace {
using test::FromHex, test::IsNear, test::Lines, test::MutationRounds, test::Mutator, test::Png, test::Raises;

using Textures = test::WorldTest;

// 640 x 480 and progressive, after a preview of 16 x 16, a table and some filling.
std::string Jpeg() {
  return FromHex(
      "FF D8 FF E1 00 0F FF C0 00 0B 08 00 10 00 10 01 01 11 00 FF C4 00 08 00 00 01 00 01 00 "
      "FF FF FF C2 00 0B 08 01 E0 02 80 01 01 11 00");
}

// Frames one chunk of a PNG. The content begins with the four letters of its name, which the
// length leaves out but the checksum covers, so "IEND" alone has a length of 0. Shorter content
// would make the length wrap around.
std::string Chunk(const std::string& content) {
  std::string chunk;
  const auto add = [&](size_t number) {
    // Four bytes with the highest first, as PNG wants them: the cast keeps the low 8 bits of each
    // shifted number, so 258 becomes 0, 0, 1, 2.
    for (const int shift : {24, 16, 8, 0}) chunk += static_cast<char>(number >> shift);
  };
  add(content.size() - 4);  // without its name
  chunk += content;
  add(crc32(0, reinterpret_cast<const Bytef*>(content.data()), content.size()));
  return chunk;
}

// The checksums are made from whatever is passed in, so a damaged header still gets a right one
// and reaches the code behind that test.
std::string PngOf(const std::string& header, const std::string& samples, const std::string& chunks = "") {
  std::string packed(compressBound(samples.size()), '\0');
  uLongf size = packed.size();
  compress(reinterpret_cast<Bytef*>(packed.data()), &size, reinterpret_cast<const Bytef*>(samples.data()),
           samples.size());
  // The buffer was made for the worst case, and compress has set the size to what it used.
  return FromHex("89 50 4E 47 0D 0A 1A 0A") + Chunk("IHDR" + header) + chunks +
         Chunk("IDAT" + packed.substr(0, size)) + Chunk("IEND");
}

// One pixel over another. `kind` begins with the depth of a sample and the kind of colours, and ends with
// whether it is interlaced.
std::string SmallPng(const std::string& kind, std::string_view rows, const std::string& chunks = "") {
  // Each row begins with a byte for its filter, so "00 FF 00 FF" holds two rows of one white pixel
  // in 8 bits of grey.
  return PngOf(FromHex("00 00 00 01 00 00 00 02" + kind), FromHex(rows), chunks);
}

// 16 x 16, with one colour over another.
std::string SmallJpeg(J_COLOR_SPACE colors, std::string_view upper, std::string_view lower,
                      bool isProgressive = false) {
  jpeg_error_mgr errors;
  jpeg_compress_struct file{};
  file.err = jpeg_std_error(&errors);
  jpeg_create_compress(&file);
  uint8_t* bytes = nullptr;
  unsigned long size = 0;
  jpeg_mem_dest(&file, &bytes, &size);
  file.image_width = file.image_height = 16;
  file.in_color_space = colors;
  // One byte for each component: "33" gives 1 and "33 66 99" gives 3.
  file.input_components = FromHex(upper).size();
  jpeg_set_defaults(&file);
  // The first scan brings the mean of each block for the three components together, and the others
  // add the rest for one component each. The library keeps a pointer to this table, so it must
  // live until the file is finished.
  constexpr jpeg_scan_info Scans[] = {
      {3, {0, 1, 2}, 0, 0, 0, 0}, {1, {0}, 1, 63, 0, 0}, {1, {1}, 1, 63, 0, 0}, {1, {2}, 1, 63, 0, 0}};
  if (isProgressive) std::tie(file.scan_info, file.num_scans) = std::pair(Scans, std::size(Scans));
  jpeg_start_compress(&file, true);
  for (int y = 0; y < 16; ++y) {
    std::string row;
    for (int x = 0; x < 16; ++x) row += FromHex(y < 8 ? upper : lower);
    auto* start = reinterpret_cast<uint8_t*>(row.data());
    jpeg_write_scanlines(&file, &start, 1);
  }
  jpeg_finish_compress(&file);
  jpeg_destroy_compress(&file);
  // The library has allocated these bytes with malloc and leaves them to the caller, also after
  // the compressor is destroyed. Their place and size are final only once the file is finished.
  std::string image(reinterpret_cast<char*>(bytes), size);
  std::free(bytes);
  return image;
}

TEST_F(Textures, ShowAnImageAsItsFileHasIt) {
  const std::string palette = Chunk("PLTE" + FromHex("FF 00 00 33 66 99"));
  const std::string clearRed = Chunk("tRNS" + FromHex("00 FF 00 00 00 00"));
  const std::string gamma = Chunk("gAMA" + FromHex("00 01 86 A0"));
  // The bytes 33, 66 and 99 are 51, 102 and 153 of 255, which gives 0.2, 0.4 and 0.6.
  const Color blue{0.2f, 0.4f, 0.6f}, dark{0.2f, 0.2f, 0.2f}, red{1, 0, 0};
  const auto with = [](Color color, float alpha) { return Color(color.r, color.g, color.b, alpha); };
  struct {
    const char* name;
    std::string file;
    Color upper, lower;
  } const cases[] = {
      {"PNG, a bit of grey", SmallPng("01 00 00 00 00", "00 80 00 00"), Color::White, Color::Black},
      {"PNG, 16 bits of grey with alpha", SmallPng("10 04 00 00 00", "00 33 33 FF FF 00 33 33 66 66"), dark,
       with(dark, 0.4f)},
      {"PNG, one colour is clear, and a gamma",
       SmallPng("08 02 00 00 00", "00 33 66 99 00 FF 00 00", gamma + clearRed), blue, with(red, 0)},
      {"PNG, a palette with alpha",
       SmallPng("02 03 00 00 00", "00 40 00 00", palette + Chunk("tRNS" + FromHex("33"))), blue,
       with(red, 0.2f)},
      {"PNG, interlaced", SmallPng("08 06 00 00 01", "00 33 66 99 CC 00 FF 00 00 FF"), with(blue, 0.8f), red},
      {"JPEG, grey", SmallJpeg(JCS_GRAYSCALE, "33", "FF"), dark, Color::White},
      {"JPEG", SmallJpeg(JCS_RGB, "33 66 99", "FF 00 00"), blue, red},
      {"JPEG, progressive", SmallJpeg(JCS_RGB, "33 66 99", "FF 00 00", true), blue, red},
  };
  Pictures::Instance().areWanted = true;
  for (const auto& [name, file, upper, lower] : cases) {
    const Ref<Texture> texture = Texture::FromImage(file);
    const Pixels& pixels = texture->GetPixels();
    ASSERT_EQ(std::pair(pixels.width, pixels.height), std::pair(texture->width, texture->height)) << name;
    // JPEG loses a little of each colour, but PNG has to give it back exactly. A JPEG file is
    // known by its first byte.
    const float rounding = file.starts_with('\xFF') ? 0.03f : 0;
    // Row 0 is the lowest, while the files begin with the upper one.
    EXPECT_THAT(pixels.At(0, pixels.height - 1), IsNear(upper, rounding)) << name;
    EXPECT_THAT(pixels.At(0, 0), IsNear(lower, rounding)) << name;
  }
}

TEST(PixelsOfPictures, AreWrittenUprightAndShrink) {
  Pixels pixels(2, 2, Color::White);
  pixels.At(0, 1) = {1, 0, 0, 0};
  EXPECT_EQ(DecodeImage(pixels.ToPng()).all, pixels.all);
  // The lower row stays white. The upper one becomes the plain mean of clear red and white, in
  // which alpha doesn't weigh the colours.
  EXPECT_EQ(pixels.ShrinkTo(1, 2).all, (std::vector<Color>{Color::White, {1, 0.5f, 0.5f, 0.5f}}));
}

TEST_F(Textures, AreDecodedOnceAndOnlyWhenSomebodyLooks) {
  const Ref<Texture> texture = Texture::FromImage(SmallPng("08 00 00 00 00", "00 00 00 00"));
  // Making the texture has read no pixels, so the refusal comes with the first look.
  EXPECT_THAT([&] { texture->GetPixels(); }, Raises("nobody wants pictures"));

  Pictures::Instance().areWanted = true;
  EXPECT_EQ(texture->GetPixels().At(0, 0), Color::Black);
  texture->GetPixels();
  EXPECT_EQ(Pictures::Instance().GetWork().images, 1);

  texture->LoadImage(SmallPng("08 00 00 00 00", "00 FF 00 FF"));
  EXPECT_EQ(texture->GetPixels().At(0, 0), Color::White);
  texture->LoadImage(SmallPng("08 00 00 00 00", "00 FF 00 FF"));
  // Nobody looked at the image loaded just before, so it is dropped without being decoded, and the
  // count stays at 2.
  texture->SetPixels({1, 1, Color::Black});
  EXPECT_EQ(texture->GetPixels().At(0, 0), Color::Black);
  EXPECT_EQ(Pictures::Instance().GetWork().images, 2);
}

TEST_F(Textures, OfABundleOutliveIt) {
  const Ref<Bundle> bundle =
      Bundle::FromBytes(BundleWriter().AddTexture("dot", SmallPng("08 00 00 00 00", "00 FF 00 FF")).Write());
  const Ref<Texture> texture = bundle->GetMain().As<Texture>();
  // The image hasn't been decoded yet, so the texture must still have its bytes when the bundle is
  // gone.
  bundle->Unload(false);
  Step();
  Pictures::Instance().areWanted = true;
  EXPECT_EQ(texture->GetPixels().At(0, 0), Color::White);
}

TEST_F(Textures, AreGreyWhereTheirImageCannotBeShown) {
  std::string manyScans = SmallJpeg(JCS_RGB, "33 66 99", "CC 33 33", true);
  // The last scan runs up to the marker of two bytes that ends the file. The copies go in before
  // that marker, which leaves a file with a proper end and 100 scans too many.
  const size_t lastScan = manyScans.rfind("\xFF\xDA"), end = manyScans.size() - 2;
  for (int i = 0; i < 100; ++i) manyScans.insert(end, manyScans.substr(lastScan, end - lastScan));
  const std::tuple<const char*, std::string> cases[] = {
      {"4001 x 4000 are more than 16000000 pixels", Png(4001, 4000)},
      {"it is cut short", SmallPng("08 00 00 00 00", "00 33 00 66").substr(0, 50)},
      {"it has too many scans", manyScans},
      {"Unsupported color conversion", SmallJpeg(JCS_CMYK, "33 66 99 00", "CC 33 33 00")},
      {"Premature end of JPEG file", SmallJpeg(JCS_GRAYSCALE, "33", "CC").substr(0, 300)},
  };
  Pictures::Instance().areWanted = true;
  for (const auto& [reason, file] : cases) {
    const Ref<Texture> texture = Texture::FromImage(file);
    // The second look must neither try again nor complain again: the log holds the reason once.
    for (int look = 0; look < 2; ++look)
      EXPECT_THAT(texture->GetPixels().At(0, 0), IsNear(Color{0.5f, 0.5f, 0.5f})) << reason;
    EXPECT_THAT(TakeLog(), Lines(reason));
  }
}

// What comes out has the size of the header, and no step asks for more than the largest image takes.
void Survive(const std::string& file) {
  const auto decode = [&] {
    try {
      const Pixels pixels = DecodeImage(file);
      const ImageSize size = ReadImageSize(file).value();
      EXPECT_EQ(std::pair(pixels.width, pixels.height), std::pair(size.width, size.height));
    } catch (const std::exception&) {
    }
  };
  EXPECT_LE(test::LargestAllocation(decode), 16'000'000 * sizeof(Color));
}

TEST_F(Textures, SurviveDamagedImages) {
  Mutator mutator(1);
  for (const std::string& image :
       {SmallPng("08 06 00 00 01", "00 33 66 99 CC 00 FF 00 00 FF"), SmallJpeg(JCS_GRAYSCALE, "33", "CC"),
        SmallJpeg(JCS_RGB, "33 66 99", "CC 33 33", true)}) {
    // Each shorter beginning of the file, from nothing at all to one byte less than the whole.
    for (size_t size = 0; size < image.size(); ++size) Survive(image.substr(0, size));
    for (int round = 0; round < MutationRounds(); ++round) Survive(mutator.Mutate(image));
  }
  // Damaged files whose checksums are right.
  for (int round = 0; round < MutationRounds(); ++round) {
    const std::string header = mutator.Mutate(FromHex("00 00 00 08 00 00 00 02 08 00 00 00 00"));
    // The undamaged header asks for 2 rows of 8 grey pixels, and with a filter byte for each row
    // that makes 2 * (1 + 8) = 18 bytes.
    Survive(PngOf(header, mutator.Mutate(std::string(18, '\0'))));
  }
}

TEST_F(Textures, TakeTheirSizeFromTheHeaderOfAnImage) {
  // The text after the header is no image data, which doesn't matter as long as nobody wants the
  // pixels.
  const Ref<Texture> texture = Texture::FromImage(Png(16384, 300) + "pixels");
  EXPECT_EQ(std::pair(texture->width, texture->height), std::pair(16384, 300));

  EXPECT_TRUE(texture->LoadImage(Jpeg()));
  EXPECT_FALSE(texture->LoadImage(std::string("<html>")));
  // The refused text has left the size of the last good image in place.
  EXPECT_EQ(std::pair(texture->width, texture->height), std::pair(640, 480));
}

TEST_F(Textures, AreNotMadeOfABadHeader) {
  const std::pair<const char*, std::string> cases[] = {
      {"no width", Png(0, 1)},
      {"too high", Png(1, 16385)},
      {"negative as an int", Png(0x80000001, 1)},
      {"another chunk first", Png(1, 1).replace(12, 4, "IDAT")},
      {"a segment of no length", FromHex("FF D8 FF E0 00 00") + Jpeg().substr(2)},
      {"a scan before the frame", FromHex("FF D8 FF DA 00 02") + Jpeg().substr(2)},
      {"a frame too short for a size", FromHex("FF D8 FF C0 00 04 08 00 10 00 10 01")},
  };
  for (const auto& [fault, bytes] : cases) EXPECT_FALSE(Texture::FromImage(bytes)) << fault;
}

TEST(ImageHeaders, SurviveCutsAndMutations) {
  Mutator mutator(1);
  for (const std::string& image : {Png(64, 32), Jpeg()}) {
    for (size_t size = 0; size < image.size(); ++size)
      EXPECT_FALSE(ReadImageSize(image.substr(0, size))) << size;
    for (int round = 0; round < MutationRounds(); ++round) {
      // A refusal counts as 1 x 1 and passes. A size that is given must lie within the limits.
      const ImageSize size = ReadImageSize(mutator.Mutate(image)).value_or(ImageSize{1, 1});
      ASSERT_GT(std::min(size.width, size.height), 0);
      ASSERT_LE(std::max(size.width, size.height), ImageSize::LongestSide);
    }
  }
}

TEST_F(Textures, GiveSpritesThatLieInsideThem) {
  const Ref<Texture> texture = Texture::Create(200, 100);
  // The rectangle is given in pixels and kept as parts of the texture: 50 / 200 = 0.25 and 50 /
  // 100 = 0.5 for the corner, 100 / 200 and 25 / 100 for the size.
  EXPECT_EQ(Sprite::Create(texture, {.rect = {50, 50, 100, 25}})->outerRect,
            (Rect{0.25f, 0.5f, 0.5f, 0.25f}));
  // One pixel too high: 1 + 100 is more than the height of 100.
  EXPECT_THAT([&] { Sprite::Create(texture, {.rect = {0, 1, 200, 100}}); }, Raises("leaves its texture"));

  DestroyNow(texture);
  EXPECT_THAT([&] { Sprite::OfWhole(texture); }, Raises("needs a texture"));
}
}  // namespace
}  // namespace platform
