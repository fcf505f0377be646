#include "combat/buff/buffer_manager.h"
#include "foundation/time/global.h"
#include "platform/math/scalar.h"
#include "proto/codec/data_serializer.h"
#include "proto/messages/buff_messages.h"
#include "support/tables.h"
#include "world/player/players_test.h"

namespace world {
namespace {
using namespace platform;
using testing::IsEmpty;

// What the server tells of buffs, with a creature's attributes and by messages.
class ServerBuffs : public PlayersTest {
 protected:
  static constexpr int32_t Angel = 5001;

  ServerBuffs() {
    test::AddRows("buff", {"<id>1</id>", "<id>2</id><total_time>9000</total_time>", "<id>3</id>",
                           "<id>4</id><condition_buffs>1</condition_buffs><create_buffs>3</create_buffs>"
                           "<create_remove_modes>0</create_remove_modes>",
                           "<id>5</id><start_effect>SetTransformt(0)</start_effect>", "<id>5001</id>"});
    Global::SetServerTimeStamp(Noon);
  }

  static constexpr uint64_t Noon = 1'000'000;  // ms

  // The creature's buffs, with the seconds after noon at which they end.
  static std::string BuffsOf(const EntityCreature& creature) {
    std::string text;
    for (const int32_t id : creature.bufferManager->GetCurBufferIDList()) {
      text += fmt::format("{}{}", text.empty() ? "" : ", ", id);
      const float rest = creature.bufferManager->GetBufferRemainTime(id);
      const double now = static_cast<double>(Global::serverTimeStamp() - Noon) / 1000;
      if (rest > 0) text += fmt::format(" until {}", RoundEven((now + rest) * 10) / 10);
    }
    return text;
  }
};

TEST_F(ServerBuffs, ComeWithTheirCreature) {
  const struct {
    const char *ofAll, *ofClient;
    const char* buffs;
    const char* problem = "";
  } cases[] = {
      {"1:0;2:1060000;3:1000000", "4:1070000", "1, 2 until 60, 3, 4 until 70"},
      {"3:999999;2:1060000", "", "2 until 60"},
      {"2:soon", "1:0", "1", "soon"},
      {"77:0;1:0", "", "1", "Key Error:77"},
  };
  for (const auto& [ofAll, ofClient, buffs, problem] : cases) {
    SCOPED_TRACE(ofAll);
    const Ref<EntityCreature> wolf =
        Arrive("Monster", {{"buff_allclients", ofAll}, {"buff_client", ofClient}});
    EXPECT_EQ(BuffsOf(*wolf), "") << "it has no model";
    Dress(wolf, Wolf);
    EXPECT_EQ(BuffsOf(*wolf), buffs);
    EXPECT_FALSE(wolf->bufferManager->IsClientBuff(1));
    EXPECT_THAT(TakeProblems(),
                *problem ? testing::Matcher<std::vector<std::string>>(test::Lines(problem)) : IsEmpty());
  }
}

TEST_F(ServerBuffs, OfThePlayerBeginAnewWithHisPlaceInTheWorld) {
  const Ref<EntityPlayer> player = Enter();
  player->buff_client = "2:1060000";
  Dress(player, Guard);
  for (const int32_t id : {1, Angel}) player->bufferManager->AddBuffer(id, BufferManager::WithoutEnd, {});
  player->AddBuffer(3, BufferManager::WithoutEnd);
  EXPECT_EQ(BuffsOf(*player), "1, 5001, 3");
  player->OnCellAttached();
  EXPECT_EQ(BuffsOf(*player), "5001, 3, 2 until 60");
}

TEST_F(ServerBuffs, MayEndTheCreatureWithWhichTheyCome) {
  Run("function CSCALL_ON_NORMAL_TRANSFORM(id) LuaFacade.DestroyEntity(id) end");
  for (const uint32_t tag : {0, 7}) {
    const Ref<EntityCreature> wolf =
        Arrive("Monster", {{"buff_allclients", "5:0;1:0"}, {"buff_client", "2:0"}}, tag);
    Dress(wolf, Wolf);
    EXPECT_FALSE(wolf && wolf->isInWorld);
  }
}

TEST_F(ServerBuffs, FollowItsMessages) {
  Enter();
  const Ref<EntityCreature> wolf = Arrive("Monster");
  Dress(wolf, Wolf);
  Global::SetServerTimeStamp(Noon);
  const struct {
    PbAddBuff message;
    const char* buffs;
  } cases[] = {
      {{.buff_id = 1, .is_add = 1}, "1"},
      {{.buff_id = 2, .is_add = 1, .remain_tick = 60000}, "1, 2 until 60"},
      {{.buff_id = 2, .is_add = 1, .remain_tick = 70000}, "1, 2 until 70"},
      {{.buff_id = 4, .is_add = 1, .remain_tick = -1}, "1, 2 until 70, 4"},  // it makes no buff 3
      {{.buff_id = 3, .is_add = 0}, "1, 2 until 70, 4"},
      {{.buff_id = 2, .is_add = 0}, "1, 4"},
      {{.buff_id = 4, .is_add = 2}, "1"},
  };
  for (auto [message, buffs] : cases) {
    message.target_id = wolf->id;
    Call("AddBuffResp", ToBytes(DataSerializer::Write(message)));
    EXPECT_EQ(BuffsOf(*wolf), buffs) << message.buff_id;
  }
  EXPECT_FALSE(wolf->bufferManager->IsClientBuff(1));
  const PbAddBuff unknown{.target_id = wolf->id, .buff_id = 77, .is_add = 1};
  Call("AddBuffResp", ToBytes(DataSerializer::Write(unknown)));
  EXPECT_EQ(BuffsOf(*wolf), "1");
  EXPECT_THAT(TakeProblems(), test::Lines("Key Error:77"));
}
}  // namespace
}  // namespace world
