#pragma once

#include <array>
#include <map>
#include <string>
#include <vector>

#include "act/actor/pooled_characters_test.h"

namespace act {
// Characters of the content, and what one sees of them.
class EquipTest : public PooledCharactersTest {
 protected:
  static constexpr int32_t Caller = 3;

  // A part of a character, with two pieces for it, and the beginnings of their lines in `LookAt`.
  struct Place {
    const char* name;
    ACTEquip& (*part)(ACTEquipController& all);
    int32_t first, second;
    const char *firstLook, *secondLook;
  };
  static const std::array<Place, 9> Places;

  EquipTest();

  // Loads all shaders, which stay. After this, results of `TakeStock` can be compared.
  static void WearAllOnce();

  // Loads a new character, which wears nothing yet.
  static Ref<ACTActor> Load(int32_t record);
  // Makes a copy of the record `like` under the new id, for the test to change.
  static ACTDataEquipment& MakeRecord(int32_t id, int32_t like);

  // A line for each thing that is drawn of a character and its guard, in alphabetical order. A line begins
  // with the object and its mesh: "body: FeastCloth along bone_root".
  static std::vector<std::string> LookAt(const ACTActor& actor);
  // Waits for all loading, and counts the references of each bundle, all assets and all active objects.
  static std::map<std::string, int32_t> TakeStock();
};
}  // namespace act
