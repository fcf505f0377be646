#include "standin/http/relay.h"

#include <nettle/arcfour.h>
#include <nettle/base64.h>
#include <simdjson.h>

namespace standin {
namespace {
constexpr size_t HalfKey = 16;
constexpr size_t TextCount = 4;

uint8_t* BytesOf(std::string& text) { return reinterpret_cast<uint8_t*>(text.data()); }

std::string Crypt(std::string key, std::string text) {
  arcfour_ctx cipher;
  arcfour_set_key(&cipher, key.size(), BytesOf(key));
  arcfour_crypt(&cipher, text.size(), BytesOf(text), BytesOf(text));
  return text;
}

std::optional<std::string> FromBase64(std::string_view text) {
  std::string bytes(BASE64_DECODE_LENGTH(text.size()), '\0');
  size_t size = 0;
  base64_decode_ctx decoder;
  base64_decode_init(&decoder);
  if (!base64_decode_update(&decoder, &size, BytesOf(bytes), text.size(), text.data()) ||
      !base64_decode_final(&decoder))
    return std::nullopt;
  return bytes.substr(0, size);
}

// Empty if it is no list of texts.
std::vector<std::string> ReadTexts(const std::string& json) {
  simdjson::dom::parser parser;
  simdjson::dom::array list;
  if (parser.parse(json).get(list)) return {};
  std::vector<std::string> texts;
  for (const simdjson::dom::element item : list) {
    std::string_view text;
    if (item.get(text)) return {};
    texts.emplace_back(text);
  }
  return texts;
}
}  // namespace

std::optional<RelayedRequest> RelayedRequest::Open(std::string_view body) {
  const std::optional<std::string> bytes = FromBase64(body);
  if (!bytes || bytes->size() < 2 * HalfKey) return std::nullopt;

  RelayedRequest request;
  request.key = bytes->substr(0, HalfKey) + bytes->substr(bytes->size() - HalfKey);
  request.texts = ReadTexts(Crypt(request.key, bytes->substr(HalfKey, bytes->size() - 2 * HalfKey)));
  if (request.texts.size() != TextCount) return std::nullopt;
  return request;
}

std::string RelayedRequest::Seal(std::string answer) const {
  std::string bytes = Crypt(key, std::move(answer));
  std::string text(BASE64_ENCODE_RAW_LENGTH(bytes.size()), '\0');
  base64_encode_raw(text.data(), bytes.size(), BytesOf(bytes));
  return text;
}
}  // namespace standin
