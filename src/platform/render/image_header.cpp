#include "platform/render/image_header.h"

#include <cstdint>

namespace platform {
namespace {
using namespace std::string_view_literals;

// The signature, then length and name of the chunk that always comes first.
constexpr std::string_view PngStart = "\x89PNG\r\n\x1A\n\0\0\0\x0DIHDR"sv;
constexpr size_t PngChunkRest = 13 + 4;  // its data and its checksum

constexpr std::string_view JpegStart = "\xFF\xD8";
constexpr char JpegMarker = '\xFF';
constexpr size_t JpegLengthSize = 2;  // a segment's length counts these bytes, too
constexpr size_t ShortestJpegFrame = 8;

uint32_t BigEndian(std::string_view bytes) {
  uint32_t number = 0;
  for (const uint8_t byte : bytes) number = number << 8 | byte;
  return number;
}

std::optional<ImageSize> SizeOf(std::string_view widthBytes, std::string_view heightBytes) {
  const uint32_t width = BigEndian(widthBytes), height = BigEndian(heightBytes);
  const auto fits = [](uint32_t side) { return side > 0 && side <= ImageSize::LongestSide; };
  if (!fits(width) || !fits(height)) return std::nullopt;
  return ImageSize{static_cast<int>(width), static_cast<int>(height)};
}

std::optional<ImageSize> ReadPng(std::string_view rest) {
  if (rest.size() < PngChunkRest) return std::nullopt;
  return SizeOf(rest.substr(0, 4), rest.substr(4, 4));
}

// Three codes in the range of the frames stand for tables and extensions.
bool IsFrame(uint8_t code) {
  return code >= 0xC0 && code <= 0xCF && code != 0xC4 && code != 0xC8 && code != 0xCC;
}

// The reserved codes, and those of restarts, start, end and scan.
bool CannotPrecedeFrame(uint8_t code) { return code < 0xC0 || (code >= 0xD0 && code <= 0xDA); }

// Segment by segment, since one before the frame may hold a preview with a frame of its own.
std::optional<ImageSize> ReadJpeg(std::string_view rest) {
  while (rest.starts_with(JpegMarker)) {
    const size_t codePlace = rest.find_first_not_of(JpegMarker);  // the marker may be repeated as filling
    if (codePlace == rest.npos) break;
    const uint8_t code = rest[codePlace];
    rest.remove_prefix(codePlace + 1);

    const size_t length = BigEndian(rest.substr(0, JpegLengthSize));
    if (CannotPrecedeFrame(code) || length < JpegLengthSize || length > rest.size()) break;
    if (IsFrame(code))
      return length < ShortestJpegFrame ? std::nullopt : SizeOf(rest.substr(5, 2), rest.substr(3, 2));
    rest.remove_prefix(length);
  }
  return std::nullopt;
}
}  // namespace

std::optional<ImageSize> ReadImageSize(std::string_view bytes) {
  if (bytes.starts_with(PngStart)) return ReadPng(bytes.substr(PngStart.size()));
  if (bytes.starts_with(JpegStart)) return ReadJpeg(bytes.substr(JpegStart.size()));
  return std::nullopt;
}
}  // namespace platform
