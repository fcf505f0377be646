#pragma once

#include <fmt/ranges.h>

#include <string>
#include <string_view>

#include "combat/buff/buffer_manager.h"
#include "combat/data/combat_logic_object_pool.h"
#include "support/tables.h"
#include "world/player/players_test.h"

namespace combat {
// A wolf that gets buffs. Their effect "Say(7)" is heard by a script, which can answer:
//   Run("answers[7] = function() it:RemoveBuffer(1) end");
class BuffsTest : public world::PlayersTest {
 protected:
  BuffsTest() {
    Run(R"(
      answers = {}
      local said = {}
      function CSCALL_ON_NORMAL_TRANSFORM(id, isOn, word)
        said[#said + 1] = word
        if answers[word] then answers[word]() end
      end
      function TakeSaid()
        local taken = table.concat(said, ' ')
        said = {}
        return taken
      end)");
  }

  // A row of the table with these cells.
  static void Define(int32_t id, std::string cells) {
    constexpr std::string_view Say = "Say(", Heard = "SetTransformt(1,";
    for (size_t place = 0; (place = cells.find(Say, place)) != cells.npos;)
      cells.replace(place, Say.size(), Heard);
    test::AddRows("buff", {fmt::format("<id>{}</id>{}", id, cells)});
    CombatLogicObjectPool::ClearAllData();
  }

  bool Add(int32_t id, float duration = BufferManager::TableTime,
           const BufferSource& source = {.isClient = true}) {
    return wolf->bufferManager->AddBuffer(id, duration, source);
  }
  void Remove(int32_t id) { wolf->bufferManager->RemoveBuffer(id); }
  // The buffs that the wolf has, the oldest first.
  std::string Present() const { return Of(wolf); }
  static std::string Of(const Ref<EntityCreature>& creature) {
    return fmt::format("{}", fmt::join(creature->bufferManager->GetCurBufferIDList(), " "));
  }
  // What the effects have said since the last call.
  static std::string TakeSaid() { return Ask("TakeSaid()"); }
  // What they say in each of the next frames, with a "|" before each.
  static std::string Watch(int frames) {
    std::string said;
    for (int i = 0; i < frames; ++i) {
      Step(Tick);
      said += "|" + TakeSaid();
    }
    return said;
  }
  static constexpr float Tick = 0.25f;

  Ref<EntityCreature> wolf = Arrive("Monster");
};
}  // namespace combat
