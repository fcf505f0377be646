/*
 * Converts an entry's record to bytes and back, and logs it. `Encode` and `Decode` name the same
 * seven fields in the same order, and a change to one needs the same change in the other, or
 * stored indexes can't be read.
 */
#include "loader/package/index_info.h"

#include "foundation/log/logger_helper.h"
#include "loader/package/encode_decoder.h"

std::string IndexInfo::Encode(const IndexInfo& record) {
  // Nothing marks where a record ends; its size follows from the fields. With three empty texts it
  // is 3 * 2 + 3 * 4 + 1 = 19 bytes.
  return EncodeDecoder::EncodeString(record.Id) + EncodeDecoder::EncodeString(record.FileName) +
         EncodeDecoder::EncodeString(record.Path) + EncodeDecoder::EncodeUInt32(record.Offset) +
         EncodeDecoder::EncodeUInt32(record.Length) + EncodeDecoder::EncodeUInt32(record.PageLength) +
         EncodeDecoder::EncodeBoolean(record.Deleted);
}

IndexInfo IndexInfo::Decode(std::string_view bytes, size_t& position) {
  // The calls share `position`, and a braced list is evaluated from left to right, so each starts
  // where the one before stopped. `FileState` keeps its default.
  return {.Id = EncodeDecoder::DecodeString(bytes, position),
          .FileName = EncodeDecoder::DecodeString(bytes, position),
          .Path = EncodeDecoder::DecodeString(bytes, position),
          .Offset = EncodeDecoder::DecodeUInt32(bytes, position),
          .Length = EncodeDecoder::DecodeUInt32(bytes, position),
          .PageLength = EncodeDecoder::DecodeUInt32(bytes, position),
          .Deleted = EncodeDecoder::DecodeBoolean(bytes, position)};
}

void IndexInfo::ToString(std::string_view desc) const {
  LoggerHelper::Info(
      "[FileSystem{7}] Id:{0},FileName:{1},Path:{2},Offset:{3},Length:{4},PageLength:{5},Deleted:{6}", Id,
      FileName, Path, Offset, Length, PageLength, Deleted, desc);
}
