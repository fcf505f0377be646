#include <fmt/ranges.h>

#include "combat/data/combat_system_tools.h"
#include "engine/core/constants/entity_config.h"
#include "proto/codec/data_serializer.h"
#include "proto/messages/buff_messages.h"
#include "proto/messages/damage_messages.h"
#include "proto/messages/spell_messages.h"
#include "support/tables.h"
#include "world/player/player_setting_manager.h"
#include "world/player/players_test.h"

namespace world {
namespace {
using namespace platform;

constexpr uint32_t Ordinary = 70000, Recorded = 70001;  // with 16 bits they would be others
constexpr const char* All = "cast hits action origin buff odd end hp";

// What counts is in the message log, and hit points in the log of damage.
class FightMessages : public PlayersTest {
 protected:
  FightMessages() {
    for (const char* table : {"spell_action", "buff"})
      test::SetRows(table, {"<id>70000</id>", "<id>70001</id><need_record>1</need_record>"});
    test::SetRows("spell",
                  {"<id>70000</id><cd>0,0</cd>", "<id>70001</id><cd>0,0</cd><need_record>1</need_record>"});
    CombatSystemTools::Shared().IsPrintDamageLog = true;
    Dress(Enter(), Guard);
  }

  static Ref<EntityCreature> MakeWolf() {
    const Ref<EntityCreature> wolf = Make("Monster");
    Dress(wolf, Wolf);
    return wolf;
  }
  template <class Message> static void Send(std::string_view method, const Message& message) {
    Call(method, ToBytes(DataSerializer::Write(message)));
  }
  // Sends a message of each kind about that creature, which stays where it is, and gives those that count.
  std::string TellAll(uint32_t id, uint32_t row = Ordinary) {
    TakeInfo();
    const Ref<EntityCreature> it = CombatSystemTools::GetCreatureByID(id);
    const auto x = static_cast<int32_t>(it ? it->position.x * 100 : 0);
    Send("OtherCastSpellResp", PbSpellOtherCastSpellResp{.caster_id = id, .spell_id = row, .pos_x = x});
    Send("SpellDamageResp", PbSpellDamageInfo{.caster_id = id, .action_id = row});
    Send("SpellActionResp", PbSpellAction{.caster_id = id, .action_id = row});
    Send("SpellActionOriginResp", PbSpellActionOrigin{.caster_id = id, .action_id = row});
    for (const uint32_t isAdd : {1, 2, 0})
      Send("AddBuffResp", PbAddBuff{.target_id = id, .buff_id = row, .is_add = isAdd});
    Send("BuffHpChangeResp", PbBuffHpChange{.target_id = id, .hp_change = 5});

    constexpr std::pair<const char*, const char*> Signs[] = {{"OtherCastSpellResp", "cast"},
                                                             {"SpellDamageResp", "hits"},
                                                             {"SpellActionResp", "action"},
                                                             {"SpellActionOriginResp", "origin"},
                                                             {"is_add=1", "buff"},
                                                             {"is_add=2", "odd"},
                                                             {"is_add=0", "end"},
                                                             {"damage: 5", "hp"}};
    const std::string log = TakeMessages() + fmt::format("{}", fmt::join(TakeInfo(), ""));
    std::vector<std::string_view> heard;
    for (const auto& [sign, name] : Signs) {
      if (log.find(sign) != log.npos) heard.push_back(name);
    }
    return fmt::format("{}", fmt::join(heard, " "));
  }
};

TEST_F(FightMessages, CountForThoseWhomThePlayerSees) {
  const struct {
    const char* which;
    void (*prepare)(EntityCreature& creature);
    const char* heard;
  } cases[] = {
      {"in view", [](auto&) {}, All},
      {"no model yet",
       [](auto& creature) {
         creature.DestroyActor();
         creature.isInit = false;
       },
       "end"},
      {"between two shapes", [](auto& creature) { creature.DestroyActor(); }, "buff odd end"},
      {"a monster too many", [](auto& creature) { creature.crowd.SetIsHideMonster(true); }, ""},
      {"a player too many", [](auto& creature) { creature.crowd.SetIsHideEntity(true); },
       "cast hits action origin"},
      {"hidden by the settings", [](auto& creature) { creature.SetActorVisible(false); }, "buff odd end hp"},
      {"one whom the client moves", [](auto& creature) { creature.isClientControlServerEntity = true; },
       "hits action origin buff odd end hp"},
      {"a person whom the client plays",
       [](auto& creature) {
         creature.isClientControlServerEntity = true;
         creature.entityType = EntityConfig::Instance().ENTITY_TYPE_NAME_FAKE_PEOPLE;
       },
       All},
      {"far away", [](auto& creature) { creature.position.x = 1000; }, ""},
  };
  for (const auto& [which, prepare, heard] : cases) {
    const Ref<EntityCreature> wolf = MakeWolf();
    prepare(*wolf);
    EXPECT_EQ(TellAll(wolf->id), heard) << which;
  }
  EXPECT_EQ(TellAll(12345), "");
  EntityPlayer::Shared().Player->SetActorVisible(false);
  EXPECT_EQ(TellAll(PlayerId), All);
}

TEST_F(FightMessages, CountFromAnywhereIfTheirRowSaysSo) {
  const Ref<EntityCreature> wolf = MakeWolf();
  wolf->position = {PlayerSettingManager::GetInstance().battleDistanceLimit(), 0, 0};
  EntityPlayer::Shared().Player->position = {};
  EXPECT_EQ(TellAll(wolf->id), All);
  wolf->position.x += 1;
  EXPECT_EQ(TellAll(wolf->id), "");
  EXPECT_EQ(TellAll(wolf->id, Recorded), "cast hits action origin buff odd end");
}

TEST_F(FightMessages, BecomeNumbersForEachChangeOfHitPoints) {
  const struct {
    int64_t change;
    int32_t userdata;
    std::vector<std::string> shown;
  } cases[] = {{300, 0, {"TREAT, damage: 300"}},
               {300, 1, {"TREAT, damage: 300", "ABSORB, damage: 1"}},
               {-300, 2, {"ATTACK_HIT, damage: 300", "UNYIELDING, damage: 2"}},
               {-300, 3, {"BACKFIRE, damage: 300"}},
               {0, 0, {"ATTACK_HIT, damage: 0"}},
               {5'000'000'000, 0, {"TREAT, damage: 5000000000"}},
               {std::numeric_limits<int64_t>::min(), 0, {"ATTACK_HIT, damage: 9223372036854775807"}}};
  const uint32_t wolf = MakeWolf()->id;
  for (const auto& [change, userdata, shown] : cases) {
    SCOPED_TRACE(change);
    TakeInfo();
    Send("BuffHpChangeResp", PbBuffHpChange{.target_id = wolf, .hp_change = change, .userdata = userdata});
    const std::vector<std::string> lines = TakeInfo();
    ASSERT_EQ(lines.size(), shown.size());
    for (size_t i = 0; i < shown.size(); ++i) EXPECT_THAT(lines[i], testing::HasSubstr(shown[i]));
  }
}

TEST_F(FightMessages, CostOneLineIfTheyCannotBeRead) {
  TakeProblems();
  for (const char* method :
       {"SelfCastSpellResp", "OtherCastSpellResp", "SpellDamageResp", "SpellActionResp",
        "SpellActionOriginResp", "SpellCdChangeResp", "AddBuffResp", "BuffHpChangeResp"}) {
    Call(method, ToBytes("{}"));
    EXPECT_THAT(TakeProblems(), test::Lines("ParseProto Wrong! {}")) << method;
    Call(method, ToBytes("\x08"));
    EXPECT_THAT(TakeProblems(), test::Lines(method));
  }
  Call("SpellTargetResp", ToBytes("\x08"));  // nobody reads it
}
}  // namespace
}  // namespace world
