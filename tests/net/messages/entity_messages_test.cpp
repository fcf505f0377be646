/*
 * Feeds entity messages, spelled in hex, through Pluto and compares what the event listeners are
 * told, what is logged and what the move messages send. Receive decodes and handles a message; the
 * listeners add the text of each record to heard, and HeardOf takes that list. The client's own
 * attributes can be read only after an attach message has set the entity type, so the order of
 * messages matters. For others, FindLive tells the type by id.
 */
#include "foundation/events/event_names.h"
#include "net/definitions/def_parser.h"
#include "net/messages/message_test.h"
#include "net/messages/move_messages.h"
#include "net/messages/records/attached_info.h"
#include "support/allocations.h"
#include "support/sample_definitions.h"

namespace {
using test::CountAllocations, test::FromHex, test::Lines, test::Raises, test::ToHex;
using testing::ElementsAre, testing::HasSubstr, testing::IsEmpty;

constexpr uint32_t MonsterType = 5;

// Message 3 holds the key "k" behind its two-byte length, then type 4, the id 00 08 00 01, which
// is 8 * 65536 + 1 = 524289, and the dbid 9. Attributes may follow.
const std::string AttachAvatar = "00 03  00 01 6B  00 04  00 08 00 01  00 00 00 09  ";
const std::string AttachAccount = "00 03  00 01 6B  00 01  00 08 00 01  00 00 00 09";
// Three angles of one byte each, then x, y and z as signed 32-bit numbers with the high byte
// first: FF FF FF EC is -20 and 00 00 27 10 is 10000.
const std::string Pose = "01 02 FF  00 00 00 0A  FF FF FF EC  00 00 27 10  ";
const std::string Monster = "00 05  00 00 00 07  " + Pose;
const std::string Warehouse = "00 02  00 00 00 09  " + Pose;  // a type that the client does not know
// The position is a hundredth of x, y and z; as a float, 10 comes out as 0.09999999.
const std::string PoseText =
    "eulerAnglesX:1,eulerAnglesY:2,eulerAnglesZ:255,x:10,y:-20,z:10000,checkFlag:0,"
    "position:(0.09999999, -0.2, 100)";

// Only 7 is live. For another id there is no type to read attributes with, so its record has empty
// props.
std::shared_ptr<EntityDef> FindLive(uint32_t id) {
  return id == 7 ? DefParser::Instance().GetEntityByID(MonsterType) : nullptr;
}

// Notes what the listeners hear, with the records' own texts.
class EntityMessagesTest : public test::MessageTest {
 protected:
  EntityMessagesTest() {
    test::LoadSampleDefinitions();
    Pluto::GetEntity.Set<FindLive>();

    const RPCEvents& events = RPCEvents::Instance();
    Hear<BaseAttachedInfo*>("attached", events.EntityAttached);
    Hear<CellAttachedInfo*>("cell attached", events.EntityCellAttached);
    Hear<AttachedInfo*>("own attributes", events.AvatarAttriSync);
    Hear<AttachedInfo*>("attributes", events.OtherAttriSync);
    Hear<CellAttachedInfo*>("own place", events.EntityPosSync);
    Hear<CellAttachedInfo*>("own teleport", events.EntityPosTeleport);
    Hear<CellAttachedInfo*>("place", events.OtherEntityPosSync);
    Hear<CellAttachedInfo*>("teleport", events.OtherEntityPosTeleport);
    Hear<std::shared_ptr<CellAttachedInfo>>("new", events.AOINewEntity);
    Listen<uint32_t>(events.AOIDelEntity);
    Listen<std::string_view>(events.ReConnectKey);
  }

  std::vector<std::string> HeardOf(std::string_view hex) {
    Receive(hex);
    return std::exchange(heard, {});
  }

  std::vector<std::shared_ptr<CellAttachedInfo>> kept;  // beyond the end of the world

