#include "foundation/events/event_dispatcher.h"
#include "foundation/events/event_names.h"
#include "foundation/text/format.h"
#include "net/definitions/def_parser.h"
#include "net/messages/pluto.h"
#include "net/messages/records/attached_info.h"
#include "support/allocations.h"
#include "support/game_test.h"
#include "support/hex.h"
#include "support/sample_definitions.h"

namespace {
using test::FromHex, test::Lines, test::Raises;
using testing::ElementsAre, testing::HasSubstr, testing::IsEmpty;

constexpr uint32_t MonsterType = 5;

const std::string AttachAvatar = "00 03  00 01 6B  00 04  00 08 00 01  00 00 00 09  ";
const std::string Pose = "01 02 FF  00 00 00 0A  FF FF FF EC  00 00 27 10  ";
const std::string Monster = "00 05  00 00 00 07  " + Pose;
const std::string Warehouse = "00 02  00 00 00 09  " + Pose;  // a type that the client does not know
const std::string PoseText =
    "eulerAnglesX:1,eulerAnglesY:2,eulerAnglesZ:255,x:10,y:-20,z:10000,checkFlag:0,"
    "position:(0.09999999, -0.2, 100)";

std::string Scrambled(std::string_view hex) {
  net::MessageWriter message;
  for (const char byte : FromHex(hex)) message.Push(byte);
  return Pluto::EndPluto(message);
}

// Right behind a message lies the next one.
void Receive(std::string_view hex) {
  const std::string next(16, '\x11');
  std::string stream = Scrambled(hex) + next;
  Pluto::Decode(std::span(stream).first(stream.size() - next.size())).HandleData();
}

std::shared_ptr<EntityDef> FindLive(uint32_t id) {
  return id == 7 ? DefParser::Instance().GetEntityByID(MonsterType) : nullptr;
}

// Notes what all listeners hear, with the records' own texts.
class EntityMessages : public test::GameTest {
 protected:
  EntityMessages() {
    test::LoadSampleDefinitions();
    Pluto::GetEntity.Set<FindLive>();

    const RPCEvents& events = RPCEvents::Instance();
    HearRecord<BaseAttachedInfo>("attached", events.EntityAttached);
    HearRecord<CellAttachedInfo>("cell attached", events.EntityCellAttached);
    HearRecord<AttachedInfo>("own attributes", events.AvatarAttriSync);
    HearRecord<AttachedInfo>("attributes", events.OtherAttriSync);
    HearRecord<CellAttachedInfo>("own place", events.EntityPosSync);
    HearRecord<CellAttachedInfo>("own teleport", events.EntityPosTeleport);
    HearRecord<CellAttachedInfo>("place", events.OtherEntityPosSync);
    HearRecord<CellAttachedInfo>("teleport", events.OtherEntityPosTeleport);
    Hear<std::string_view>(events.ReConnectKey, [this](std::string_view key) { Note("key", key); });
    Hear<uint32_t>(events.AOIDelEntity, [this](uint32_t id) { Note("left", id); });
    Hear<std::shared_ptr<CellAttachedInfo>>(events.AOINewEntity,
                                            [this](std::shared_ptr<CellAttachedInfo> info) {
                                              Note("new", info->ToString());
                                              kept.push_back(std::move(info));
                                            });
  }

  std::vector<std::string> HeardOf(std::string_view hex) {
    Receive(hex);
    return std::exchange(heard, {});
  }

  std::vector<std::string> heard;
  std::vector<std::shared_ptr<CellAttachedInfo>> kept;  // beyond the end of the world

