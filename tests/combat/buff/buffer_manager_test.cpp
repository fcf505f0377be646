#include "combat/buff/buffer_manager.h"

#include "combat/buff/buffs_test.h"
#include "combat/managers/creature_manager_object_pool.h"
#include "combat/state/state_manager.h"
#include "proto/messages/buff_messages.h"
#include "world/player/players_test.h"

namespace combat {
namespace {
using namespace platform;
using test::Lines;
using testing::FloatNear;

constexpr float Table = BufferManager::TableTime;
constexpr BufferSource Server{};

class Buffs : public BuffsTest {};

TEST_F(Buffs, ComeAloneOrInPlaceOfOthers) {
  Define(1, "");
  Define(2, "<exclude_buffs>1</exclude_buffs>");
  Define(3, "<exclude_buffs_group>0</exclude_buffs_group>");
  Define(4, "<group>5</group><group_level>2</group_level>");
  Define(5, "<group>5</group><group_level>3</group_level>");
  Define(6, "<group>5</group><group_level>3</group_level>");
  Define(7, "<exclude_buffs_group>5</exclude_buffs_group>");
  Define(8, "<replace_buffs>1,9</replace_buffs>");
  Define(9, "<replace_buffs_group>5</replace_buffs_group>");
  Define(10, "<group>6</group>");
  Define(11, "<group>5</group><group_level>3</group_level><exclude_buffs_group>6</exclude_buffs_group>");
  for (int32_t mode = 1; mode <= 4; ++mode) {
    Define(20 + mode, fmt::format("<condition_buffs>1</condition_buffs><create_buffs>20</create_buffs>"
                                  "<create_remove_modes>{}</create_remove_modes>",
                                  mode));
  }
  Define(20, "<condition_buffs>1</condition_buffs><create_buffs>10</create_buffs>");

  const struct {
    std::vector<int32_t> present;
    int32_t added;
    bool isAdded;
    std::string_view left;
  } cases[] = {
      {{1, 4}, 1, true, "4 1"},
      {{1, 4}, 2, false, "1 4"},
      {{1}, 3, false, "1"},
      {{4}, 3, true, "4 3"},
      {{5}, 4, false, "5"},
      {{4}, 5, true, "5"},
      {{5}, 6, true, "6"},
      {{4}, 7, false, "4"},
      {{1}, 7, true, "1 7"},
      {{1, 4, 9}, 8, true, "8"},  // 9 has ended 4
      {{1, 4, 10}, 9, true, "1 10 9"},
      {{10, 4}, 11, false, "10"},  // the newest is judged first
      {{1}, 21, false, "20"},
      {{1}, 22, true, "20 22"},
      {{1}, 23, false, "1 20"},
      {{1}, 24, true, "1 20 24"},
      {{4}, 21, true, "4 21"},
  };
  for (const auto& [present, added, isAdded, left] : cases) {
    wolf->bufferManager->ClearBufferSubjects();
    for (const int32_t id : present) Add(id);
    const std::string before = Present();
    EXPECT_EQ(Add(added), isAdded) << added << " to " << before;
    EXPECT_EQ(Present(), left) << added << " to " << before;
  }
}

TEST_F(Buffs, OfAServerLeaveSomeOfTheClientsAlone) {
  Define(1, "<start_effect>Say(1)</start_effect><end_effect>Say(2)</end_effect>");
  const BufferSource own{.isClient = true, .canReplaceByServer = false};
  EXPECT_TRUE(Add(1, Table, own));
  EXPECT_FALSE(Add(1, Table, Server));
  EXPECT_TRUE(wolf->bufferManager->IsClientBuff(1));
  EXPECT_EQ(TakeSaid(), "1");
  EXPECT_TRUE(Add(1));
  EXPECT_EQ(TakeSaid(), "2 1");
  EXPECT_TRUE(Add(1, Table, Server));
  EXPECT_FALSE(wolf->bufferManager->IsClientBuff(1));
  EXPECT_FALSE(Add(1, BufferManager::Remove));
  EXPECT_EQ(Present(), "");
  EXPECT_FALSE(Add(1, BufferManager::Remove));
  EXPECT_EQ(TakeSaid(), "2 1 2");
}

TEST_F(Buffs, GiveTheirTimeToThoseThatTheyCreate) {
  Define(1, "<delay_time>700</delay_time>");
  Define(2, "<delay_time>900</delay_time>");
  Define(9, "<total_time>5000</total_time>");
  const auto create = [this](int32_t mode, float timeOfOld, float timeOfNew) {
    Define(100 + mode, fmt::format("<condition_buffs>2,1</condition_buffs><create_buffs>9</create_buffs>"
                                   "<create_time_modes>{}</create_time_modes>",
                                   mode));
    wolf->bufferManager->ClearBufferSubjects();
    Add(1, timeOfOld);
    Add(2, 60'000);  // the older one counts
    Add(100 + mode, timeOfNew);
    return wolf->bufferManager->GetBufferRemainTime(9);
  };
  constexpr std::pair<int32_t, float> Expected[] = {{1, 0.7f}, {2, 2},    {3, 2.7f},
                                                    {4, 1.5f}, {5, 4.4f}, {6, 0.7f}};
  for (const auto& [mode, seconds] : Expected)
    EXPECT_THAT(create(mode, 2900, 1500), FloatNear(seconds, 0.0001f)) << "mode " << mode;
  EXPECT_EQ(create(2, 900, 0), 5) << "less than a second makes it the table's time";
  EXPECT_LT(create(4, 900, BufferManager::WithoutEnd), 0);
  for (int i = 0; i < 20; ++i) {
    Step();
    EXPECT_EQ(create(2, 3000, 0), 3) << "at any time of the clock";
  }
}

TEST_F(Buffs, ThatTheTablesLackCostOneLine) {
  Define(1, "<start_effect>Say(1);AddBuff(2);Say(2)</start_effect><end_effect>Say(3)</end_effect>");
  Define(2, "<start_effect>Say(1);</start_effect>");
  EXPECT_FALSE(Add(99));
  EXPECT_FALSE(Add(2));
  EXPECT_THAT(TakeProblems(), Lines("BufferData Key Error:99", "buff 2: "));
  EXPECT_TRUE(Add(1)) << "what fails costs the rest of its list";
  EXPECT_THAT(TakeProblems(), Lines("buff 1: AddBuff(2): "));
  Remove(1);
  EXPECT_EQ(TakeSaid(), "1 3");
}

TEST_F(Buffs, GoInGroups) {
  Define(5001, "");  // the angel's
  Define(1, "<remove_mode>1</remove_mode><end_effect>Say(1)</end_effect>");
  Define(2, "<remove_mode>1</remove_mode>");
  for (int32_t id : {3, 4}) Define(id, "<total_time>700</total_time>");
  BufferManager& buffs = *wolf->bufferManager;
  PbBuffList list;
  list.buffList = {PbBuff(), PbBuff()};
  list.buffList[0].buff_id = 4;
  list.buffList[1].buff_id = 3;
  list.buffList[1].remain_tick = 300;

  const std::pair<std::function<void()>, std::string_view> cases[] = {
      {[&] { buffs.ClearBufferSubjects(); }, ""},
      {[&] { buffs.ClearAllClientBuffers(); }, "2 5001 4"},
      {[&] { buffs.ClearAllServerBuffer(); }, "1 3 5001"},
      {[&] { buffs.RemoveBuffsOnDeath(); }, "3 2 5001 4"},
      {[&] { buffs.ResetServerBuffList(list); }, "4 3"},
  };
  for (const auto& [clear, left] : cases) {
    buffs.ClearBufferSubjects();
    for (const int32_t id : {1, 3}) Add(id);
    for (const int32_t id : {2, 5001, 4}) Add(id, Table, Server);
    clear();
    EXPECT_EQ(Present(), left);
  }
  EXPECT_FLOAT_EQ(buffs.GetBufferRemainTime(4), 0.7f);
  EXPECT_FLOAT_EQ(buffs.GetBufferRemainTime(3), 0.3f);
}

// ---- Effects that change the list which runs them ----

TEST_F(Buffs, MayBringThemselvesBack) {
  Define(1, "<end_effect>Say(1)</end_effect>");
  Run("answers[1] = function() it:AddBuffer(1, 300) end");
  Add(1);
  EXPECT_FALSE(Add(1)) << "the one that is back stays";
  EXPECT_EQ(Present(), "1");
  EXPECT_FLOAT_EQ(wolf->bufferManager->GetBufferRemainTime(1), 0.3f);
  Remove(1);
  EXPECT_EQ(Present(), "1");
  Step(0.5);
  EXPECT_EQ(Present(), "1");
  wolf->bufferManager->ClearBufferSubjects();
  EXPECT_EQ(Present(), "") << "nobody gets any meanwhile";
  EXPECT_EQ(TakeSaid(), "1 1 1 1");
}

TEST_F(Buffs, AreRefusedUntilTheWholeListIsClear) {
  Define(1, "");
  for (const int32_t id : {2, 3}) Define(id, fmt::format("<end_effect>Say({})</end_effect>", id));
  Run("answers[3] = function() it:ClearAllClientBuffers() end "
      "answers[2] = function() it:AddBuffer(1, 0) end");
  Add(2, Table, Server);
  Add(3);
  wolf->bufferManager->ClearBufferSubjects();
  EXPECT_EQ(Present(), "");
  EXPECT_EQ(TakeSaid(), "3 2");
  EXPECT_TRUE(Add(1));
}

TEST_F(Buffs, ThatEndWhileTheyStartLeaveNothingBehind) {
  Define(1,
         "<start_effect>AddBuff(2,0);Say(1);SetState(4)</start_effect><end_effect>UnsetState(4);Say(2)</"
         "end_effect>");
  Define(2, "<replace_buffs>1</replace_buffs><start_effect>Say(3)</start_effect>");
  EXPECT_TRUE(Add(1));
  EXPECT_EQ(Present(), "2");
  EXPECT_EQ(TakeSaid(), "1 2 3");
  EXPECT_EQ(wolf->stateManager->currentState(), 0u);
}

TEST_F(Buffs, AddEachOtherOnlySoDeep) {
  for (int32_t id = 1; id <= 17; ++id)
    Define(id, fmt::format("<start_effect>AddBuff({},0)</start_effect>", id + 1));
  Define(18, "");
  EXPECT_TRUE(Add(3));
  EXPECT_EQ(Present(), "3 4 5 6 7 8 9 10 11 12 13 14 15 16 17 18");
  wolf->bufferManager->ClearBufferSubjects();
  EXPECT_TRUE(Add(2));
  EXPECT_EQ(Present(), "2 3 4 5 6 7 8 9 10 11 12 13 14 15 16 17");
  EXPECT_THAT(TakeProblems(), Lines("buff 18: buffs that add buffs have no end"));

  Define(30,
         "<start_effect>AddBuff(30,0);AddBuff(30,0);SetState(4)</start_effect>"
         "<end_effect>UnsetState(4)</end_effect>");
  Define(31, "<end_effect>AddBuff(31,0);AddBuff(31,-2)</end_effect>");
  for (const int32_t id : {30, 31}) {
    Add(id);
    Remove(id);
    EXPECT_THAT(TakeProblems(), Lines(fmt::format("buff {}: ", id)));
  }
  EXPECT_EQ(wolf->stateManager->currentState(), 0u);
}

// A buff that has run out is removed after all others were stepped.
TEST_F(Buffs, StayIfTheyAreAddedAnewAsTheyRunOut) {
  Define(1, "<total_time>200</total_time>");
  Define(2, "<time_effect>200:AddBuff(1,0)</time_effect>");
  Add(1);
  Add(2);
  Step(0.25);
  EXPECT_EQ(Present(), "2 1");
  EXPECT_FLOAT_EQ(wolf->bufferManager->GetBufferRemainTime(1), 0.2f);
}

// The next creature takes over the manager at once.
TEST_F(Buffs, EndWithTheirCreatureInTheMidstOfAnything) {
  Run("answers[1] = function() LuaFacade.DestroyEntity(it.id) LuaFacade.CreateEntity('Monster', nil) "
      "it:AddBuffer(3, 0) end");
  const struct {
    std::string_view effects;
    std::function<void()> happen;
  } cases[] = {
      {"<start_effect>Say(1);Say(4)</start_effect>", [] {}},
      {"<start_effect>AddBuff(1,-2);Say(1);Say(4)</start_effect>", [] {}},
      {"<end_effect>Say(1);Say(4)</end_effect>", [this] { Remove(1); }},
      {"<end_effect>Say(1);Say(4)</end_effect>", [this] { Add(1); }},
      {"<end_effect>Say(1);Say(4)</end_effect>", [this] { wolf->bufferManager->ClearBufferSubjects(); }},
      {"<update_effect>Say(1);Say(4)</update_effect>", [] { Step(); }},
      {"<time_effect>0:Say(4);0:Say(1)</time_effect>", [] { Step(); }},
  };
  for (const auto& [effects, happen] : cases) {
    Define(1, std::string(effects));
    Define(2, "<update_effect>Say(5)</update_effect><end_effect>Say(6)</end_effect>");
    Define(3, "");
    wolf = Arrive("Monster");
    const Ref<BufferManager> manager = wolf->bufferManager;
    CreatureManagerObjectPool::ClearAllData();
    Add(2);
    Add(1);
    happen();
    EXPECT_EQ(TakeSaid(), "1") << effects;
    ASSERT_FALSE(wolf) << effects;
    EXPECT_EQ(manager->GetCurBufferIDList(), std::vector{3}) << effects;
    EXPECT_TRUE(manager->AddBuffer(2, Table, Server));
    Registry().DestroyAllEntities();
  }
}

class PlayersBuffs : public world::PlayersTest {};

TEST_F(PlayersBuffs, AreShownIfTheySaySo) {
  test::AddRows("buff", {"<id>1</id><client_show>1</client_show>", "<id>2</id>"});
  const Ref<EntityPlayer> player = Enter();
  const Ref<EntityCreature> wolf = Make("Monster");
  TakeCalls();
  Run("function news.ON_BUFFER_CHANGE() Record('changed') error('on purpose') end");
  for (const int32_t id : {1, 2}) EXPECT_TRUE(player->AddBuffer(id, BufferManager::TableTime));
  EXPECT_TRUE(wolf->AddBuffer(1, BufferManager::TableTime));
  EXPECT_THAT(TakeCalls(), testing::ElementsAre("changed()"));
  for (const int32_t id : {1, 2}) player->bufferManager->RemoveBuffer(id);
  EXPECT_THAT(TakeCalls(), testing::ElementsAre("changed()"));
  EXPECT_THAT(TakeProblems(), Lines("on purpose", "on purpose"));
}

TEST_F(PlayersBuffs, MayEndThePlayerAsTheyAreShown) {
  test::AddRows("buff", {"<id>1</id><client_show>1</client_show>"});
  const Ref<EntityPlayer> player = Enter();
  Run("function news.ON_BUFFER_CHANGE() LuaFacade.DestroyEntity(EntityPlayer.Player.id) end");
  player->AddBuffer(1, BufferManager::TableTime);
  EXPECT_FALSE(player);
  EXPECT_THAT(TakeProblems(), testing::IsEmpty());
}
}  // namespace
}  // namespace combat
