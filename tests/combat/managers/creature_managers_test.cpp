#include "combat/buff/buffer_manager.h"
#include "combat/equipment/equip_manager.h"
#include "combat/managers/creature_manager_object_pool.h"
#include "combat/move/move_manager.h"
#include "world/entity/creatures_test.h"

namespace combat {
namespace {
using namespace platform;
using testing::ElementsAre;

class CreatureManagers : public world::CreaturesTest {};

TEST_F(CreatureManagers, ServeOneCreatureAfterTheOther) {
  const Ref<EntityCreature> first = Arrive("Monster"), second = Arrive("NPC");
  const Ref<MoveManager> ofFirst = first->moveManager, ofSecond = second->moveManager;
  EXPECT_FALSE(first->equipManager);
  const Ref<EquipManager> look = second->equipManager;
  ofFirst->canStopActionByMove = true;
  Leave(first);
  Leave(second);

  const Ref<EntityCreature> third = Arrive("Avatar");
  EXPECT_EQ(third->moveManager, ofFirst) << "the one that has been idle longest";
  EXPECT_EQ(ofFirst->owner, third);
  EXPECT_FALSE(ofFirst->canStopActionByMove);
  EXPECT_EQ(third->equipManager, look);

  CreatureManagerObjectPool::ClearAllData();
  EXPECT_FALSE(ofSecond);
  EXPECT_TRUE(ofFirst && Arrive("Monster")->moveManager);
}

TEST_F(CreatureManagers, AreReleasedOnce) {
  const Ref<EntityCreature> wolf = Arrive("Monster"), toad = Arrive("Monster");
  auto& manager = CreatureManagerObjectPool::Create<BufferManager>(*wolf);
  for (int i = 0; i < 2; ++i) CreatureManagerObjectPool::Release(manager);
  EXPECT_THAT(TakeProblems(), test::Lines("released twice"));
  EXPECT_NE(&CreatureManagerObjectPool::Create<BufferManager>(*wolf),
            &CreatureManagerObjectPool::Create<BufferManager>(*toad));
}

struct Looping final : PooledManager {
  void SetOwner(EntityCreature& creature) override {
    PooledManager::SetOwner(creature);
    StartLooping("Looping.Update");
  }
  void Update() override {
    ++updates;
    if (fails) throw Error("on purpose");
  }
  int updates = 0;
  bool fails = false;
};

TEST_F(CreatureManagers, StepOnceAFrameWhileTheyAreNeeded) {
  const Ref<EntityCreature> wolf = Arrive("Monster");
  auto& first = CreatureManagerObjectPool::Create<Looping>(*wolf);
  auto& second = CreatureManagerObjectPool::Create<Looping>(*wolf);
  first.fails = true;
  Step();
  EXPECT_THAT(TakeProblems(), test::Lines("on purpose"));
  EXPECT_EQ(second.updates, 1) << "the failure of one is none of the others";

  CreatureManagerObjectPool::Release(second);
  Step();
  EXPECT_EQ(second.updates, 1);
  EXPECT_EQ(&CreatureManagerObjectPool::Create<Looping>(*wolf), &second);
  Step();
  EXPECT_EQ(second.updates, 2) << "it is registered once";
  EXPECT_EQ(TakeProblems().size(), 2u);
}
}  // namespace
}  // namespace combat
