/*
 * Checks which lookups of ACTRunTimeData stay silent when they find nothing and which write to the
 * log. The records are built by hand, with one skill that has one event, and handed to the driver;
 * the static lookups then read them from there.
 */
#include "act/system/act_runtime_data.h"

#include "act/act_test.h"

namespace act {
namespace {
using testing::IsEmpty;
using ActLookups = ActTest;

TEST_F(ActLookups, LogWhichEffectsAndEventsAreMissing) {
  ACTSerializableData data;
  const auto skill = std::make_shared<ACTDataSkill>();
  skill->SoundFXList.push_back(std::make_shared<ACTEventSoundFX>());
  // The event is first in its list but has index 3, so the lookup has to go by index and not by
  // place.
  skill->SoundFXList[0]->EventIndex = 3;
  data.SkillsDict.Add(4, skill);
  Driver().SystemData.InitBySerializableData(std::move(data));
  Step();  // the first frame leaves the records as they are

  EXPECT_EQ(ACTRunTimeData::GetEventBySkillIDAndEventIdx(4, 3), skill->SoundFXList[0]);
  // Effect 0 is missed in silence, unlike effect 9 below. Missing actors, skills and equipment are
  // not logged at all here.
  EXPECT_FALSE(ACTRunTimeData::GetVisualFXData(0));
  EXPECT_FALSE(ACTRunTimeData::GetActorData(9) || ACTRunTimeData::GetSkillData(9) ||
               ACTRunTimeData::GetEquipmentData(9));
  EXPECT_THAT(TakeLog(), IsEmpty());

  EXPECT_FALSE(ACTRunTimeData::GetVisualFXData(9));
  EXPECT_FALSE(ACTRunTimeData::GetEventBySkillIDAndEventIdx(4, 9));
  // A missing skill logs two lines, one for the skill and one for the event, so three failed
  // lookups give four lines.
  EXPECT_FALSE(ACTRunTimeData::GetEventBySkillIDAndEventIdx(9, 3));
  const auto eventLine = [](std::string_view event) {
    return fmt::format(
        "(对应的技能事件ID不存在): {} 可能原因：ACTSkillEditor编辑器中没有配置 或 "
        "没有打包上传ACTDataSkill.pbuf文件",
        event);
  };
  EXPECT_THAT(TakeLog(),
              test::Lines("(特效配置不存在) : VisualFXid =9 可能原因：ACTVisualFXEditor编辑器中没有配置 或 "
                          "没有打包上传ACTDataVisualFX.pbuf文件",
                          eventLine("skillEventID=4:eventIdx=9"), "(对应的技能事件ID不存在): skillID=9",
                          eventLine("skillEventID=9:eventIdx=3")));
}
}  // namespace
}  // namespace act
