#include "config/xml/xml_data_decoder.h"

#include "platform/core/not_built.h"
#include "platform/core/singleton.h"

using namespace config;

XMLDataDecoder& XMLDataDecoder::Instance() { return platform::Singleton<XMLDataDecoder>(); }

RowMap XMLDataDecoder::DecodeXMLData(std::string_view, std::string_view, const TableType&) {
  throw platform::NotBuilt("XMLDataDecoder");
}

RowMap& XMLDataDecoder::DecodeXMLDataForOverride(std::string_view, std::string_view, const TableType&,
                                                 RowMap*) {
  throw platform::NotBuilt("XMLDataDecoder");
}
