#pragma once

#include <cstdint>
#include <deque>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "platform/assets/bundle.h"
#include "platform/core/singleton.h"
#include "proto/records/asset_records.h"

struct LoadRequest;

// All that the client knows of one bundle, from the manifest or its first mention on.
struct BundleRow {
  enum class Way { Idle, Queued, Loading };

  std::string path;  // its physical path
  MemoryWord memory;

  // Who wants the bundle.
  int32_t references = 0;
  int32_t requests = 0;     // for its objects, that have no answer yet: the bundle must not go now
  bool isToDelete = false;  // the next deletion pass looks whether anybody uses it
  std::vector<LoadRequest*> waiting;

  // How the bundle came.
  Way way = Way::Idle;
  bool parseWhenLoaded = false;  // somebody wants its objects, and not only its file
  bool mayCome = false;          // external, and not there yet: it is tried again and again
  int32_t loads = 0;             // that have ended
  bool hasFailed = false;        // and the log has told why
  int32_t failures = 0;          // of its downloads

  // What the bundle has brought. It can also be active without objects.
  bool isActive = false;
  std::vector<std::string> keys;
  std::vector<platform::Ref<platform::Object>> unfiled;  // objects without a key
  platform::Ref<platform::Bundle> bundle;                // while it stays open

  bool IsInUse() const { return references > 0 || memory.GetMemoryStrategy() == MemoryWord::Kept; }
};

using BundlePlace = uint32_t;

class BundleTable {
 public:
  static BundleTable& Instance() { return platform::Singleton<BundleTable>(); }

  // Each bundle of the record gets the place that it has there.
  void Fill(const ReleaseAssetRecord& record);

  // A bundle that nobody has mentioned gets a row.
  BundlePlace PlaceOf(std::string_view physicalPath);
  BundleRow* Find(std::string_view physicalPath);
  BundleRow& operator[](BundlePlace place) { return rows[place]; }
  std::deque<BundleRow>& All() { return rows; }

 private:
  void Add(std::string path, MemoryWord memory);

  std::deque<BundleRow> rows;  // they never move
  std::unordered_map<std::string_view, BundlePlace> places;
};
