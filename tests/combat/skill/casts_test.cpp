/*
 * Prepares the tests of casting: Lua functions that record the client's calls, rows for skills,
 * the judge for both casters, and the sent messages as text.
 */
#include "combat/skill/casts_test.h"

#include <sstream>

#include "net/definitions/def_parser.h"
#include "net/messages/pluto.h"

namespace combat {
CastsTest::CastsTest() {
  Run(R"(
    function CSCALL_REFRESH_LAST_CAST_SPELL(skill) Record('cast', skill) end
    function news.CONTROL_UI(...) Record('CONTROL_UI', ...) end)");
  Pluto::CurrentEntity() = DefParser::Instance().GetEntityByName("Avatar");
}

void CastsTest::DefineSkill(int32_t id, std::string_view cells) {
  test::AddRows("spell", {fmt::format("<id>{}</id>{}", id, cells)});
  // Otherwise a skill built from an earlier row could still be used.
  CombatLogicObjectPool::ClearAllData();
}

std::vector<std::string> CastsTest::TakeRequests() {
  std::vector<std::string> requests;
  std::istringstream messages(TakeMessages());
  // Drops the first field of each line. A line without '|' stays whole, since npos + 1 is 0.
  for (std::string line; std::getline(messages, line);) requests.push_back(line.substr(line.find('|') + 1));
  return requests;
}

void CastsTest::Set(Judge judge) const {
  EntityPlayer::Shared().battleServerMode = judge == Server;
  for (const Ref<EntityCreature>& caster : {Ref<EntityCreature>(player), wolf})
    caster->skillManager->SetDramaSkill(false);
}
}  // namespace combat
