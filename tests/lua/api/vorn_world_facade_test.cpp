/*
 * Drives the VornWorld table from Lua chunks and compares what they return as text. Later chunks
 * of the first test use the globals and entities that earlier ones left behind.
 */
#include "lua/api/api_test.h"

namespace {
using test::Lines;
using testing::ElementsAre;

using VornWorldForScripts = test::ApiTest;

// The entity made without an id gets 1 and counts as a client entity, the one with 600000 does
// not. The id list starts at 0, so ids[1] is 600000 until DestroyEntity(1) moves it to ids[0].
TEST_F(VornWorldForScripts, ShowsWhoIsThere) {
  Expect({
      {R"(
        function CSCALL_CREATE_ENTITY() return Recorder('', 'OnEnterWorld', '__desctor__', 'OnLeaveWorld') end
        LuaFacade.RegisterEntityType('Chest', 'EntityDropItems')
        all, ids = VornWorld.Entities, VornWorld.EntityIDs
        chest = VornWorld.CreateEntity('Chest', function(entity) entity.owner_id = 5 end)
        VornWorld.CreateEntity(600000, 'Chest', nil)
        return all.Count, ids.Count, ids[1], all[1] == chest, chest.owner_id)",
       "2 2 600000 true 5"},
      {"return VornWorld.IsClientEntity(chest), VornWorld.IsClientEntity(all[600000])", "true false"},
      {"VornWorld.DestroyEntity(1) return all.Count, ids[0], all[1], VornWorld.GetEntity(1)",
       "1 600000 nil nil"},
      {"return VornWorld.Player, VornWorld.RpcCall('say_req', {'hello'})", "nil"},
  });
  EXPECT_THAT(TakeLog(), Lines("CreateEntity:Chest", "say_req"));
}

TEST_F(VornWorldForScripts, RunsTheirUpdates) {
  Run("Hear('Update') VornWorld.RegisterLateUpdate('rain', Update)");
  Step();
  EXPECT_THAT(TakeCalls(), ElementsAre("Update()"));
  Run("VornWorld.UnregisterLateUpdate('rain', Update)");
  Step();
  EXPECT_THAT(TakeCalls(), testing::IsEmpty());
}
}  // namespace
