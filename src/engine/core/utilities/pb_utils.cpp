#include "engine/core/utilities/pb_utils.h"

#include "config/tables/xml_manager.h"
#include "platform/core/error.h"
#include "proto/codec/int_list.h"

const GameData::XMLSerializer& PBUtils::GetXMLSerializer() { return XMLManager::GetXMLSerializer(); }

std::vector<int32_t> PBUtils::BytesDesToIntArray(std::string_view bytes, int32_t start, int32_t length) {
  if (start < 0 || length < 0 || length > std::ssize(bytes) - start) {
    throw platform::Error("cannot read {} bytes from place {} of {} bytes", length, start, bytes.size());
  }
  return proto::DecodeInts(bytes.substr(start, length));
}
