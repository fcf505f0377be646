#include "platform/render/image_file.h"

#include <png.h>

#include <algorithm>
#include <array>
#include <csetjmp>
#include <cstdint>
#include <cstdio>
#include <cstring>
#include <memory>
#include <vector>

#include "platform/core/error.h"
#include "platform/render/image_header.h"

// jpeglib.h needs <cstdio>, and doesn't include it.
#include <jpeglib.h>

namespace platform {
namespace {
constexpr size_t MostPixels = 16'000'000;
constexpr int MostScans = 100;  // a scan costs a few bytes, and can go over the whole image

using Sample = std::array<uint8_t, 4>;    // red, green, blue and alpha
using PixelRows = std::vector<uint8_t*>;  // of samples, from the top

// Both libraries leave by a jump when a call fails. The jump ends here, and goes on as an exception. What
// `work` has on its stack is left behind, so nothing there may have a destructor.
class Attempt {
 public:
  template <class Work> void Run(const Work& work) {
    if (setjmp(start) != 0) throw Error("{}", reason.data());
    work();
  }
  [[noreturn]] void Fail(const char* why) {
    std::strncpy(reason.data(), why, reason.size() - 1);
    std::longjmp(start, 1);
  }

 private:
  std::jmp_buf start;
  std::array<char, JMSG_LENGTH_MAX> reason{};
};

class PngReader {
 public:
  explicit PngReader(std::string_view bytes)
      : rest(bytes),
        file(png_create_read_struct(PNG_LIBPNG_VER_STRING, &attempt, Fail, Ignore)),
        info(png_create_info_struct(file)) {}
  ~PngReader() { png_destroy_read_struct(&file, &info, nullptr); }
  PngReader(const PngReader&) = delete;
  PngReader& operator=(const PngReader&) = delete;

  void Read(size_t rowSize, PixelRows& rows) {
    attempt.Run([&] {
      png_set_read_fn(file, &rest, Take);
      png_set_keep_unknown_chunks(file, PNG_HANDLE_CHUNK_NEVER, nullptr, -1);  // texts, gamma and the like
      png_read_info(file, info);
      png_set_expand(file);
      png_set_scale_16(file);
      png_set_gray_to_rgb(file);
      png_set_add_alpha(file, 0xFF, PNG_FILLER_AFTER);
      png_set_interlace_handling(file);
      png_read_update_info(file, info);
      if (png_get_rowbytes(file, info) != rowSize) png_error(file, "its rows have another length");
      png_read_image(file, rows.data());
    });
  }

 private:
  static void Fail(png_structp file, png_const_charp reason) {
    static_cast<Attempt*>(png_get_error_ptr(file))->Fail(reason);
  }
  static void Ignore(png_structp, png_const_charp) {}

  static void Take(png_structp file, png_bytep target, size_t size) {
    auto& rest = *static_cast<std::string_view*>(png_get_io_ptr(file));
    if (size > rest.size()) png_error(file, "it is cut short");
    std::memcpy(target, rest.data(), size);
    rest.remove_prefix(size);
  }

  Attempt attempt;
  std::string_view rest;
  png_structp file;
  png_infop info;
};

class JpegReader {
 public:
  explicit JpegReader(std::string_view bytes) : bytes(bytes) {
    file.err = jpeg_std_error(&errors);
    file.client_data = &attempt;
    errors.error_exit = Fail;
    errors.emit_message = [](j_common_ptr file, int level) {
      if (level < 0) Fail(file);  // a warning: what is missing would be made up
    };
    progress.progress_monitor = [](j_common_ptr file) {
      if (reinterpret_cast<j_decompress_ptr>(file)->input_scan_number > MostScans)
        static_cast<Attempt*>(file->client_data)->Fail("it has too many scans");
    };
  }
  ~JpegReader() { jpeg_destroy_decompress(&file); }
  JpegReader(const JpegReader&) = delete;
  JpegReader& operator=(const JpegReader&) = delete;

  void Read(size_t rowSize, PixelRows& rows) {
    attempt.Run([&] {
      jpeg_create_decompress(&file);
      file.progress = &progress;
      jpeg_mem_src(&file, reinterpret_cast<const uint8_t*>(bytes.data()), bytes.size());
      jpeg_read_header(&file, true);
      file.out_color_space = JCS_EXT_RGBA;
      jpeg_start_decompress(&file);
      if (file.output_width * sizeof(Sample) != rowSize || file.output_height != rows.size())
        attempt.Fail("it has a second size");
      while (file.output_scanline < rows.size())
        jpeg_read_scanlines(&file, &rows[file.output_scanline], rows.size() - file.output_scanline);
    });
  }

 private:
  static void Fail(j_common_ptr file) {
    char reason[JMSG_LENGTH_MAX];
    file->err->format_message(file, reason);
    static_cast<Attempt*>(file->client_data)->Fail(reason);
  }

  Attempt attempt;
  std::string_view bytes;
  jpeg_error_mgr errors{};
  jpeg_progress_mgr progress{};
  jpeg_decompress_struct file{};
};

Color ToColor(Sample sample) {
  const auto [r, g, b, a] = sample;
  return Color(r, g, b, a) / 255;
}
}  // namespace

Pixels DecodeImage(std::string_view bytes) {
  const auto [width, height] = ReadImageSize(bytes).value();
  const size_t count = static_cast<size_t>(width) * height;
  if (count > MostPixels) throw Error("{} x {} are more than {} pixels", width, height, MostPixels);

  std::vector<Sample> samples(count);
  PixelRows rows;
  for (size_t start = 0; start < count; start += width) rows.push_back(samples[start].data());
  const size_t rowSize = width * sizeof(Sample);
  bytes.starts_with('\xFF') ? JpegReader(bytes).Read(rowSize, rows) : PngReader(bytes).Read(rowSize, rows);

  Pixels pixels(width, height);
  for (int y = 0; y < height; ++y)
    std::transform(&samples[y * width], &samples[y * width] + width, &pixels.At(0, height - 1 - y), ToColor);
  return pixels;
}
}  // namespace platform
