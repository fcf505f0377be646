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

  // A part that wears something, with two pieces for it and how their looks begin.
  struct Place {
    const char* name;
    ACTEquip& (*part)(ACTEquipController& all);
    int32_t first, second;
    const char *firstLook, *secondLook;
  };
  static const std::array<Place, 9> Places;

  EquipTest();

  // Shaders stay once they are loaded, so that all stocks after this can be compared.
  static void WearAllOnce();

  // Loads a new one, which holds only what its model needs.
  static Ref<ACTActor> Load(int32_t record);
  // A copy of a record, for the test to change.
  static ACTDataEquipment& MakeRecord(int32_t id, int32_t like);

  // A line for each thing that is drawn of a character and his guard, in the order of the alphabet. It begins
  // with the object and what that shows: "body: FeastCloth along bone_root".
  static std::vector<std::string> LookAt(const ACTActor& actor);
  // The references on assets, and how many assets and active objects there are, once all has come that is on
  // its way.
  static std::map<std::string, int32_t> TakeStock();
};
}  // namespace act
