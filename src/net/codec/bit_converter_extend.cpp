/*
 * Raises the error for reads that do not fit, in one function shared by all widths of the
 * template.
 */
#include "net/codec/bit_converter_extend.h"

#include "foundation/text/a10001.h"
#include "platform/core/error.h"

void BitConverterExtend::RaiseTooShort(size_t length, size_t startIndex, size_t width) {
  constexpr int32_t StartIndexName = 300;
  throw platform::Error("{} {}: {} bytes do not lie in {}", a10001::GetString(StartIndexName), startIndex,
                        width, length);
}
