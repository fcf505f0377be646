#include "combat/skill/casts_test.h"

#include "net/definitions/def_parser.h"
#include "net/messages/pluto.h"

namespace combat {
CastsTest::CastsTest() {
  Run("function CSCALL_REFRESH_LAST_CAST_SPELL(skill) Record('cast', skill) end");
  Pluto::CurrentEntity() = DefParser::Instance().GetEntityByName("Avatar");
}

void CastsTest::DefineSkill(int32_t id, std::string_view cells) {
  test::AddRows("spell", {fmt::format("<id>{}</id>{}", id, cells)});
  CombatLogicObjectPool::ClearAllData();
}

void CastsTest::Set(Judge judge) const {
  EntityPlayer::Shared().battleServerMode = judge == Server;
  for (const Ref<EntityCreature>& caster : {Ref<EntityCreature>(player), wolf})
    caster->skillManager->SetDramaSkill(false);
}
}  // namespace combat