 private:
  void Note(std::string_view what, const foundation::FormatArgument& about) {
    heard.push_back(fmt::format("{} {}", what, about.Text()));
  }
  template <class Value> void Hear(const std::string& event, auto listener) {
    EventDispatcher::AddEventListener(event, platform::Action<Value>::Unowned(std::move(listener)));
  }
  template <class Record> void HearRecord(std::string_view what, const std::string& event) {
    Hear<Record*>(event, [this, what](Record* info) { Note(what, info->ToString()); });
  }
};

TEST_F(EntityMessages, TellWhatTheServersSay) {
  const struct {
    std::string hex;
    std::vector<std::string> heard;
  } cases[] = {
      // The client's own. Index 2 is none of the client's attributes, and takes two bytes.
      {AttachAvatar + "00 01  00 05    00 02    00 03  00 00 00 64",
       {"key k", "attached bai-id:524289,type:4,ety:Avatar,dbid:9,props:level:5,cur_hp:100"}},
      {"00 0A  00 08 00 01  " + Pose + "00 05  00 00 C0 3F    00 0A  00 02 07 FF",
       {"cell attached cai-id:524289,type:0,ety:Avatar," + PoseText + ",props:speed:1.5,buff_client:7,255"}},
      {"00 04  00 01  00 06", {"own attributes ai-id:0,type:0,ety:,props:level:6"}},
      {"00 04", {"own attributes ai-id:0,type:0,ety:,props:"}},
      {"00 06  " + Pose, {"own place cai-id:0,type:0,ety:," + PoseText + ",props:"}},
      {"00 12  " + Pose, {"own teleport cai-id:0,type:0,ety:," + PoseText + ",props:"}},
      {"00 10  FF FF  80 00", {}},

      // Others: 7 is a live monster, 8 is nobody.
      {"00 09  " + Monster + "00 00  00 01 41",
       {"new cai-id:7,type:5,ety:Monster," + PoseText + ",props:name:A"}},
      {"00 09  " + Warehouse + "00 00  00 01 41", {"new cai-id:9,type:2,ety:," + PoseText + ",props:"}},
      {"00 0B  00 00 00 07  00 02  00 09", {"attributes ai-id:7,type:0,ety:,props:level:9"}},
      {"00 0B  00 00 00 08  00 02  00 09", {"attributes ai-id:8,type:0,ety:,props:"}},
      {"00 0C  00 00 00 08  " + Pose, {"place cai-id:8,type:0,ety:," + PoseText + ",props:"}},
      {"00 13  00 00 00 08  " + Pose, {"teleport cai-id:8,type:0,ety:," + PoseText + ",props:"}},
      {"00 11  00 00 00 08  FF FF  80 00", {}},
      {"00 0F  00 00 00 07", {"left 7"}},

      // In a batch the first entry has no meaning, and a length says what to pass over of an unknown type.
      {"00 08  " + Monster, {}},
      {"00 08  " + Monster + "00 19  " + Monster + "00 02  00 01    00 17  " + Warehouse +
           "FF FF    00 15  " + Monster + "00 FF  " + Warehouse,
       {"new cai-id:7,type:5,ety:Monster," + PoseText + ",props:level:1",
        "new cai-id:7,type:5,ety:Monster," + PoseText + ",props:"}},
  };
  for (const auto& [hex, expected] : cases) EXPECT_EQ(HeardOf(hex), expected) << hex;
}

TEST_F(EntityMessages, AreDroppedWhenTheyAreDamaged) {
  EXPECT_THAT([] { Receive("00 04  00 01  00 06"); }, Raises("no entity is attached"));
  Receive(AttachAvatar);
  heard.clear();

  const std::string tooShort = "do not lie in";
  const struct {
    std::string hex, words;
  } cases[] = {
      {"00 06  " + Pose.substr(0, Pose.size() - 4), tooShort},
      {"00 0F  00 00 00", tooShort},
      {"00 09  " + Monster + "00 00  00 02 41", "2 bytes are announced, and 1 are left"},
      {"00 08  " + Monster + "00 1A  " + Monster + "00 02  00 01", tooShort},  // by its length it goes on
      {"00 08  " + Monster + "00", tooShort},
      {AttachAvatar + "00 03  00 00 00", tooShort},
  };
  for (const auto& [hex, words] : cases) EXPECT_THAT([&] { Receive(hex); }, Raises(words)) << hex;
  EXPECT_THAT(heard, ElementsAre("key k"));  // which is told at once

  DefParser::Instance().GetEntityByID(MonsterType)->Properties.Find(0)->get()->VType = nullptr;
  EXPECT_THAT([] { Receive("00 0B  00 00 00 07  00 00"); }, Raises("the attribute name has no type"));
}

TEST_F(EntityMessages, LogWhatTheyCannotTake) {
  // The count of a text is passed over, and what follows is read as one.
  EXPECT_THAT(HeardOf(AttachAvatar + "00 00  FF FF  00 01 41    00 01  00 05"),
              ElementsAre("key k", HasSubstr("props:level:5")));
  EXPECT_THAT(TakeLog(),
              Lines("prop Set Error::0--name,65535 bytes are announced, and 7 are left,VString,A"));

  EXPECT_THAT(HeardOf("00 04  01 2C  00 01  00 06"), ElementsAre(HasSubstr("props:level:6")));
  EXPECT_THAT(TakeLog(), Lines("300==False"));

  DefParser::Instance().GetEntityByID(MonsterType)->BHasCellClient = false;
  EXPECT_THAT(HeardOf("00 09  " + Monster + "00 02  00 01"), ElementsAre(HasSubstr("ety:,")));
  EXPECT_THAT(HeardOf("00 08  " + Monster + "00 19  " + Monster + "00 02  00 01"), IsEmpty());
  const std::string refusal = "EntityType Monster is not supported in client!!!";
  EXPECT_THAT(TakeLog(), Lines(refusal, refusal));
}

TEST_F(EntityMessages, UseTheirRecordsAgainAsNew) {
  Receive("00 09  " + Monster + "00 02  00 01");
  const CellAttachedInfo* const used = kept.front().get();
  kept.front()->checkFlag = 1;
  kept.clear();

  const auto again = PlutoDataObjectPool::Get<CellAttachedInfo>();
  EXPECT_EQ(again.get(), used);
  EXPECT_EQ(again->ToString(), CellAttachedInfo().ToString());
}

TEST_F(EntityMessages, AllocateNothingOnceWarm) {
  EventDispatcher::Cleanup();
  const std::string bodies[] = {
      Scrambled("00 06  " + Pose),
      Scrambled("00 0B  00 00 00 07  00 02 00 09  00 03 00 00 00 64  00 04 00 00 00 64"),
  };
  std::string received;
  const auto receiveAll = [&] {
    for (const std::string& body : bodies) {
      received = body;
      Pluto::Decode(received).HandleData();
    }
  };
  receiveAll();
  EXPECT_EQ(test::CountAllocations(receiveAll), 0u);
}

// A burst of attributes keeps no memory.
TEST_F(EntityMessages, KeepFewAttributeValues) {
  constexpr size_t Burst = 50;
  std::vector<net::Pooled<EntityPropertyValue>> values(Burst);
  const auto takeAll = [&] {
    for (auto& value : values) value = PlutoDataObjectPool::Get<EntityPropertyValue>();
  };
  takeAll();
  for (auto& value : values) value = nullptr;
  EXPECT_EQ(test::CountAllocations(takeAll), Burst - PlutoDataObjectPool::Max_Num);
}
}  // namespace
