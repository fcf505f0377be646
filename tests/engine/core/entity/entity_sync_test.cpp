#include "engine/core/entity/entity_sync.h"

#include "engine/core/entity/registry_test.h"

namespace {
using namespace platform;
using test::Actor, test::Lines;

struct Sync : test::RegistryTest {
  template <class Record>
  std::string Hear(const std::string& event, uint32_t id, Attributes attributes = {}, Vector3 place = {}) {
    const std::shared_ptr<Record> record = Tell<Record>(id, "Avatar", attributes);
    if constexpr (std::same_as<Record, CellAttachedInfo>) {
      record->x = static_cast<int32_t>(place.x);
      record->z = static_cast<int32_t>(place.z);
    }
    EventDispatcher::TriggerEvent(event, record.get());
    return TakeNotes();
  }

  const RPCEvents& events = RPCEvents::Instance();
};

TEST_F(Sync, AttachesThePlayer) {
  Attach(1, "Avatar", {{"level", uint16_t{2}}});
  EXPECT_EQ(TakeNotes(), "1 OnInit, 1 SetAttr level=2, 1 level 2, 1 OnEnterWorld, ");
  EXPECT_EQ(registry.CurrentEntity()->entityType, "PlayerAvatar");
  EXPECT_EQ(registry.GetEntityDef(1)->Name, "Avatar");
  EXPECT_EQ(Hear<CellAttachedInfo>(events.EntityCellAttached, 1, {{"cur_hp", int32_t{9}}}, {5, 0, 5}),
            "1 SetAttr cur_hp=9, 1 OnCellAttached, ");

  Attach(1, "Avatar", {{"cur_hp", int32_t{8}}});
  EXPECT_EQ(TakeNotes(), "1 SetAttr cur_hp=8, ");
  registry.CurrentEntity()->canBeAttached = false;
  Attach(1, "Avatar", {{"cur_hp", int32_t{7}}});
  EXPECT_EQ(TakeNotes(), "");

  Attach(2, "Avatar");
  EXPECT_EQ(TakeNotes(), "1 OnLeaveWorld, 2 OnInit, 2 OnEnterWorld, ");
}

TEST_F(Sync, AnAttachOfAnUnknownTypeIsLogged) {
  Attach(1, "Avatar");
  TakeNotes();
  const auto unknown = Tell<BaseAttachedInfo>(2, "Avatar");
  unknown->entity = nullptr;
  EventDispatcher::TriggerEvent(events.EntityAttached, unknown.get());
  EXPECT_THAT(TakeLog(), Lines("CreateBaseEntity Entity Attach Error."));
  EXPECT_EQ(TakeNotes(), "1 OnLeaveWorld, ");
}

TEST_F(Sync, TellsAttributesAndPlacesToWhoeverIsThere) {
  const std::string& own = events.AvatarAttriSync;
  const std::string& others = events.OtherAttriSync;
  EXPECT_EQ(Hear<AttachedInfo>(own, 0, {{"level", uint16_t{2}}}), "");
  EXPECT_EQ(Hear<AttachedInfo>(others, 5, {{"level", uint16_t{2}}}), "");
  EXPECT_EQ(Hear<CellAttachedInfo>(events.EntityPosSync, 0), "");
  EXPECT_EQ(Hear<CellAttachedInfo>(events.EntityPosTeleport, 0), "");

  Attach(1, "Avatar");
  registry.CreateEntity(5, "Monster");
  registry.CreateEntity(6, "Fabao");
  TakeNotes();
  EXPECT_EQ(Hear<AttachedInfo>(own, 0, {{"level", uint16_t{2}}}), "1 SetAttr level=2, 1 level 2, ");
  EXPECT_EQ(Hear<AttachedInfo>(others, 5, {{"level", uint16_t{2}}}), "5 SetAttr level=2, 5 level 2, ");

  registry.GetEntity(5)->position.y = 3.5f;
  const Vector3 place{1000, 0, 2000};
  EXPECT_EQ(Hear<CellAttachedInfo>(events.OtherEntityPosTeleport, 5, {}, place),
            "5 Teleport (10, 3.5, 20), ");
  EXPECT_EQ(Hear<CellAttachedInfo>(events.OtherEntityPosSync, 5, {}, place),
            "5 SetPosition (10, 0, 20), 5 SetRotation, ");
  EXPECT_EQ(Hear<CellAttachedInfo>(events.OtherEntityPosSync, 6, {}, place), "");
  EXPECT_EQ(Hear<CellAttachedInfo>(events.EntityPosSync, 0, {}, place),
            "1 SetPosition (10, 0, 20), 1 SetRotation, ");
}

TEST_F(Sync, SkipsTheAttributesOfAnEntityThatOneHasDestroyed) {
  registry.CreateEntity(5, "Monster");
  On("SetAttr", [&](Actor& self) { registry.DestroyEntity(self.id); });
  TakeNotes();
  EXPECT_EQ(Hear<AttachedInfo>(events.OtherAttriSync, 5, {{"cur_hp", int32_t{0}}, {"level", uint16_t{2}}}),
            "5 SetAttr cur_hp=0, 5 OnLeaveWorld, ");
}

TEST_F(Sync, CallsAHandlerOrTheScript) {
  const auto call = [&](std::string_view method, const List& args) {
    EventDispatcher::TriggerEvent(events.RPCResp, method, args);
    return TakeNotes();
  };
  EXPECT_EQ(call("OnHit", {int32_t{5}}), "");
  Attach(1, "Avatar");
  TakeNotes();
  EXPECT_EQ(call("OnHit", {int32_t{5}}), "1 OnHit 5, ");
  EXPECT_EQ(call("say_resp", {"hi"}), "1 say_resp, ");
  EXPECT_EQ(call("OnHit", {"hard"}), "");
  EXPECT_THAT(TakeLog(), Lines("RPC resp error: method name: OnHit, message: method paras are: int32 , "
                               "rpc resp paras are: text  the arguments do not fit"));
}
}  // namespace
