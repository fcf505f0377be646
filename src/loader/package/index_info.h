#pragma once

#include <cstddef>
#include <cstdint>
#include <string>
#include <string_view>

// The record of one entry in a package's index. Its fields are stored in this order.
struct IndexInfo {
  enum class State {
    Default,  // as it was read
    New,      // written at the end of the data area
    Modify,   // rewritten in its own pages
  };

  static std::string Encode(const IndexInfo& record);
  // Moves `position` past the record. Raises if the bytes end inside it.
  static IndexInfo Decode(std::string_view bytes, size_t& position);
  std::string GetEncodeData() const { return Encode(*this); }

  // Writes the record to the log.
  void ToString(std::string_view desc) const;

  std::string Id = {};  // the full name; empty once deleted
  std::string FileName = {};
  std::string Path = {};  // the folder, without a closing '/'
  uint32_t Offset = 0;
  uint32_t Length = 0;
  uint32_t PageLength = 0;  // the bytes that it owns from `Offset` on
  bool Deleted = false;

  State FileState = State::Default;  // not stored
};
