#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "platform/core/delegate.h"
#include "platform/core/singleton.h"

// The text table: the names of files, events, layers and script functions, by id. Start-up loads it before
// all else. Any thread may read; only the main thread loads.
class a10001 {
 public:
  // Empty for an id that the table lacks. The text stays good through later loads.
  static const std::string& GetString(int32_t id);

  // The stored table; the built-in one if there is none or, with an error line, if it is damaged.
  static void LoadLocal();
  // What is no XML is logged, and empties the table. An id that is no integer raises, and changes nothing.
  static void SetData(std::string_view xml);
  // Downloads the table unless the stored file has this digest. A download that fails, is damaged or has
  // another digest changes nothing. `callback` runs at the end in any case.
  static void CheckUpdate(std::string_view url, std::string_view md5, platform::Action<> callback);

  static const std::string& GetOutPutPath();
  // A built-in text. A missing one is logged, and empty.
  static std::string LoadStringFromResource(std::string_view name);
};

namespace foundation {
// The base of a class of names. They are copied from the text table in one step, when the first is used, and
// no later load changes them.
//   struct Bones : Names<Bones> { const std::string bone_root = Text(7); };
//   object.FindChild(Bones::Instance().bone_root);
template <class Rows> struct Names {
  static const Rows& Instance() { return platform::Singleton<Rows>(); }

 protected:
  static const std::string& Text(int32_t id) { return a10001::GetString(id); }
};
}  // namespace foundation