 private:
  template <class Handle> void Hear(std::string_view what, const std::string& event) {
    // A record that comes as a plain pointer is turned into text at once and not held. A shared
    // one is also kept, which keeps it from going back to the pool.
    const auto note = [this, what](Handle info) {
      heard.push_back(fmt::format("{} {}", what, info->ToString()));
      if constexpr (!std::is_pointer_v<Handle>) kept.push_back(std::move(info));
    };
    EventDispatcher::AddEventListener(event, platform::Action<Handle>::Unowned(note));
  }
};

TEST_F(EntityMessagesTest, TellWhatTheServersSay) {
  // The cases run in this order on one fixture: the first attaches the avatar that the next ones
  // need. Index 2 is passed over without a value, so 00 03 is the next index. Numbers differ in
  // byte order: level 00 05 has the high byte first, while cur_hp 64 00 ... and speed 00 00 C0 3F,
  // which is 1.5, have the low byte first. In the batch a monster takes 2 + 4 + 15 = 21 bytes, so
  // 00 19 announces 25 with one level. The last entry announces 255 bytes of an unknown type and
  // just ends the batch.
  const struct {
    std::string hex;
    std::vector<std::string> heard;
  } cases[] = {
      // The client's own. Index 2 is none of the client's attributes, and takes two bytes.
      {AttachAvatar + "00 01  00 05    00 02    00 03  64 00 00 00 00 00 00 00",
       {"k", "attached bai-id:524289,type:4,ety:Avatar,dbid:9,props:level:5,cur_hp:100"}},
      {"00 0A  00 08 00 01  " + Pose + "00 05  00 00 C0 3F    00 0A  00 03 37 3A 30",
       {"cell attached cai-id:524289,type:0,ety:Avatar," + PoseText + ",props:speed:1.5,buff_client:7:0"}},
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
      {"00 0F  00 00 00 07", {"7"}},

      // In a batch the first entry has no meaning, and a length says what to pass over of an unknown type.
      {"00 08  " + Monster, {}},
      {"00 08  " + Monster + "00 19  " + Monster + "00 02  00 01    00 17  " + Warehouse +
           "FF FF    00 15  " + Monster + "00 FF  " + Warehouse,
       {"new cai-id:7,type:5,ety:Monster," + PoseText + ",props:level:1",
        "new cai-id:7,type:5,ety:Monster," + PoseText + ",props:"}},
  };
  for (const auto& [hex, expected] : cases) EXPECT_EQ(HeardOf(hex), expected) << hex;
}

TEST_F(EntityMessagesTest, AreDroppedWhenTheyAreDamaged) {
  // Without an attached entity there is no definition to read the client's own attributes with.
  EXPECT_THAT([] { Receive("00 04  00 01  00 06"); }, Raises("no entity is attached"));
  Receive(AttachAvatar);
  heard.clear();

  const std::string tooShort = "do not lie in";
  // The first case lacks the last byte of z. 00 1A announces 26 bytes where 25 are left, and the
  // last case has 3 of the 8 bytes of cur_hp. Receive puts more bytes behind the message, so a
  // read past its end would find data there and has to be refused by the length.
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
  // The list runs over all the cases, so the single key also shows that no record of a damaged
  // message was told.
  EXPECT_THAT(heard, ElementsAre("k"));  // the key is told at once

  DefParser::Instance().GetEntityByID(MonsterType)->Properties.Find(0)->get()->VType = nullptr;
  EXPECT_THAT([] { Receive("00 0B  00 00 00 07  00 00"); }, Raises("the attribute name has no type"));
}

TEST_F(EntityMessagesTest, LogWhatTheyCannotTake) {
  // The count of a text is passed over, and what follows is read as one.
  EXPECT_THAT(HeardOf(AttachAvatar + "00 00  FF FF  00 01 41    00 01  00 05"),
              ElementsAre("k", HasSubstr("props:level:5")));
  // The 7 bytes left are 00 01 41, which is read as the text A, and 00 01 00 05, which is still
  // read as level 5.
  EXPECT_THAT(TakeLog(),
              Lines("prop Set Error::0--name,65535 bytes are announced, and 7 are left,VString,A"));

  // 01 2C is index 300, which the avatar does not have. Only the index itself is skipped, so level
  // is read right behind it.
  EXPECT_THAT(HeardOf("00 04  01 2C  00 01  00 06"), ElementsAre(HasSubstr("props:level:6")));
  EXPECT_THAT(TakeLog(), Lines("300==False"));

  Receive(AttachAccount);
  std::string brokenTables = "00 04";
  // Each value is the text "{1=", a table that is never closed. A hundred of them in one message
  // give ten log lines.
  for (int i = 0; i < 100; ++i) brokenTables += "  00 02  00 03 7B 31 3D";
  Receive(brokenTables);
  EXPECT_THAT(TakeLog(), testing::SizeIs(10)) << "however many a message has";
  heard.clear();

  // Without a cell client the type is refused. A single message is still told, with no type and no
  // attributes, but an entry in a batch is dropped; both log the refusal.
  DefParser::Instance().GetEntityByID(MonsterType)->BHasCellClient = false;
  EXPECT_THAT(HeardOf("00 09  " + Monster + "00 02  00 01"), ElementsAre(HasSubstr("ety:,")));
  EXPECT_THAT(HeardOf("00 08  " + Monster + "00 19  " + Monster + "00 02  00 01"), IsEmpty());
  const std::string refusal = "EntityType Monster is not supported in client!!!";
  EXPECT_THAT(TakeLog(), Lines(refusal, refusal));
}

TEST_F(EntityMessagesTest, TellWhatTheClientMoves) {
  MovePluto move;
  EXPECT_EQ(ToHex(move.Encode(1, 2, 255, 10, -20, 30)), "00 22 01 02 FF 00 00 00 0A FF FF FF EC 00 00 00 1E");
  // The same object is used again, so nothing of the first message may be left in the second.
  EXPECT_EQ(ToHex(move.Encode(0, 0, 0, 0, 0, 1)), "00 22 00 00 00 00 00 00 00 00 00 00 00 00 00 00 01");
  // The temporary lives until the end of the whole expression, so ToHex can still read what Encode
  // returned.
  EXPECT_EQ(ToHex(OthersMovePluto().Encode(7, 1, 2, 255, 10, -20, 30)),
            "00 24 00 00 00 07 01 02 FF 00 00 00 0A FF FF FF EC 00 00 00 1E");
  EXPECT_EQ(ToHex(BossPartMovePluto().Encode(7, 2, 10, -20, 30)),
            "00 26 00 00 00 07 02 00 00 00 0A FF FF FF EC 00 00 00 1E");
  EXPECT_EQ(Recorded(),
            "SEND MSGID_BASEAPP_CLIENT_MOVE_REQ 1|2|255|10|-20|30\n"
            "SEND MSGID_BASEAPP_CLIENT_MOVE_REQ 0|0|0|0|0|1\n"
            "SEND MSGID_BASEAPP_CLIENT_OTHERS_MOVE_REQ 10|-20\n"
            "SEND MSGID_BASEAPP_CLIENT_MOVE_PART_REQ 7|2|10|-20|30\n");
}

TEST_F(EntityMessagesTest, AreRecorded) {
  const std::string monster = "cai-id:7,type:5,ety:Monster," + PoseText;
  const struct {
    std::string hex, line;
  } cases[] = {
      {AttachAvatar, "MSGID_CLIENT_ENTITY_ATTACHED bai-id:524289,type:4,ety:Avatar,dbid:9,props:"},
      {"00 04  00 01  00 06", "MSGID_CLIENT_AVATAR_ATTRI_SYNC ai-id:0,type:0,ety:,props:level:6"},
      {"00 08  " + Monster + "00 19  " + Monster + "00 02  00 01    00 15  " + Monster,
       "MSGID_CLIENT_AOI_ENTITIES " + monster + ",props:level:1," + monster + ",props:"},
      {"00 0F  00 00 00 07", "MSGID_CLIENT_AOI_DEL_ENTITY 7"},
      {"00 11  00 00 00 08  FF FF  80 00",
       "CLIENT_OTHER_ENTITY_POS_PULL cai-id:8,type:0,ety:,eulerAnglesX:0,eulerAnglesY:0,eulerAnglesZ:0,x:-1,"
       "y:-32768,z:0,checkFlag:0,position:(-0.01, -327.68, 0),props:"},
  };
  std::string expected;
  for (const auto& [hex, line] : cases) {
    std::string body = FromHex(hex);
    // Decoding directly, without Receive, leaves out the RECV BYTE lines.
    Pluto::Decode(body).HandleData();
    expected += fmt::format("RECV {}\n", line);
  }
  std::string unknown = FromHex("00 09  " + Warehouse);
  // An entity of unknown type is decoded but must add no line to the log.
  Pluto::Decode(unknown);
  EXPECT_EQ(Recorded(), expected);
}

TEST_F(EntityMessagesTest, UseTheirRecordsAgainAsNew) {
  Receive("00 09  " + Monster + "00 02  00 01");
  // The address is only compared later. Clearing kept gives the record back to the pool, so it
  // must not be read through this pointer.
  const CellAttachedInfo* const used = kept.front().get();
  // A changed field would show up in the text below if the record were handed out without being
  // reset.
  kept.front()->checkFlag = 1;
  kept.clear();

  const auto again = PlutoDataObjectPool::Get<CellAttachedInfo>();
  EXPECT_EQ(again.get(), used);
  EXPECT_EQ(again->ToString(), CellAttachedInfo().ToString());
}

TEST_F(EntityMessagesTest, AllocateNothingOnceWarm) {
  RPCMsgLogManager::SetRecord(false);
  // The listeners format texts and add them to lists, which would be counted as allocations.
  EventDispatcher::Cleanup();
  const std::string bodies[] = {
      FromHex("00 06  " + Pose),
      FromHex("00 0B  00 00 00 07    00 02  00 09    00 03  00 00 00 64    00 04  00 00 00 64"),
  };
  std::string received;
  MovePluto move;
  const auto receiveAndMove = [&] {
    for (const std::string& body : bodies) {
      // Decode works on the bytes in place, so it gets a copy. After the warm-up round the string
      // has room enough and copying allocates nothing.
      received = body;
      Pluto::Decode(received).HandleData();
    }
    move.Encode(1, 2, 3, 10, -20, 30);
  };
  receiveAndMove();
  EXPECT_EQ(CountAllocations(receiveAndMove), 0u);
}

// A burst of attributes keeps no memory.
TEST_F(EntityMessagesTest, KeepFewAttributeValues) {
  constexpr size_t Burst = 50;
  std::vector<net::Pooled<EntityPropertyValue>> values(Burst);
  const auto takeAll = [&] {
    for (auto& value : values) value = PlutoDataObjectPool::Get<EntityPropertyValue>();
  };
  takeAll();
  // All values are given back before they are taken again, and the pool keeps Max_Num of them. The
  // rest have to be allocated anew, one allocation each.
  for (auto& value : values) value = nullptr;
  EXPECT_EQ(CountAllocations(takeAll), Burst - PlutoDataObjectPool::Max_Num);
}
}  // namespace
