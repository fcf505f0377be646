/*
 * Fills the container's maps from their files in turn, and turns a failure into one log line, so
 * the caller gets what was read before it.
 */
#include "proto/actdata/action_files.h"

#include <exception>

#include "foundation/log/logger_helper.h"
#include "proto/codec/data_serializer.h"
#include "proto/codec/error.h"

namespace proto {
ACTSerializableData ReadActionData(const ActionFileSource& source) {
  ACTSerializableData data;
  // Declared outside the `try` so that the handler can name the file.
  std::string_view file;
  try {
    ForEachActionFile([&]<class Map>(std::string_view name, Map ACTSerializableData::*map) {
      file = name;
      const std::optional<std::string> bytes = source(name);
      if (!bytes) throw Error("the file is missing");
      data.*map = DataSerializer::Read<Map>(*bytes);
    });
  } catch (const std::exception& error) {
    LoggerHelper::Error("cannot read the action data of {0}: {1}", file, error.what());
  }
  return data;
}
}  // namespace proto
