/*
 * Checks the text form of a look, in which entries of the shape kind:numbers are separated by
 * semicolons. A look is written out and read back, laid over the defaults of a class, changed by
 * partial or malformed texts, and finally put on a pooled character. Reading changes the look as
 * it goes, so what stands before a fault is kept and one log line tells of the fault.
 */
#include "act/equip/model_equip_tools.h"

#include "act/actor/pooled_characters_test.h"

namespace act {
namespace {
using enum ACTEquipmentType;
using Tools = ModelEquipTools;

using Looks = test::GameTest;

std::string TextOf(const AvatarModelData& look) { return Tools::CalculateEquipInfoStr(look); }

TEST_F(Looks, AreReadAsTheyAreWritten) {
  AvatarModelData look;
  look.GetEquipInfo(Cloth) = {.equipID = 101, .colorRID = 7};
  look.GetEquipInfo(Weapon) = {.equipID = 205, .particle = 3, .flow = 2};
  // The six numbers are the piece, its particle, its flow and three colours, in the order in which
  // the text lists them.
  look.GetEquipInfo(Manteau) = {1, 2, 3, 4, 5, 6};
  look.GetEquipInfo(Head).equipID = -1;
  const std::string text =
      "1:101,0,0,7,0,0;61:1,2,3,4,5,6;81:0,0,0,0,0,0;11:205,3,2,0,0,0;21:0,0,0,0,0,0;71:0,0,0,0,0,0;"
      "31:-1,0,0,0,0,0";
  EXPECT_EQ(TextOf(look), text);
  EXPECT_EQ(Tools::CreateNpcModelData(text), look);
}

TEST_F(Looks, BeginWithTheDefaultsOfTheirClass) {
  const auto ids = [](const AvatarModelData& look) {
    std::vector<int32_t> ids;
    for (const EquipSlot& slot : EquipSlots) ids.push_back(look.GetEquipInfo(slot.kind).equipID);
    return ids;
  };
  // The list follows EquipSlots, not the order of the text: head first, then cloth, with the
  // weapon fourth and the wing fifth.
  EXPECT_THAT(ids(Tools::CreateAvatarModelData(1)), testing::ElementsAre(102, 101, 0, 103, 0, 0, 0));
  EXPECT_THAT(ids(Tools::CreateAvatarModelData(3, "21:901,0,0;1:110,0,0")),
              testing::ElementsAre(302, 110, 0, 303, 901, 0, 0));
  // An unknown class gives an empty look.
  EXPECT_EQ(Tools::CreateAvatarModelData(99), AvatarModelData());
}

// Each text changes a look that has cloth 1 and manteau 2.
TEST_F(Looks, KeepWhatTheirTextLeavesOut) {
  // Three numbers are required and the colours may be left out. When a kind comes twice, the later
  // entry overwrites only what it names: after 5,6,-7,8,9,10 the entry 4,4,4 leaves 4,4,4,8,9,10.
  // Reading ends at the first fault, so in "1:5,6,7,8,999,9" the last 9 is not taken.
  constexpr struct {
    std::string_view text, cloth, manteau, complaint;
  } Cases[] = {
      {"", "1,1,1,1,1,1", "2,2,2,2,2,2", ""},
      {";;1:5,6,7;", "5,6,7,1,1,1", "2,2,2,2,2,2", ""},
      {"1: 5,+6,-7 ,8,9,10,x:y;1:4,4,4", "4,4,4,8,9,10", "2,2,2,2,2,2", ""},
      // Malformed texts count up to their fault.
      {"1:10,0,0;41:7,0,0;61:20,0,0", "10,0,0,1,1,1", "2,2,2,2,2,2", "of the kind 41"},
      {"61:5,0,0;8:1,1,1", "1,1,1,1,1,1", "5,0,0,2,2,2", "of the kind 8"},
      {"1:5,6", "5,6,1,1,1,1", "2,2,2,2,2,2", "\"1:5,6\" ends too early"},
      {"1:5,6,7,8,9", "5,6,7,8,9,1", "2,2,2,2,2,2", "ends too early"},
      {"1:5,6,7,8,999,9", "5,6,7,8,1,1", "2,2,2,2,2,2", "there is no colour 999"},
      {"1:5,6,7,", "5,6,7,1,1,1", "2,2,2,2,2,2", "\"\""},
      {"1:;61:5,0,0", "1,1,1,1,1,1", "2,2,2,2,2,2", "\"\""},
      {"1", "1,1,1,1,1,1", "2,2,2,2,2,2", "\"1\" has no \":\""},
      {"x:1,1,1", "1,1,1,1,1,1", "2,2,2,2,2,2", "\"x\""},
      {"1:5,2147483648,7", "5,1,1,1,1,1", "2,2,2,2,2,2", "2147483648"},
  };
  for (const auto& [text, cloth, manteau, complaint] : Cases) {
    SCOPED_TRACE(text);
    AvatarModelData look = Tools::CreateNpcModelData("1:1,1,1,1,1,1;61:2,2,2,2,2,2");
    Tools::ResetAvatarModelDataByString(look, text);
    EXPECT_THAT(TextOf(look), testing::StartsWith(fmt::format("1:{};61:{};81:0", cloth, manteau)));
    const std::vector<std::string> log = TakeLog();
    // Even a text with more behind its fault may complain only once.
    EXPECT_EQ(log.size(), complaint.empty() ? 0u : 1u);
    for (const std::string& line : log)
      EXPECT_THAT(line, testing::AllOf(testing::HasSubstr(fmt::format("equipInfoStr:{}\n", text)),
                                       testing::HasSubstr(complaint)));
  }
}

using CharactersInALook = PooledCharactersTest;

TEST_F(CharactersInALook, WearItsClothWeaponAndWing) {
  const Ref<ACTActor> guard = Take(Guard);
  Tools::ResetActorByAvatarModelData(
      *guard, Tools::CreateNpcModelData("1:101,0,0,7,7,7;11:103,1,1;21:901,0,0;31:102,0,0"));
  std::vector<std::string> worn;
  for (const EquipSlot& slot : EquipSlots) {
    const EquipChoice& choice = guard->equipController->FindPart(slot.kind)->GetChoice();
    worn.push_back(fmt::format("{}{}{}{}", choice.equipID, choice.particleID, choice.flowID, choice.tints.r));
  }
  // Each text joins piece, particle, flow and red tint, so "000" is an empty part with an empty
  // tint. The helmet 102 is not put on, and of the weapon 103,1,1 only the piece arrives, giving
  // "10300".
  EXPECT_THAT(worn, testing::ElementsAre("000", "10100", "000", "10300", "90100", "000", "000"));
  GiveBack(guard);
}
}  // namespace
}  // namespace act
