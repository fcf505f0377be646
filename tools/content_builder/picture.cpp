#include "tools/content_builder/picture.h"

#include <cstdint>
#include <string_view>

#include "platform/core/error.h"
#include "platform/data/json.h"

namespace builder {
namespace {
using namespace std::string_literals;
using platform::Error;

constexpr size_t BlockSide = 8;

enum class Marker : uint8_t {
  StartOfImage = 0xD8,
  Application = 0xE0,
  Quantization = 0xDB,
  BaselineFrame = 0xC0,
  Codes = 0xC4,
  Scan = 0xDA,
  EndOfImage = 0xD9,
};

uint16_t Side(const platform::Value& description, std::string_view name) {
  const auto* fields = description.GetIf<platform::Map>();
  const platform::Value* field = fields ? fields->Find(name) : nullptr;
  const uint16_t side = field ? field->To<uint16_t>().value_or(0) : 0;
  if (side == 0) throw Error("a picture needs a {} from 1 to {}", name, UINT16_MAX);
  return side;
}

std::string BigEndian(size_t number) { return {static_cast<char>(number >> 8), static_cast<char>(number)}; }
std::string Mark(Marker marker) { return {'\xFF', static_cast<char>(marker)}; }
std::string Segment(Marker marker, const std::string& body) {
  return Mark(marker) + BigEndian(body.size() + 2) + body;
}

// A table with one code: the bit 0, for the symbol 0.
std::string OneCode(char table) { return Segment(Marker::Codes, table + "\1"s + std::string(15 + 1, '\0')); }

// A grey block is two bits: "no brighter than the last" and "no detail". Ones fill up the last byte.
std::string GreyBlocks(size_t count) {
  const size_t bits = 2 * count;
  std::string bytes(bits / 8, '\0');
  if (bits % 8 != 0) bytes += static_cast<char>(0xFF >> bits % 8);
  return bytes;
}

size_t BlocksAlong(uint16_t side) { return (side + BlockSide - 1) / BlockSide; }
}  // namespace

std::string PlainJpeg(const std::string& description) {
  const platform::Value fields = platform::ParseJson(description);
  const uint16_t width = Side(fields, "width");
  const uint16_t height = Side(fields, "height");

  std::string bytes = Mark(Marker::StartOfImage);
  bytes += Segment(Marker::Application, "JFIF\0\1\1\0\0\1\0\1\0\0"s);  // version 1.1, square pixels
  bytes += Segment(Marker::Quantization, '\0' + std::string(BlockSide * BlockSide, '\1'));
  // 8 bits a sample, and one channel at full resolution.
  bytes += Segment(Marker::BaselineFrame, "\x08" + BigEndian(height) + BigEndian(width) + "\1\1\x11\0"s);
  bytes += OneCode(0x00) + OneCode(0x10);             // for brightness, and for detail
  bytes += Segment(Marker::Scan, "\1\1\0\0\x3F\0"s);  // that channel, with all 64 coefficients
  return bytes + GreyBlocks(BlocksAlong(width) * BlocksAlong(height)) + Mark(Marker::EndOfImage);
}
}  // namespace builder
